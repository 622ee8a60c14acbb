#pragma once

#include "definitions/Defs.h"
#include "statemodel/SimpleStateModel.h"
#include "statemodel/ValueAdapter.h"

/** A value with numSteps steps: an enumeration, a switch or a number from 0 on. */
template <typename T, int numSteps>
struct IntBasedState : SimpleStateModel<T>, ValueAdapter
{
    static_assert (numSteps > 0, "Give the enumeration its texts or numOptions");

    using ToText = juce::String (*) (T);

    explicit IntBasedState (T initial = {}, ToText text = nullptr)
        : SimpleStateModel<T> (initial),
          defaultValue (initial),
          toText (text)
    {
    }

    /** For a container that needs another value and default than its member's type gives. */
    void setDefault (T newDefault) { this->value = defaultValue = newDefault; }

    StateModel& getModel() override { return *this; }
    int getNumSteps() const override { return numSteps; }
    int getIndex() const override { return int (this->value); }
    int getDefaultIndex() const override { return int (defaultValue); }
    void setIndex (int index, StateUpdateContext context = {}) override
    {
        this->setValue (T (index), context);
    }
    juce::String getTextForIndex (int index) const override
    {
        if (toText != nullptr)
            return toText (T (index));
        if constexpr (! optionTexts<T>.empty())
            return juce::String::fromUTF8 (optionTexts<T>[size_t (index)]);
        else
            return juce::String (index);
    }

    /** Numbers of enumerations index tables: a stored one outside the range is ignored. */
    bool accepts (T stored) const override { return int (stored) >= 0 && int (stored) < numSteps; }

    T defaultValue;
    ToText toText;
};

template <int numSteps>
using IntState = IntBasedState<int, numSteps>;

using BoolState = IntBasedState<bool, 2>;

template <typename E>
using EnumState = IntBasedState<E, numOptions<E>>;

/** A position that a control moves through, from 0 to 1; units appear in its text alone. */
struct FloatState : SimpleStateModel<float>, ValueAdapter
{
    using ToText = std::function<juce::String (float)>;

    explicit FloatState (float initial = 0, ToText text = nullptr);

    /** For a container that needs another value and default than its member's type gives. */
    void setDefault (float newDefault) { value = defaultValue = newDefault; }

    StateModel& getModel() override { return *this; }
    Kind getAdapterKind() const override { return Kind::Continuous; }
    int getNumSteps() const override { return 2; }
    int getIndex() const override { return toIndex (value); }
    int getDefaultIndex() const override { return toIndex (defaultValue); }
    void setIndex (int index, StateUpdateContext context = {}) override;
    juce::String getTextForIndex (int index) const override;

    float getNormalisedValue() const override { return value; }
    float getNormalisedDefault() const override { return defaultValue; }
    void setNormalisedValue (float x, StateUpdateContext context = {}) override;
    juce::String getTextForNormalised (float x) const override;
    juce::String getText() const override { return getTextForNormalised (value); }
    void beginGesture() override { inform ({ Zone::None, UpdateKind::GestureBegins }); }
    void endGesture() override { inform ({ Zone::None, UpdateKind::GestureEnds }); }

    float limit (float stored) const override { return std::clamp (stored, 0.0f, 1.0f); }

    float defaultValue;
    ToText toText; // none: the plain number
};

/** A switch that loads leave alone. */
struct BlockLoadBoolState : BoolState
{
    void applyFrom (const StateModel& source, StateUpdateContext context = {}) override
    {
        if (context.zone != Zone::Load)
            BoolState::applyFrom (source, context);
    }
};
