#pragma once

#include "dsp/OnePole.h"
#include "dsp/SmallRandom.h"

/** Takes bits and sample rate from a signal. Both staircases are averaged over each sample's time,
    so that their steps don't alias at the host's rate as well. */
struct Crusher
{
    /** All run from 0 to 1. Bits and rate take nothing away at 1. */
    struct Controls
    {
        const ControlPort &bits, &dcOffset, &rate, &jitter;
        const ControlPort& treble; // how much is left of it when all is crushed
        bool dither = false, preFilter = false;
    };

    void prepare (double newSampleRate) { sampleRate = float (newSampleRate); }
    void reset() { memory = {}; }
    void process (StereoPort& audio, const Controls& controls, int count);

private:
    struct TriangularNoise
    {
        /** From -1 to 1. */
        float next();

        SmallRandom random { 923763 };
    };

    struct Quantiser
    {
        /** Rounds x down, and scales it by the size of a step. */
        float process (float x, float step);

        float lastInput = 0, lastFloor = 0, lastOutput = 0;
    };

    struct Hold
    {
        /** Step is the share of a held sample's time that passes. */
        StereoFloat process (StereoFloat x, float step);

        StereoFloat lastInput = {}, held = {};
        float phase = 0;
    };

    struct Memory
    {
        TriangularNoise dither, jitter;
        Quantiser signal[2], offset;
        OnePole preFilters[8], trebleFilter, dcFilter;
        Hold hold;
    };

    void reduceBits (StereoPort& audio, const Controls& controls, int count);
    void reduceRate (StereoPort& audio, const Controls& controls, int count);
    void filterOutput (StereoPort& audio, const Controls& controls, int count);

    float sampleRate = 44100;
    Memory memory;
};
