#pragma once

#include "statemodel/StateModel.h"
#include "statemodel/TypeDescriptor.h"

/** A node with named members, each a state model: the ones that its type describes. */
struct ComplexStateModel : StateModel
{
    void setFrom (const StateModel& source, StateUpdateContext context = {}) override;
    void applyFrom (const StateModel& source, StateUpdateContext context = {}) override;
    /** Null where it exists only inside another. */
    std::unique_ptr<StateModel> clone() const override;

    /** A new model of the same type with its defaults; null where it exists only inside another. */
    virtual std::unique_ptr<ComplexStateModel> createNew() const = 0;

    int getNumChildren() const override { return int (getClassDescriptor().members.size()); }
    StateModel& getChild (int index) override;
    const VariableDescriptor* getMember (int index) const override;
    /** The member with that key, or null. */
    StateModel* findMember (const juce::String& key);

    const ClassDescriptor& getClassDescriptor() const
    {
        return static_cast<const ClassDescriptor&> (getTypeDescriptor());
    }

    /** A base class of states adds its members here; they come before those of describe. */
    template <typename Type>
    static void describeInherited (Type&)
    {
    }
};

/** Base of every record of the state: gives Self the members that its function describe lists. */
template <typename Self, typename Base = ComplexStateModel>
struct DescribedState : Base
{
    using Base::Base;

    static const TypeDescriptor& getDescriptor() { return describeClass<Self>(); }
    const TypeDescriptor& getTypeDescriptor() const override { return getDescriptor(); }

    std::unique_ptr<ComplexStateModel> createNew() const override
    {
        if constexpr (std::is_default_constructible_v<Self>)
            return std::make_unique<Self>();
        else
            return nullptr;
    }
};
