#pragma once

#include "dsp/FourStageEnvelope.h"
#include "dsp/OnePole.h"
#include "dsp/pitch/TransientMarks.h"

#include <vector>

/** Marks where sounds begin, however loud they are: there the logarithmic level runs away from its
    slower envelope. */
struct TransientDetector
{
    void prepare (double newSampleRate);
    void reset();

    /** Adds the marks of this block. They come getLatency() samples after the steepest rise. */
    void process (const StereoPort& input, TransientMarks& marks, int count);

    int getLatency() const { return latency; }

private:
    /** A low and a high band side by side. */
    using Bands = StereoFloat;

    struct Rates
    {
        float tangent;
        Bands attack, decay;
    };

    /** What is known of the rise that goes on. */
    struct Rise
    {
        float peak = 0, steepest = 0;
        int samples = 0, samplesSinceSteepest = 0, samplesSincePeak = 0;
        bool isMarked = false;
    };

    float getFlux (StereoFloat x, const Rates& rates);
    bool findTransient (float flux);

    float sampleRate = 0;
    int latency = 0, longestPlateau = 0;

    OnePole highPasses[4];
    StereoFloat splitStates[2];
    FourStageEnvelope<Bands> fast, slow;

    Rise rise;
    bool isRising = true;
    float lastFlux = 0, baseline = 0;
    std::vector<bool> pendingMarks; // a ring
    size_t position = 0;
};
