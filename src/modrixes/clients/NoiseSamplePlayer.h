#pragma once

#include "core/Port.h"

#include <cstdint>

struct NoiseModrixNoiseDefinition;

/** Plays the samples of a noise in a loop. */
struct NoiseSamplePlayer
{
    /** The pitch runs from two octaves down at 0 to two octaves up at 1. While it rests in the
        middle, the place in the loop is that of the clock, which counts the host's samples: so all
        bands play in step. */
    void process (StereoPort& output, const NoiseModrixNoiseDefinition& noise, bool isMono,
                  const ControlPort& pitch, int64_t clock, int n);

    double sampleRate = 44100;
    double position = 0; // in the loop
};
