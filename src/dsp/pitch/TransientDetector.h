#pragma once

#include "dsp/FourStageEnvelope.h"
#include "dsp/OnePole.h"
#include "dsp/RiseTracker.h"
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

    float getFlux (StereoFloat x, const Rates& rates);
    bool findTransient (float flux);

    float sampleRate = 0;
    int latency = 0;

    OnePole highPasses[4];
    StereoFloat splitStates[2];
    FourStageEnvelope<Bands> fast, slow;

    RiseTracker rises;
    float lastFlux = 0;
    std::vector<bool> pendingMarks; // a ring
    size_t position = 0;
};
