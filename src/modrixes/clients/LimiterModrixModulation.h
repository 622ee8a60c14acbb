#pragma once

#include "audio/ModrixBand.h"
#include "dsp/LookaheadLimiter.h"

struct LimiterModrixBandState;

/** Keeps a band within a threshold, and shows the gain with which it does. Its look-ahead is not
    reported as latency. This product doesn't offer the module. */
struct LimiterModrixModulation : AudioClient
{
    LimiterModrixModulation (ModrixBand& modrixBand, LimiterModrixBandState& bandState);

    void prepare (double sampleRate) override { limiter.prepare (sampleRate); }
    void reset() override { limiter.reset(); }
    void process (StereoPort& audio, int n) override;

private:
    ModrixBand& band;
    const LimiterModrixBandState& state;
    const ControlPort& threshold;
    LookaheadLimiter limiter;
};
