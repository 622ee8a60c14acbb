#pragma once

#include "dsp/Stereo.h"
#include "dsp/delay/RingBufferReads.h"
#include "dsp/delay/SampleRing.h"
#include "dsp/pitch/PitchDetector.h"
#include "dsp/pitch/TransientMarks.h"

/** Shifts pitch and formants of voices and drums separately. It marks the periods of the input with
    epochs, and plays grains of two periods from there: as often as the pitch wants them, and as
    fast as the formants do. Where a sound begins, all this begins anew.

    A delay is a place in the input, counted back from the current sample. */
struct PitchShifterPsola
{
    void prepare (double newSampleRate);
    void reset();

    /** How late transients are marked; this changes the latency. Without marks, which is 0, the
        input counts as a voice, otherwise as drums. */
    void setTransientLatency (int samples);

    struct Controls
    {
        const ControlPort &pitch, &formant; // ratios of frequencies from 0.25 to 4
        bool linkFormant;                   // to the pitch
        float fillGaps;                     // between the grains, 0..1
    };

    void process (StereoPort& audio, const Controls& controls, const TransientMarks& marks,
                  int count);

    int getLatency() const { return latency; }

    /** The longest latency, that with transient marks. */
    static int getMaxLatency (double rate);

private:
    struct Epoch
    {
        float delay, period;
        bool isTransient;
    };

    struct Grain
    {
        bool isFadingIn() const { return isOnset && numPlayed < onsetLength; }

        bool isOnset; // plays the start of a sound, from a little before it
        int onsetLength;
        float epochDelay, period;
        float advance, progress; // input samples read, and the way through the envelope

        int numPlayed = 0;
        float readBase = epochDelay; // where the reading began
        float guardDelay = -1e30f;   // of the next transient, which the grain must not play

        // Copies of the last period fill a gap, each faded into the next
        int numCopies = 0;
        float copyBase = 0;
        float gain = 1, copyGain = 1;
    };

    /** What a sample's grains have in common. */
    struct Settings
    {
        int samplesLeft;
        float pitch, formant;
        bool fillsGaps;
        float fillAmount;
        float nextTransient; // its delay, or one far ahead
    };

    void countSilence (float peak);
    void analyse (int samplesLeft, int offset);
    void startSound (int samplesLeft);
    void addEpoch (int samplesLeft);
    void addOnsetGrain();
    void addGrain (const Settings& settings);
    Epoch chooseEpoch (const Settings& settings) const;
    StereoFloat playGrains (const Settings& settings);
    float playGrain (Grain& grain, const Settings& settings, float maxWeight, StereoFloat& output);
    StereoFloat read (const Settings& settings, float delay) const;

    const SincInterpolator interpolator { 15, sincKernelGain };
    float sampleRate = 44100;
    int frameLength = 0, preRoll = 0, analysisInterval = 0;
    float minPeriod = 0, defaultPeriod = 0;
    int transientLatency = 0, latency = 0, markDelay = 0;

    RingBuffer inputRing { 1 };
    SampleRing pitchRing, formantRing;
    PitchDetector detector;

    PendingTransients transients;
    RecentValues<Epoch, 16> epochs;
    RecentValues<Grain, 128> grains;
    float foundPeriod = 0; // 0 for none
    float nextEpochIn = 0; // samples
    double phase = 0;      // of the grains' rhythm
    int samplesSinceAnalysis = 0, silentSamples = 0, soundSamples = 0;
    bool playsInput = false; // from the start of a sound, as long as nothing is shifted
};
