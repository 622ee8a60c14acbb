/*
 * Keeps the latest samples of one channel in a ring, written and read in stretches that are split
 * where the ring ends.
 */
#include "dsp/delay/SampleRing.h"

#include <algorithm>

void SampleRing::setSize (int numSamples)
{
    samples.assign (size_t (numSamples), 0.0f);
    // Wrapping by mask works only if the size is a power of two.
    mask = numSamples - 1;
    writePosition = 0;
}

void SampleRing::clear() { std::fill (samples.begin(), samples.end(), 0.0f); }

void SampleRing::write (const float* source, int n)
{
    for (int done = 0; done < n;)
    {
        // At position 1000 of 1024, a block of 64 is copied as 24 and 40.
        const auto count = std::min (n - done, mask + 1 - writePosition);
        std::copy_n (source + done, count, &samples[size_t (writePosition)]);
        writePosition = (writePosition + count) & mask;
        done += count;
    }
}

void SampleRing::readDelayed (float* destination, int n, int back) const
{
    for (int done = 0; done < n;)
    {
        // Counted from the write position: back equal to n returns the block just written.
        const auto position = (writePosition - back + done) & mask;
        const auto count = std::min (n - done, mask + 1 - position);
        std::copy_n (&samples[size_t (position)], count, destination + done);
        done += count;
    }
}

void SampleRing::process (const float* source, float* destination, int delay, int n)
{
    for (int i = 0; i < n; ++i)
    {
        const auto input = source[i];
        // Reads before it writes, so a delay of the full ring size still finds the oldest sample.
        // A delay of 0 would find that one too, hence the special case.
        destination[i] = delay == 0 ? input : samples[size_t ((writePosition - delay) & mask)];
        samples[size_t (writePosition)] = input;
        writePosition = (writePosition + 1) & mask;
    }
}
