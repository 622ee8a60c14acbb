#pragma once

#include "core/Deletable.h"

#include <cstdint>
#include <vector>

/** A noise file as it is played. */
struct NoiseSamples
{
    std::vector<std::vector<int16_t>> channels; // one or two, of two or more samples each
    double sampleRate = 44100;
    float gain = 1; // brings the samples back to the level of the file
};

/** What a band of the Noise module plays: white noise, a file, or with neither of them nothing. A
    band whose file can't be read has no definition at all. */
struct NoiseModrixNoiseDefinition : Deletable
{
    bool hasSamples() const { return ! samples.channels.empty(); }
    bool hasContent() const { return isWhiteNoise || hasSamples(); }

    bool isWhiteNoise = false;
    NoiseSamples samples;
    bool isBasic = false; // can't be pitched: the generated noises and the factory's basic ones
};
