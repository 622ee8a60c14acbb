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

/** A position in the song, and where it was at every sample of the recent past. */
struct PositionRing
{
    /** The position that belongs to the sample which was processed samplesBack ago; a negative
        number looks ahead. */
    double get (int samplesBack) const
    {
        return samplesBack <= 0 ? position - samplesBack * step
                                : past[size_t (current - samplesBack) & (past.size() - 1)];
    }

    void resize (int minSize);

    /** Pretends that the past led steadily to the position. */
    void fillHistory();

    /** Moves on by n samples, or back. */
    void advance (int n);

    double position = 0; // of the next sample to be processed
    double step = 0;     // from one sample to the next

private:
    void write (int first, int end);

    std::vector<double> past = { 0.0 };
    int current = 0; // where the next sample goes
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

    /** Takes over the host's position, which may be null, at the start of a block. */
    void updateTransport (const juce::AudioPlayHead* playHead, const HostInfo&);

    /** Moves on by n samples, or back. */
    void advance (int n);

    double beatsPerSample() const { return tempo / 60 / sampleRate; }

    double sampleRate = 0;
    int maxBlockSize = 0;

    bool isPlaying = false;
    double tempo = 120; // quarter notes per minute

    PositionRing beatRing, secondRing;
    double& beats = beatRing.position; // quarter notes
    double& seconds = secondRing.position;
    double beatJump = 0; // how far the host has left the own position in this block

private:
    void fillHistory();
};
