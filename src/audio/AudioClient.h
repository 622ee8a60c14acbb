#pragma once

#include "core/Deletable.h"
#include "core/Port.h"

/** What a module does to one band of its signal. Belongs to the audio thread. */
struct AudioClient : Deletable
{
    /** Processes n samples in place. */
    virtual void process (StereoPort& audio, int n) = 0;
    virtual void reset() {}

    /** By how many samples the output is late, and the most that this can become. */
    virtual int getLatency() const { return 0; }
    virtual int getMaxLatency() const { return 0; }
};
