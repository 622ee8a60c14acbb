#pragma once

#include "statemodel/ValueTreeAccessor.h"

#include <limits>

using Node = ValueTreeAccessor;

constexpr int numBands = 3; // of every module, in every version

/** The entry of a table for a number that an old document holds, which may be any number. */
template <typename T, size_t size>
const T& lookUp (const T (&table)[size], int index)
{
    return table[juce::jlimit (0, int (size) - 1, index)];
}

/** A point of a wave. A negative x counts back from the end of the cycle. */
juce::ValueTree makeWavePoint (int x, float y, int factor);

/** A wave; only the waves of a list have no name. */
juce::ValueTree makeWave (const juce::String& name = {},
                          const std::vector<juce::ValueTree>& points = {});

constexpr float noLevel = std::numeric_limits<float>::quiet_NaN(); // equals nothing

/** The level of a wave with one point, or the given one for a wave without points. Waves with more
    points have none. */
float getConstantLevel (const ValueTreeAccessor& wave, float levelWithoutPoints = noLevel);
