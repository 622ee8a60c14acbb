#pragma once

#include "dsp/delay/RingBuffer.h"

#include <vector>

/** The kernel of the windowed-sinc reads. */
struct SincInterpolator
{
    int taps; // 15 or 63
    float gain;
};

/** Normalises a kernel of 15 taps under a Blackman-Harris window. */
constexpr float sincKernelGain = 1.026131f;

struct StereoSample
{
    float left = 0, right = 0;
};

/** All reads look back in a ring that has received the whole current block. So that they know where
    they stand in it, samplesLeft runs from the block's length down to 1; delay is the distance
    from that sample. What lies before the first sample written reads as silence.

    speed is the playback speed, 2 for an octave up: above 1 the sinc reads filter out what would
    alias. Where a kernel reaches too far ahead it repeats the last sample that it may use: the
    current one, or in the reads that say so the newest in the ring. */
StereoSample readRingBufferBlackmanSinc (const SincInterpolator& kernel, const RingBuffer& ring,
                                         int samplesLeft, double delay, double speed);

/** Uses samples up to the newest. */
StereoSample readRingBufferBlackmanSincAhead (const SincInterpolator& kernel,
                                              const RingBuffer& ring, int samplesLeft, double delay,
                                              double speed);

/** Has a sinc for a window and uses samples up to the newest. */
StereoSample readRingBufferSinc (const SincInterpolator& kernel, const RingBuffer& ring,
                                 int samplesLeft, double delay, double speed);

StereoSample readRingBufferFloor (const RingBuffer& ring, int samplesLeft, double delay);
StereoSample readRingBufferCubic (const RingBuffer& ring, int samplesLeft, double delay);

/** A window whose n values sum to n. */
std::vector<float> makeHannWindow (int n);
