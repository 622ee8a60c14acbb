#pragma once

#include <juce_audio_basics/juce_audio_basics.h>

/** A stereo beat of two seconds. Its noise tells left from right and shows any delay exactly. */
juce::AudioBuffer<float> makeBeat (double sampleRate);

/** The stereo sound of a file at this sample rate. */
juce::AudioBuffer<float> readSound (const juce::File& file, double sampleRate);
void writeSound (const juce::File& file, const juce::AudioBuffer<float>& sound, double sampleRate);

/** The delay up to longest at which the output resembles the input most; nothing when it never
 * does. */
juce::Optional<int> measureLatency (const juce::AudioBuffer<float>& input,
                                    const juce::AudioBuffer<float>& output, int longest);

juce::String describeLevels (const juce::AudioBuffer<float>& sound);
