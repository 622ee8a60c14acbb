#pragma once

#include "modrixstates/NoiseModrixNoiseDefinition.h"

#include <juce_audio_basics/juce_audio_basics.h>
#include <optional>

struct BinaryObject;

struct Sound
{
    juce::AudioBuffer<float> samples;
    double sampleRate = 0;
};

// Sound files come from anywhere. There is no result for one that is missing, is neither WAV, AIFF
// nor FLAC, is damaged or silent, or has samples that are no number or absurdly loud. Any thread
// but the audio thread.

/** The first half minute, enough for any impulse response. */
std::optional<Sound> readSound (const juce::File& file);
std::optional<Sound> readSound (const BinaryObject& wavFile);

/** The first quarter of an hour of the first two channels, above 48 kHz less, in 16 bits. */
std::optional<NoiseSamples> readNoise (const juce::File& file);

/** Cuts off the end in which all channels are silent. */
void trimSilence (juce::AudioBuffer<float>& samples);

inline float getPeak (const juce::AudioBuffer<float>& samples)
{
    return samples.getMagnitude (0, samples.getNumSamples());
}
