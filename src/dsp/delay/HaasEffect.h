#pragma once

#include "core/Port.h"
#include "dsp/delay/SampleRing.h"

/** Places a sound by delaying one channel by up to 40 ms against the other. */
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
