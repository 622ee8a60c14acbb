#pragma once

#include "core/Pi.h"
#include "dsp/FrequencyControl.h"
#include "dsp/Stereo.h"

#include <algorithm>
#include <cmath>

/** The prewarped angle of control value 0 under twofold oversampling. */
inline float lowestFilterAngle (double sampleRate)
{
    return float (pi / 2 * baseFrequency / sampleRate);
}

/** The gain of the clean filters' integrators for a frequency, told as a multiple of the lowest. */
inline StereoFloat filterCutoffToG (StereoFloat ratio, float lowestAngle)
{
    return padeTan (limit (lowestAngle * limit (ratio, 1, 1024), 0, 1.5700114f));
}

struct StereoFraction
{
    StereoFloat numerator, denominator;
};

/** The part of x that a clipper close to tanh takes away: 1 - clipped / x, which is 0 for small x.
    As a fraction, so that solving a loop with it takes one division in all. */
inline StereoFraction clippedPart (StereoFloat x)
{
    const auto squared = x * x;
    const auto size = x < 0 ? -x : x;
    const auto clips = size > 3;
    return { clips ? size - 1 : squared * (8 / 9.0f), clips ? size : squared + 3 };
}
