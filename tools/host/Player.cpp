/*
 * Runs a plug-in block by block on a looped sound and a MIDI beat, and times it. The object
 * registers itself as the plug-in's play head, so getPosition can be called back in the midst of
 * process; both work from position, which moves on only after the block. prepare has to come
 * before the first process, as it sets the channel count that process keeps.
 */
#include "Player.h"

Player::Player (juce::AudioProcessor& played, juce::AudioBuffer<float> input, double rate)
    : plugin (played),
      sound (std::move (input)),
      sampleRate (rate)
{
    plugin.setPlayHead (this);
}

Player::~Player()
{
    plugin.releaseResources();
    // The play head is this object, so the plug-in must not keep the pointer beyond it.
    plugin.setPlayHead (nullptr);
}

void Player::prepare (int maxBlock)
{
    const auto channels =
        std::max (plugin.getTotalNumInputChannels(), plugin.getTotalNumOutputChannels());
    buffer.setSize (std::max (channels, 2), maxBlock);
    plugin.prepareToPlay (sampleRate, maxBlock);
}

const juce::AudioBuffer<float>& Player::process (int count)
{
    // Blocks up to maxBlock reuse the memory from prepare, with no new allocation.
    buffer.setSize (buffer.getNumChannels(), count, false, false, true);

    for (int channel = 0; channel < buffer.getNumChannels(); ++channel)
        for (int i = 0; i < count; ++i)
            buffer.setSample (channel, i,
                              sound.getSample (channel % sound.getNumChannels(),
                                               int ((position + i) % sound.getNumSamples())));

    // At 48000 Hz and 120 beats per minute a beat is 24000 samples: note on at 0, note off at
    // 12000.
    const auto samplesPerBeat = int64_t (sampleRate * 60 / beatsPerMinute);
    midi.clear();

    for (int i = 0; i < count && ! notes.isEmpty(); ++i)
    {
        const auto note = notes[int ((position + i) / samplesPerBeat % notes.size())];
        const auto place = (position + i) % samplesPerBeat;

        if (place == 0)
            midi.addEvent (juce::MidiMessage::noteOn (1, note, 0.8f), i);
        else if (place == samplesPerBeat / 2)
            midi.addEvent (juce::MidiMessage::noteOff (1, note), i);
    }

    const auto start = juce::Time::getMillisecondCounterHiRes();
    {
        const juce::ScopedLock lock (plugin.getCallbackLock());
        plugin.processBlock (buffer, midi);
    }
    const auto seconds = (juce::Time::getMillisecondCounterHiRes() - start) / 1000;

    secondsInPlugin += seconds;
    slowestBlock = std::max (slowestBlock, seconds);
    midiEventsOut += midi.getNumEvents();
    position += count;
    return buffer;
}

juce::Optional<juce::AudioPlayHead::PositionInfo> Player::getPosition() const
{
    const auto seconds = double (position) / sampleRate;
    const auto beats = seconds * beatsPerMinute / 60;

    PositionInfo info;
    info.setIsPlaying (true);
    info.setTimeInSamples (position);
    info.setTimeInSeconds (seconds);
    info.setBpm (beatsPerMinute);
    info.setTimeSignature (TimeSignature());
    info.setPpqPosition (beats);
    // Bars have four beats: at 9.5 beats the bar began at 8.
    info.setPpqPositionOfLastBarStart (4 * std::floor (beats / 4));
    return info;
}
