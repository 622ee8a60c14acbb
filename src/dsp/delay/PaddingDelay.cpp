/*
 * Delays both channels by a number of samples that may change: a longer delay applies at once, a
 * shorter one only after totalLatency more samples.
 */
#include "dsp/delay/PaddingDelay.h"

PaddingDelay::PaddingDelay()
{
    for (auto& ring : rings)
        ring.setSize (2 * maxSubBlockSize);
}

void PaddingDelay::reset()
{
    for (auto& ring : rings)
        ring.clear();

    delay = nextDelay = samplesToNext = 0;
}

void PaddingDelay::process (StereoPort& audio, int n, int newDelay)
{
    if (newDelay != nextDelay)
    {
        nextDelay = newDelay;
        samplesToNext = newDelay < delay ? totalLatency : 0;
    }

    audio.expandConstant (n);

    for (int done = 0; done < n;)
    {
        if (samplesToNext == 0)
            delay = nextDelay;

        // Going from 10 to 4 in a block of 64 reads 16 samples with the old delay and 48 with the
        // new one.
        const auto count = samplesToNext == 0 ? n - done : std::min (n - done, samplesToNext);

        for (int c = 0; c < 2; ++c)
        {
            rings[c].write (audio.channel (c) + done, count);
            rings[c].readDelayed (audio.channel (c) + done, count, count + delay);
        }

        samplesToNext = std::max (0, samplesToNext - count);
        done += count;
    }
}
