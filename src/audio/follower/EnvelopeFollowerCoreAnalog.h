#pragma once

#include "audio/follower/HoldWindow.h"
#include "dsp/EnvelopeFollowerCore.h"
#include "dsp/OnePole.h"

/** What a compressor makes of its input: the gain reduction, with a soft knee and an attack that is
    the faster the farther it has to go. It and the threshold are decibels, at 6 for a doubling. */
struct EnvelopeFollowerCoreAnalog : EnvelopeFollowerCore
{
    void prepare (double newSampleRate) override;
    void reset() override;
    void process (const StereoPort& input, ControlPort& output, const Controls& controls,
                  int count) override;
    bool isIdle() const override { return gainReduction < 1e-5f; }

private:
    void findOvershoots (const StereoPort& input, const ControlPort& threshold,
                         ControlPort& overshoots, int count);

    double sampleRate = 0;
    float dcGain = 0;
    OnePole dcFilter;
    HoldWindow holdWindow;

    float gainReduction = 0;
    float mainState = 0, autoState = 0; // the automatic release is the mean of two
    bool hadAutoRelease = false;
};
