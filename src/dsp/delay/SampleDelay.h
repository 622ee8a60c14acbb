#pragma once

#include "core/Port.h"
#include "dsp/delay/SampleRing.h"

/** Delays a stereo signal by whole samples, which may change from block to block. */
struct SampleDelay
{
    void prepare (int maxDelay);
    void reset();
    void process (StereoPort& audio, int n);

    /** Delays both channels alike. */
    void process (StereoPort& audio, int n, int delay)
    {
        delays[0] = delays[1] = delay;
        process (audio, n);
    }

    int delays[2] = {}; // left and right
    SampleRing rings[2];
};
