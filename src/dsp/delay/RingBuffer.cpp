/*
 * Appends stereo blocks to a ring and counts how much of it is valid. Reads rely on that count and
 * not on zeros in memory, which is why a clear can leave most of the old samples in place.
 */
#include "dsp/delay/RingBuffer.h"

RingBuffer::RingBuffer (int numSamples)
    : size (numSamples),
      mask (numSamples - 1),
      silentCount (uint32_t (numSamples))
{
    for (auto& samples : channels)
        samples.resize (size_t (size));
}

void RingBuffer::write (const StereoPort& audio, int count)
{
    // The block is split at most once, so count must not exceed the size.
    const auto untilEnd = std::min (count, size - writePos);

    for (int c = 0; c < 2; ++c)
    {
        const auto* source = audio.channel (c);
        auto* ring = channels[c].data();

        if (audio.perSample)
        {
            std::copy_n (source, untilEnd, ring + writePos);
            std::copy_n (source + untilEnd, count - untilEnd, ring);
        }
        else
        {
            std::fill_n (ring + writePos, untilEnd, 0.0f);
            std::fill_n (ring, count - untilEnd, 0.0f);
        }
    }

    // The maximum stops the counter from wrapping: 4294967200 + 128 would become 32, so the old
    // value stays.
    silentCount = audio.perSample ? 0 : std::max (silentCount, silentCount + uint32_t (count));
    writePos = (writePos + count) & mask;
    fill = std::min (fill + count, size);
}

void RingBuffer::readDelayed (StereoPort& audio, int count, int delay) const
{
    // The fill includes the block just written. With 100 samples filled, a count of 64 and a delay
    // of 80, the first 44 outputs lie before the first sample.
    const auto numUnknown = std::clamp (delay + count - fill, 0, count);

    for (int c = 0; c < 2; ++c)
    {
        auto* output = audio.channel (c);
        std::fill_n (output, numUnknown, 0.0f);
        for (int i = numUnknown; i < count; ++i)
            output[i] = channels[c][size_t ((writePos - count - delay + i) & mask)];
    }
    audio.perSample = true;
}

void RingBuffer::clearAroundWritePosition()
{
    writePos = 0;
    fill = 0;
    silentCount = uint32_t (size);

    // With the write position at 0, the samples just before it are the last ones of the ring.
    for (auto& samples : channels)
        std::fill (samples.end() - std::min (size, numClearedSamples), samples.end(), 0.0f);
}
