#pragma once

#include "dsp/delay/RingBufferReads.h"

/** Shifts the pitch with two read heads, half a cycle apart, that move through a short delay at
    another speed. Each is silent when it jumps back by a cycle. */
struct PitchShifterCyclic
{
    void prepare (double newSampleRate);
    void reset();

    /** Pitch is a ratio of frequencies from 0.25 to 4. The grain size makes cycles of 1 to 100 ms.
     */
    void process (StereoPort& audio, const ControlPort& pitch, const ControlPort& grainSize,
                  int count);

    const SincInterpolator interpolator { 15, sincKernelGain };
    float sampleRate = 0;
    RingBuffer inputRing { 1 };
    float cyclePhase = 0, cycleLength = 0; // samples; a length of 0 is still to be set
};
