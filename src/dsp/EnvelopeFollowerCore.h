#pragma once

#include "core/Port.h"

/** Turns a stereo signal into its envelope, one value per sample. The signal is not constant. */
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

    /** The share of its way that an envelope goes in a sample, to leave 36.8 % after that time. */
    static float toCoefficient (double seconds, double sampleRate)
    {
        return float (1 - std::pow (0.368, 1 / (seconds * sampleRate)));
    }
};
