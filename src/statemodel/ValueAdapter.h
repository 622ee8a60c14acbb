#pragma once

#include "statemodel/StateModel.h"

#include <juce_core/juce_core.h>

/** How controls and host parameters see a value: in steps counted from 0, or between 0 and 1. */
struct ValueAdapter
{
    enum class Kind { Stepped, Continuous, FileList };

    virtual ~ValueAdapter() = default;

    virtual StateModel& getModel() = 0;
    virtual Kind getAdapterKind() const { return Kind::Stepped; }

    virtual int getNumSteps() const = 0;
    virtual int getIndex() const = 0;
    virtual int getDefaultIndex() const = 0;
    virtual void setIndex (int index, StateUpdateContext context = {}) = 0;
    virtual juce::String getTextForIndex (int index) const = 0;

    virtual float getNormalisedValue() const { return toNormalised (getIndex()); }
    virtual float getNormalisedDefault() const { return toNormalised (getDefaultIndex()); }
    virtual void setNormalisedValue (float x, StateUpdateContext context = {})
    {
        setIndex (toIndex (x), context);
    }
    virtual juce::String getTextForNormalised (float x) const
    {
        return getTextForIndex (toIndex (x));
    }
    virtual juce::String getText() const { return getTextForIndex (getIndex()); }

    /** A host records what happens between these two as one movement. */
    virtual void beginGesture() {}
    virtual void endGesture() {}

    int getNextIndex() const { return (getIndex() + 1) % getNumSteps(); }
    int getPreviousIndex() const { return (getIndex() + getNumSteps() - 1) % getNumSteps(); }

    /** The normalised value within its limits, whatever it was set to. */
    float getLimitedValue() const
    {
        const auto x = getNormalisedValue();
        return x > 1 ? 1 : x > 0 ? x : 0;
    }

    int toIndex (float x) const;
    float toNormalised (int index) const;
};
