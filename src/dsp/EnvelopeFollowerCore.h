#pragma once

#include "core/Port.h"

/** Turns a stereo signal into its envelope, one value per sample. */
struct EnvelopeFollowerCore
{
    struct Controls
    {
        float attackSeconds, holdSeconds, releaseSeconds;
        bool autoRelease;
        const ControlPort &threshold, &slope;
    };

    virtual ~EnvelopeFollowerCore() = default;

    virtual void prepare (double sampleRate) = 0;
    virtual void reset() = 0;
    virtual void process (const StereoPort& input, ControlPort& output, const Controls& controls,
                          int count) = 0;

    /** Whether the envelope has died away. */
    virtual bool isIdle() const = 0;
};
