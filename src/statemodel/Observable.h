#pragma once

#include "statemodel/TransferState.h"

/** A value of any comparable type that is listened to like the state, but belongs to no tree: no
    document stores it, and the audio thread never sees it. */
template <typename T>
struct Observable : StateModel
{
    explicit Observable (T initial = {}) : value (std::move (initial)) {}

    const T& get() const { return value; }

    /** Listeners hear of a loaded value even when it is the old one. */
    void setValue (T newValue, StateUpdateContext context = {})
    {
        if (newValue == value && context.zone != Zone::Load)
            return;

        value = std::move (newValue);
        notify (context);
    }

    void applyFrom (const StateModel& source, StateUpdateContext context = {}) override
    {
        setValue (static_cast<const Observable&> (source).value, context);
    }

    std::unique_ptr<StateModel> clone() const override
    {
        return std::make_unique<Observable> (value);
    }

    const TypeDescriptor& getTypeDescriptor() const override
    {
        static const NullDescriptor descriptor { "Observable" };
        return descriptor;
    }

private:
    T value;
};
