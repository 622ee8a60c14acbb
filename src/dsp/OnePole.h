#pragma once

#include "core/Pi.h"
#include "dsp/Stereo.h"

#include <algorithm>
#include <cmath>

/** A first-order low-pass; what it takes away from the signal is the high-pass. */
struct OnePole
{
    static float toGain (float frequency, float sampleRate)
    {
        const auto g = std::tan (float (pi) * std::clamp (frequency / sampleRate, 0.0f, 0.4999f));
        return g / (1 + g);
    }

    StereoFloat lowPass (StereoFloat x, float gain)
    {
        const auto way = x - state, low = state + gain * way;
        state += 2 * gain * way; // not by way of low, for which the next sample would wait
        return low;
    }

    StereoFloat highPass (StereoFloat x, float gain) { return x - lowPass (x, gain); }

    StereoFloat state = {};
};
