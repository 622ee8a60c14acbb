#pragma once

#include <juce_audio_processors/juce_audio_processors.h>

/** Plays a sound in a loop through a plug-in, with a moving play head and a MIDI note on each beat.
 */
struct Player : juce::AudioPlayHead
{
    Player (juce::AudioProcessor& played, juce::AudioBuffer<float> input, double rate);
    ~Player() override;

    /** Sizes up to maxBlock may follow. */
    void prepare (int maxBlock);
    /** The plug-in's next block; the buffer stays valid until the next call. */
    const juce::AudioBuffer<float>& process (int count);

    juce::Optional<PositionInfo> getPosition() const override;

    juce::AudioProcessor& plugin;
    juce::AudioBuffer<float> sound;
    double sampleRate;
    double beatsPerMinute = 120;
    juce::Array<int> notes;

    int64_t position = 0;
    int midiEventsOut = 0;
    double secondsInPlugin = 0, slowestBlock = 0;

private:
    juce::AudioBuffer<float> buffer;
    juce::MidiBuffer midi;
};
