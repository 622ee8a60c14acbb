#pragma once

#include "dsp/StereoSignal.h"
#include "product/AudioProcessor.h"

/** The real plug-in in a small host. Fill the document, load it, and play. */
struct PlayedPlugin : private juce::AudioPlayHead
{
    explicit PlayedPlugin (double rate = 48000, int numChannels = 2);
    ~PlayedPlugin() override;

    /** Puts a module at the end of the document's chain, with LFOs that are not smoothed. */
    void add (ModrixId id);

    /** Hands the document over as a host does with a project. */
    void load();

    /** Plays on. The output is late by the latency, and a mono one fills both channels. */
    StereoSignal play (const StereoSignal& input, const StereoSignal* sidechain = nullptr);

    /** The same with the latency taken out, for which some silence is played behind the input. */
    StereoSignal playAligned (const StereoSignal& input, const StereoSignal* sidechain = nullptr);

    /** At a sample that is counted from the start of the next play. */
    void addNote (int offset, int note = 60);

    /** Sets the host parameter of that name. */
    void automate (const juce::String& name, float value);

    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const std::unique_ptr<AudioProcessor> processor;
    Instance& instance = processor->instance;
    PluginState& live = instance.messageState; // what an editor would change
    PluginState document { instance.preferences };

    const double sampleRate;
    int blockSize = 512;
    bool isBypassed = false;

    // The song
    bool isPlaying = true;
    double tempo = 120, beats = 0, seconds = 0;

    juce::MidiBuffer midiIn, midiOut; // for the next play, and from the last
    size_t heapCalls = 0;             // that all blocks have made

private:
    juce::Optional<PositionInfo> getPosition() const override;

    int numAdded = 0;
};

StereoSignal steady (size_t length, float level = 1);

// Waves, by their values from 0 to 1
void setFlatWave (WaveStateModel& wave, float value);
void setRampWave (WaveStateModel& wave, float from = 0, float to = 1);
void setSquareWave (WaveStateModel& wave, float firstHalf = 1, float secondHalf = 0);
