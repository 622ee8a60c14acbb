#pragma once

#include "dsp/SmallRandom.h"
#include "filters/FilterLoop.h"

/** One or two two-pole filters whose resonance saturates with the level inside them. Drive is a
    gain in front of them with its inverse behind, so more of it means more saturation. */
struct WarmFilter
{
    /** The feedback of both filters. */
    struct Feedback
    {
        float first, second;
    };

    struct Stage
    {
        StereoDouble state1 = {}, state2 = {};
    };

    void prepare (double sampleRate);
    void reset();

    /** All responses but the peak. */
    void process (StereoPort& audio, const FilterControls& controls, FilterResponse response,
                  int numStages, int count);

    StereoFloat toCoefficient (StereoFloat ratio) const;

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
    double nextNoise() { return 1e-12 / 2147483648 * random.nextInt(); }

    static constexpr uint32_t noiseSeed = 0x8da2537c;

    float lowestAngle = 0;
    float inputGain = 1, gainSmoothing = 1, gainStages[3] = {};
    bool gainStarts = true; // the next sample takes the input gain as it is
    SmallRandom random { noiseSeed };
    Stage stages[2];
};
