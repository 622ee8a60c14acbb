#pragma once

#include "dsp/OnePole.h"
#include "dsp/delay/RingBufferReads.h"
#include "dsp/delay/SampleRing.h"
#include "dsp/pitch/TransientMarks.h"
#include "dsp/pitch/WaveformMatcher.h"

/** Shifts the pitch with grains of the past input, played at another speed. Each grain begins where
    the signal looks most like what the grain before it would play next. */
struct PitchShifterWsola
{
    void prepare (double newSampleRate);
    void reset();

    /** How late transients are marked, or 0 where none are. This changes the latency. */
    void setTransientLatency (int samples);

    /** Pitch is a ratio of frequencies from 0.25 to 4. The grain size is 0 for short, 1 for medium
        and 2 for long. */
    void process (StereoPort& audio, const ControlPort& pitch, int grainSize,
                  const TransientMarks& marks, int count);

    int getLatency() const { return totalLatency; }

    /** The longest latency, that with transient marks. */
    static int getMaxLatency (double rate);

private:
    struct Grain
    {
        float delay;    // of the next sample that it plays
        float fadeStep; // 0 for a fade that takes the overlap at any pitch
        float fade, consumed;
    };

    void updateTimes();
    void writeInput (StereoPort& audio, const ControlPort& pitch, int count);
    float getPitch (int samplesLeft) const;
    int startTransientGrain (float pitch, bool isAligned);
    StereoSample play (int samplesLeft, float pitch);
    void returnToInput (int samplesLeft);
    void replaceGrain (int samplesLeft, int searchWindow, int nextTransient);
    int findDelay (int samplesLeft, int highestDelay, int numDelays);

    const SincInterpolator interpolator { 15, sincKernelGain };
    double sampleRate = 0;
    int overlapLength = 0, grainLength = 0, returnLength = 0;
    int transientLatency = 0, baseDelay = 0, totalLatency = 0;

    RingBuffer inputRing { 1 };
    RingBuffer lowRing { 1 }; // the input without its highs, in which waveforms are compared
    OnePole lowPass;
    SampleRing pitchRing;
    WaveformMatcher matcher;

    PendingTransients transients;
    RecentValues<Grain, 8> grains;
    int forcedGrainAge = 0; // where the last grain is now that couldn't choose its place
    int holdCounter = 0;    // samples until it makes sense to return to the plain input
    bool isFirstBlock = true;
};
