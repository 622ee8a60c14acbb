#pragma once

#include <juce_audio_basics/juce_audio_basics.h>

/** A new folder, which goes with all that is in it. */
struct TestFolder
{
    explicit TestFolder (
        const juce::File& parent = juce::File::getSpecialLocation (juce::File::tempDirectory))
        : path (parent.getChildFile ("test" + juce::Uuid().toString()))
    {
        path.createDirectory();
    }

    ~TestFolder() { path.deleteRecursively(); }
    TestFolder (const TestFolder&) = delete;

    juce::File operator/ (const char* name) const
    {
        return path.getChildFile (juce::String::fromUTF8 (name));
    }

    const juce::File path;
};

using SampleFunction = std::function<float (int channel, int position)>;

juce::AudioBuffer<float> makeSamples (int numChannels, int length, const SampleFunction&);

/** In the format that the file's extension names. */
juce::File writeSound (const juce::File&, const juce::AudioBuffer<float>&,
                       double sampleRate = 44100, int bits = 32);

/** Runs the message loop until the condition holds; false when it takes far too long. */
bool runMessagesUntil (const std::function<bool()>& isDone);
