#pragma once

#include "core/Port.h"
#include "dsp/delay/SampleRing.h"

/** Pans by time: the far channel comes late, 40 ms at most. */
struct HaasEffect
{
    void prepare (double newSampleRate);
    void reset();

    /** Position 0.5 delays nothing, above it the left channel comes late, below it the right one.
        Mix is the delayed signal's share. */
    void process (StereoPort& audio, const ControlPort& position, const ControlPort& mix,
                  int count);

    float sampleRate = 0;
    SampleRing rings[2];
};
