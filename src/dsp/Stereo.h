#pragma once

#include "core/Port.h"

/** Left and right in one register, and all arithmetic on both at once: a recursive filter waits for
    its own results, so the second channel costs nothing. */
using StereoFloat = float __attribute__ ((vector_size (8)));
using StereoDouble = double __attribute__ ((vector_size (16)));

/** Neither below low nor above high; not a number becomes low. */
inline StereoFloat limit (StereoFloat x, float low, float high)
{
    const StereoFloat lows = { low, low }, highs = { high, high };
    x = x > lows ? x : lows;
    return x < highs ? x : highs;
}

/** The larger magnitude of the two channels at one sample. */
inline float stereoPeak (const StereoPort& audio, int i)
{
    return std::max (std::abs (audio.samples[0][i]), std::abs (audio.samples[1][i]));
}

/** Replaces each stereo sample x of the port by tick (x, its index). */
template <typename Tick>
void processStereo (StereoPort& audio, int count, Tick tick)
{
    audio.expandConstant (count);
    auto* left = audio.channel (0);
    auto* right = audio.channel (1);

    for (int i = 0; i < count; ++i)
    {
        const StereoFloat x = { left[i], right[i] };
        const StereoFloat y = tick (x, i);
        left[i] = y[0];
        right[i] = y[1];
    }
}
