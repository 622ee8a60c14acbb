#pragma once

#include "core/Port.h"

#include <array>

/** Rounds off an LFO, through two equal low-passes in a row. */
struct LfoSmoothingFilter
{
    static constexpr int controlInterval = 32; // samples

    void prepare (double newSampleRate);

    /** The next value passes as it is. */
    void reset() { isFresh = true; }

    /** From 0, which is off, to 1. */
    void setAmount (float newAmount);

    void process (ControlPort& control, int n);

    /** Keeps up with the LFO while nobody listens, by one value for each control interval. */
    void follow (float value);

private:
    struct Stages
    {
        double tick (double x, double share);

        double input = 0, first = 0, second = 0; // floats would stop short of a slow target
    };

    void startAt (float value);

    double sampleRate = 44100;
    float amount = 0;
    double gain = 1, controlGain = 1;
    Stages stages;
    bool isFresh = true;
};

/** Hides a jump of a control that has just happened, by fading from the value before it. */
struct TriggerSmootherModulation
{
    void prepare (double sampleRate);
    void reset();

    /** The jump is at the next sample. */
    void arm() { isArmed = true; }

    void process (ControlPort& control, int n);

private:
    float step = 1, ramp = 0, last = 0, held = 0;
    bool isFresh = true, isArmed = false;
};

/** Leads a control in a curve to where a wave is about to restart, so that there is no jump. */
struct TriggerSmootherModulationCubic
{
    /** How long before the restart it must be armed. */
    static int getLookAheadSamples (double sampleRate);

    void prepare (double sampleRate);
    void reset();

    /** With the restarted wave's first value, and its rise for each sample. */
    void arm (float value, float slope);

    void process (ControlPort& control, int n);

private:
    void buildBridge();

    float length = 1; // in samples
    float ramp = 0, last = 0, beforeLast = 0, target = 0, targetSlope = 0;
    std::array<float, 4> curve {}; // from the highest power down
    bool leavesWave = false;       // else it leaves another bridge
    bool isFresh = true, isArmed = false;
};

/** Hides a click in the sound behind a low-pass that opens quickly. */
struct TriggerSmootherAudio
{
    void prepare (double newSampleRate) { sampleRate = float (newSampleRate); }
    void reset();

    /** The click is at the next sample. */
    void arm() { isArmed = true; }

    void process (StereoPort& audio, int n);

private:
    struct Channel
    {
        float ramp = 0, step = 0, state = 0;
        float before = 0, last = 0; // the two newest outputs
    };

    void start (Channel& channel, float x) const;
    float filter (Channel& channel, float x) const;

    float sampleRate = 44100;
    Channel channels[2];
    bool isFresh = true, isArmed = false;
};
