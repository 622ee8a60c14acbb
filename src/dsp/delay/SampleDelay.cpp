/*
 * Writes each block to a ring per channel and reads it back from further behind.
 */
#include "dsp/delay/SampleDelay.h"

#include "dsp/PowerOfTwo.h"

void SampleDelay::prepare (int maxDelay)
{
    for (auto& ring : rings)
        ring.setSize (powerOfTwoFrom (maxDelay + maxSubBlockSize));
}

void SampleDelay::reset()
{
    for (auto& ring : rings)
        ring.clear();
}

void SampleDelay::process (StereoPort& audio, int n)
{
    audio.expandConstant (n);

    for (int c = 0; c < 2; ++c)
    {
        rings[c].write (audio.channel (c), n);
        // A channel without delay keeps its input, but its ring is filled all the same, ready for
        // a later delay.
        if (delays[c] > 0)
            rings[c].readDelayed (audio.channel (c), n, n + delays[c]);
    }
}
