#pragma once

#include "audio/follower/HoldWindow.h"
#include "dsp/EnvelopeFollowerCore.h"

#include <array>

/** Follows the peaks above the threshold. Its automatic release is short after a transient, and
    long after a steady sound. */
struct EnvelopeFollowerCoreProportional : EnvelopeFollowerCore
{
    void prepare (double newSampleRate) override;
    void reset() override;
    void process (const StereoPort& input, ControlPort& output, const Controls& controls,
                  int count) override;
    bool isIdle() const override { return level < 1e-5f; }

private:
    using Stages = std::array<float, 4>;

    void findAutoReleases (const float* peaks, float releaseSeconds, float* releases, int count);
    float toRate (double seconds) const { return toCoefficient (seconds / 2, sampleRate); }

    double sampleRate = 0;
    float fastAttack = 0, fastRelease = 0, slowRelease = 0;
    HoldWindow holdWindow;

    float level = 0;
    Stages fastStages {}, slowStages {};
    bool hadAutoRelease = false;
};
