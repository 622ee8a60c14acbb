#pragma once

#include "definitions/Defs.h"

#include <algorithm>
#include <cmath>

// What a control's value x of 0..1 stands for, to the sound and to its text alike.

constexpr float slowestLfoHertz = 0.02f;
constexpr int numLfoOctaves = 18;
constexpr float fastestLfoHertz = slowestLfoHertz * (1 << numLfoOctaves);

inline float lfoSpeedToHertz (float x) { return slowestLfoHertz * std::exp2 (numLfoOctaves * x); }

/** The cutoff of the low-passes that round off a wave. */
inline double lfoSmoothingToHertz (float x)
{
    return baseFrequency / 8 * std::exp2 (13.0 * (1 - x));
}

/** Crush's levels on either side of zero, from 1 to 32768. The caller brings the 32nd power of x:
    the sound squares its way there for speed, the text takes std::pow, and the two differ in
    their last bits. */
inline float crushBitsToLevels (float x, float power32)
{
    return 32767 * (power32 * (32754 / 32768.0f) + x * (14 / 32768.0f)) + 1;
}

/** Crush's rate in hertz rises exponentially from lowest to highest, less the shift: from 8.82 Hz
    through 3 kHz in the middle to 44.1 kHz. */
namespace CrushRate
{
constexpr float lowest = 234.78f, highest = 44325.96f, shift = 225.96f;
}

/** Rises with the cube, and a little faster at first. */
inline float haasTimeToSeconds (float x)
{
    return (40 * x * x * x + std::max (0.0f, 2 * x * (1 - 2 * x))) / 1000;
}

/** For the lower half of the control; the upper one has note lengths. */
inline float preDelayToSeconds (float x) { return 0.15f * (2 * x) * (2 * x); }

inline float reverbGateToSeconds (float x) { return 1.8f * x + 0.2f; }

inline float reverbSizeToStretch (float x) { return std::exp2 (2 * x - 1); }
