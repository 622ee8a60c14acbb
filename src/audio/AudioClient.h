#pragma once

#include "core/Deletable.h"
#include "core/Port.h"

/** What a module does to one band of its signal. Belongs to the audio thread. */
struct AudioClient : Deletable
{
    /** Called before playback, and again for every new sample rate; it alone may allocate. */
    virtual void prepare (double /* sampleRate */) {}

    /** Processes n samples in place. */
    virtual void process (StereoPort& audio, int n) = 0;
    virtual void reset() {}

    /** Is told what has become of its output, beside the dry signal that was mixed in. */
    virtual void showMix (const StereoPort& /* dry */, const StereoPort& /* mixed */, int /* n */)
    {
    }

    /** Whether sound may still come out while only silence goes in. */
    virtual bool hasTail() const { return false; }

    /** By how many samples the output is late, and the most that this can become. */
    virtual int getLatency() const { return 0; }
    virtual int getMaxLatency() const { return 0; }
};
