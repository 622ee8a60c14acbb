#pragma once

#include "statemodel/WaveStateModel.h"

/** What the numbers of the recipes mean. */
struct WaveScale
{
    float toY (float value) const
    {
        return juce::jlimit (-1.0f, 1.0f, juce::jmap (value, bottom, top, -1.0f, 1.0f));
    }

    float bottom = 0, top = 100;
    float rest = 0, full = 100; // the levels between and at events
};

/** The wave of a recipe as waves.txt explains them: its kind, then what that needs. Throws
    std::runtime_error for one that makes no sense. */
std::vector<WavePoint> makeWave (juce::StringArray recipe, const WaveScale& scale);
