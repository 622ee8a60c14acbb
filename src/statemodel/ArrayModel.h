/*
 * Holds a fixed number of state models of one type in a std::array and lets code that doesn't know
 * the type work on them. AbstractArrayModel and ArrayModelDescriptor copy, store and load by index
 * through getChild; the ArrayModel template supplies the elements and the descriptor. An
 * enumeration can serve as the index.
 */
#pragma once

#include "definitions/Defs.h"
#include "statemodel/StateModel.h"
#include "statemodel/TypeDescriptor.h"

#include <array>

/** A fixed number of models of one type. */
struct AbstractArrayModel : StateModel
{
    void applyFrom (const StateModel& source, StateUpdateContext context = {}) override;

    /** Gives an element the content of a newly made one. */
    virtual void resetElement (int index) = 0;
};

struct ArrayModelDescriptor final : TypeDescriptor
{
    explicit ArrayModelDescriptor (const TypeDescriptor& element);

    void encode (const void* array, juce::ValueTree& node) const override;
    void decode (const juce::ValueTree& node, void* array,
                 juce::StringArray& messages) const override;
    juce::String getShape (const juce::String& key, const juce::String& suffix) const override;

    /* Only referred to, so it must outlive this descriptor. */
    const TypeDescriptor& elementType;
};

template <typename T, int N, typename Index = int>
struct ArrayModel : AbstractArrayModel
{
    /* Unchecked: the index must be from 0 to N - 1. */
    T& operator[] (Index index) { return elements[size_t (index)]; }
    const T& operator[] (Index index) const { return elements[size_t (index)]; }

    auto begin() { return elements.begin(); }
    auto end() { return elements.end(); }
    auto begin() const { return elements.begin(); }
    auto end() const { return elements.end(); }

    int getNumChildren() const override { return N; }
    StateModel& getChild (int index) override { return elements[size_t (index)]; }
    /* The element stays the same object and takes over the content of a default T, so T needs a
       default constructor. */
    void resetElement (int index) override { elements[size_t (index)].applyFrom (T()); }

    std::unique_ptr<StateModel> clone() const override
    {
        auto copy = std::make_unique<ArrayModel>();
        copy->applyFrom (*this);
        return copy;
    }

    static const TypeDescriptor& getDescriptor()
    {
        /* Made at the first call, once for each combination of T, N and Index. */
        static const ArrayModelDescriptor descriptor { describeType<T>() };
        return descriptor;
    }
    const TypeDescriptor& getTypeDescriptor() const override { return getDescriptor(); }

    std::array<T, size_t (N)> elements;
};

/** An array with one element for each value of an enumeration. */
template <typename T, typename E>
using EnumArrayModel = ArrayModel<T, numOptions<E>, E>;
