#pragma once

#include "core/Broadcaster.h"
#include "core/Service.h"

#include <vector>

struct HostInfo;

namespace juce
{
class AudioPlayHead;
}

struct SamplerateListener
{
    virtual ~SamplerateListener() = default;
    virtual void sampleRateChanged (double rate) = 0;
};

/** The most samples that the plug-in may report as its latency. */
int maxLatencySamples (double sampleRate);

/** A position in the song at every sample of the block and of the recent past. */
struct PositionRing
{
    /** The position that belongs to the sample which was processed samplesBack ago. */
    double get (int samplesBack) const { return values[size_t (current - samplesBack) & mask]; }

    void resize (int minSize);

    /** Adds a block that starts at this position, with as many samples beyond it. */
    void writeBlock (double start, double step, int numSamples);

    /** Pretends that the past led steadily to this position. */
    void fillHistory (double start, double step, int numSamples);

    std::vector<double> values = { 0.0 };
    size_t mask = 0;
    int current = 0;   // belongs to the next sample to be processed
    int nextBlock = 0; // where the next block starts
};

/** The clock of an instance: the sample rate, and where in the host's song the audio is that is
    being processed. It belongs to the audio thread, and to the host's preparation before that
    runs. */
struct AudioMath : Service, private AbstractBroadcaster<SamplerateListener>
{
    AudioMath() { prepare (44100, 4096); }

    void prepare (double newSampleRate, int newMaxBlockSize);

    /** Tells the listener the current rate at once, and then every change. */
    void addSamplerateListener (AbstractBroadcaster<SamplerateListener>::Listener&);

    /** Puts the positions to the start of the song. */
    void resetTransport();

    /** Takes over the host's position, which may be null, for a block of n samples. */
    void updateTransport (const juce::AudioPlayHead* playHead, const HostInfo&, int n);

    /** Moves on by n samples, or back. */
    void advance (int n);

    double beatsPerSample() const { return tempo / 60 / sampleRate; }

    double sampleRate = 0;
    int maxBlockSize = 0;

    bool isPlaying = false;
    double tempo = 120; // quarter notes per minute

    // Positions of the next sample to be processed
    double beats = 0; // quarter notes
    double seconds = 0;
    double beatJump = 0; // how far the host has left the own position in this block

    PositionRing beatRing;
    PositionRing secondRing;

private:
    void fillHistory();
};
