/*
 * Writes the whole block to the ring, then replaces each sample by a delayed one and adds the
 * feedback at the place in the ring where that sample was written. Without a filter this happens
 * sample by sample, so a delay shorter than the block already finds its own echoes. With a filter
 * it waits until the whole block has been read and filtered.
 */
#include "dsp/delay/Delay.h"

#include <cmath>

static constexpr SincInterpolator interpolator { 63, 1 };

void Delay::reset()
{
    ring->clearAroundWritePosition();
    previousDelays[0] = previousDelays[1] = 0;
}

void Delay::process (StereoPort& audio, const Controls& controls, int count)
{
    if (controls.pingPong)
    {
        audio.expandConstant (count);
        for (int i = 0; i < count; ++i)
        {
            // The input enters on the right only. Feedback goes to the other channel, so the
            // echoes alternate, the first on the right.
            audio.samples[1][i] = 0.5f * (audio.samples[0][i] + audio.samples[1][i]);
            audio.samples[0][i] = 0;
        }
    }
    ring->write (audio, count);
    // Must follow the write, which takes a block without this flag for silence.
    audio.perSample = true;

    const auto moves = controls.seconds.perSample;
    const auto feedBack = [&] (int i) {
        const auto position = size_t ((ring->writePos - count + i) & ring->mask);
        for (const auto c : { 0, 1 })
            ring->channels[controls.pingPong ? 1 - c : c][position] +=
                controls.feedback * audio.samples[c][i];
    };

    for (int i = 0; i < count; ++i)
    {
        const auto seconds = double (controls.seconds.samples[0][moves ? i : 0]);
        const auto base = std::max (0.0, seconds * sampleRate);
        StereoSample delayed;

        for (const auto c : { 0, 1 })
        {
            auto delay = double (1 + controls.spreads[c]) * base;
            if (! moves)
                delay = std::trunc (delay);

            // One read serves both channels when their delays are the same.
            if (c == 0 || delay != previousDelays[0])
                delayed = moves ? readRingBufferSinc (interpolator, *ring, count - i, delay,
                                                      1 - (delay - previousDelays[c]))
                                : readRingBufferFloor (*ring, count - i, delay);

            // The next sample gets its speed from this: a delay that grows from 100 to 100.5 is
            // read at speed 0.5.
            previousDelays[c] = delay;
            audio.samples[c][i] = c == 0 ? delayed.left : delayed.right;
        }

        if (feedbackFilter == nullptr)
            feedBack (i);
    }

    if (feedbackFilter != nullptr && controls.feedback != 0)
    {
        feedbackFilter (audio, count);
        for (int i = 0; i < count; ++i)
            feedBack (i);
    }
}
