#pragma once

#include "core/Port.h"
#include "dsp/MovingAverage.h"
#include "dsp/OnePole.h"
#include "dsp/SlidingMaxTree.h"
#include "dsp/delay/SampleRing.h"

/** Smooths a level that is to be reached when a peak arrives, length samples later. */
struct LimiterEnvelope
{
    void prepare (int longestLength);
    void setLength (int newLength);
    float process (float level);

    int length = 0;
    SlidingMaxTree peaks;
    MovingAverage averages[3];
};

/** Keeps a stereo signal within a threshold. The sound is delayed by the look-ahead, so that the
    gain has fallen when a peak arrives. */
struct LookaheadLimiter
{
    /** The threshold is linear, all else 0..1. */
    struct Controls
    {
        const ControlPort& threshold;
        float lookahead, release, transientAttack;
        bool autoRelease;
        bool keepsTransients;  // reduces them less
        bool limitsTransients; // reduces what is left of them in a second, fast stage
    };

    void prepare (double newSampleRate);
    void reset();

    /** Works in place, and tells the gain of every sample. */
    void process (StereoPort& audio, ControlPort& gain, const Controls& controls, int count);

private:
    /** Delays the sound and applies the gain that its levels ask for. */
    struct Stage
    {
        void prepare (int longestDelay);
        void setDelay (int newDelay);
        void process (StereoPort& audio, ControlPort& gain, const float* levels, bool isActive,
                      int count);

        LimiterEnvelope envelope;
        SampleRing rings[2];
    };

    struct Levels
    {
        float reductions[3] = {}, slowReduction = 0, autoRelease = 0;
        float treble = 0, whole = 0, averageShare = 0; // to detect transients
        OnePole lowPass;
    };

    int toDelay (float seconds) const;
    float toCoefficient (float seconds) const;
    float getAttack (StereoFloat x, float transientAttack);
    float getReduction (float overshoot, float attack, const Controls& controls);

    Stage first, second;
    Levels levels;
    float sampleRate = 0, lowPassGain = 0, lookahead = 0;
};
