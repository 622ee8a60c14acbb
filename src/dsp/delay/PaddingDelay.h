#pragma once

#include "core/Port.h"
#include "dsp/delay/SampleRing.h"

/** Adds what a varying latency lacks of a fixed one. */
struct PaddingDelay
{
    static constexpr int totalLatency = 16;

    PaddingDelay();
    void reset();
    void process (StereoPort& audio, int n, int newDelay);

private:
    SampleRing rings[2];
    int delay = 0;     // that the output has
    int nextDelay = 0; // a shorter one waits until the new latency is filled with audio
    int samplesToNext = 0;
};
