#pragma once

#include <algorithm>
#include <cmath>

/** Follows the rises of a flux. One begins at twice the lowest flux since the last, and ends at
    half its peak or when it has stood still for 5 ms. */
struct RiseTracker
{
    void prepare (double sampleRate) { longestPlateau = int (std::ceil (0.005 * sampleRate)); }

    void reset (bool startsRising)
    {
        rise = {};
        isRising = startsRising;
        lowestFlux = 0;
    }

    /** Takes every sample. Those for which it says true belong to a rise, and go to follow too. */
    bool risesAt (float flux)
    {
        if (! isRising)
        {
            isRising = flux > 2 * lowestFlux;
            lowestFlux = std::min (lowestFlux, flux);
            rise = { flux };
        }

        return isRising;
    }

    /** True once for a rise that reaches lowestPeak: at its end, or when it has lasted longer than
        patience samples. */
    bool follow (float flux, float steepness, float lowestPeak, int patience)
    {
        if (steepness > rise.steepest)
        {
            rise.steepest = steepness;
            rise.samplesSinceSteepest = 0;
        }

        ++rise.samples;
        ++rise.samplesSinceSteepest;
        rise.samplesSincePeak = flux <= rise.peak ? rise.samplesSincePeak + 1 : 0;

        if (flux < 0.5f * rise.peak || rise.samplesSincePeak > longestPlateau)
        {
            isRising = false;
            lowestFlux = flux;
        }

        const auto isDue =
            (! isRising || rise.samples > patience) && rise.peak >= lowestPeak && ! rise.isReported;
        rise.isReported |= isDue;
        rise.peak = std::max (rise.peak, flux);
        return isDue;
    }

    struct Rise
    {
        float peak = 0, steepest = 0;
        int samples = 0, samplesSincePeak = 0, samplesSinceSteepest = 0;
        bool isReported = false;
    };

    Rise rise;
    bool isRising = false;
    float lowestFlux = 0;
    int longestPlateau = 0;
};
