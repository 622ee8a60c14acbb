#pragma once

#include "dsp/FourStageEnvelope.h"
#include "dsp/OnePole.h"

#include <array>

/** Tells for each sample how much like an onset it is: how far, in each of a few bands, a fast
    envelope is ahead of a slow one. The input is not constant. */
struct AudioTriggerFluxEnvelope
{
    void prepare (double newSampleRate);
    void reset() { memory = {}; }

    /** With two bands, three, and eight. */
    void processDrums (const StereoPort& input, float* flux, int n);
    void processGeneral (const StereoPort& input, float* flux, int n);
    void processComplex (const StereoPort& input, float* flux, int n);

private:
    /** A value for each of four bands. */
    using Lanes = float __attribute__ ((vector_size (16)));

    /** What the state-variable filters at one edge of the bands are tuned with. */
    struct Edge
    {
        Lanes tangent, damping, scale;
    };

    struct Filter
    {
        struct Outputs
        {
            Lanes low, high;
        };

        Outputs process (Lanes x, const Edge&);

        Lanes first {}, second {};
    };

    struct Tuning
    {
        Edge lower, upper;
        Lanes fastFall, slowRise;
        Lanes gain; // 0 in a lane that is no band
    };

    struct Group
    {
        Lanes filter (const StereoPort& input, int i, const Tuning&);
        Lanes followSlowly (Lanes fastLevel, Lanes slowestRise);

        Filter filters[2][4]; // of each channel
        FourStageEnvelope<Lanes> fast;
        Lanes slow[4] = {};
    };

    struct Memory
    {
        OnePole drumSplit;
        Group groups[2];
        FourStageEnvelope<Lanes> smoothing;
    };

    Tuning tune (int firstBand, int numBands, float gain) const;
    Lanes toRate (float frequency) const;

    template <size_t numGroups>
    void processBands (const std::array<Tuning, numGroups>&, const StereoPort&, float* flux, int n);

    float sampleRate = 0;
    std::array<Tuning, 1> generalBands;
    std::array<Tuning, 2> complexBands;
    Memory memory;
};
