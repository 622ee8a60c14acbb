#pragma once

#include "filters/FilterLoop.h"

#include <cstdint>

/** A two-pole filter whose resonance saturates with the level inside it. The drive pushes the
    signal into that saturation and is taken off again behind it. */
struct WarmFilter
{
    void prepare (double sampleRate);
    void reset();

    /** All responses but the peak. */
    void process (StereoPort& audio, const FilterControls& controls, FilterResponse response,
                  int count);

    StereoFloat toCoefficient (StereoFloat ratio) const;

    /** Filters one sample: Response and Curve are structs of WarmFilter.cpp. */
    template <typename Response, typename Curve>
    StereoFloat tick (StereoFloat x, StereoFloat gains, float feedback);

    /** Three one-poles in a row keep a moving drive from crackling. */
    float nextInputGain()
    {
        auto target = inputGain;
        for (auto& stage : gainStages)
            target = stage = gainStarts ? target : stage + (target - stage) * gainSmoothing;
        gainStarts = false;
        return target;
    }

    /** Far too soft to be heard, it lets a filter that can sound by itself begin to. */
    double nextNoise()
    {
        noiseSeed = noiseSeed * 214013 + 2531011;
        return 1e-12 / 2147483648 * int32_t (noiseSeed);
    }

    float lowestAngle = 0;
    float resonanceScale = 1;
    float inputGain = 1, gainSmoothing = 1, gainStages[3] = {};
    bool gainStarts = true; // the next sample takes the input gain as it is
    uint32_t noiseSeed = 0x8da2537c;
    StereoDouble state1 = {}, state2 = {};
};
