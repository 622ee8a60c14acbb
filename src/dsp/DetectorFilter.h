#pragma once

#include "dsp/FrequencyControl.h"
#include "dsp/OnePole.h"

#include <array>

/** Narrows what a detector hears: a high-pass and a low-pass of 6 dB an octave for each stage. */
template <size_t numStages>
struct DetectorFilter
{
    /** Filters in place. The edges are frequency controls: a low one of 0 and a high one of 1 are
        off. */
    void process (StereoPort& audio, float lowEdge, float highEdge, float sampleRate, int count)
    {
        const auto run = [&] (Stages& stages, float edge, auto pass) {
            const auto gain = OnePole::toGain (controlToFrequency (edge), sampleRate);
            auto filters = stages; // stays in registers

            processStereo (audio, count, [&] (StereoFloat x, int) {
                for (auto& filter : filters)
                    x = pass (filter, x, gain);
                return x;
            });

            stages = filters;
        };

        if (lowEdge > 0)
            run (highPasses, lowEdge, [] (auto& f, auto x, float g) { return f.highPass (x, g); });
        if (highEdge < 1)
            run (lowPasses, highEdge, [] (auto& f, auto x, float g) { return f.lowPass (x, g); });
    }

    using Stages = std::array<OnePole, numStages>;
    Stages highPasses, lowPasses;
};
