/*
 * Collects 100000 samples a channel from a seeded GaussianNoise and looks at their statistics
 * through mean products. It also compares two sample rates value by value.
 */
#include "dsp/GaussianNoise.h"

#include <gtest/gtest.h>

#include <cmath>
#include <vector>

namespace
{
struct Noise
{
    Noise (double sampleRate, bool isMono)
    {
        GaussianNoise source (0.5f);
        source.prepare (sampleRate);
        source.process (port, 1, isMono);
        // The same seed gives every run the same noise, without which the two rates could not be
        // compared.
        source.seed (1234);

        for (int block = 0; block < 200; ++block)
        {
            source.process (port, 500, isMono);
            for (int c = 0; c < 2; ++c)
                channels[c].insert (channels[c].end(), port.channel (c), port.channel (c) + 500);
        }
    }

    /** The mean of the product of two signals. */
    double correlate (int c, int other, size_t lag = 0) const
    {
        auto sum = 0.0;
        // Starts at lag, so that i - lag never falls below zero.
        for (size_t i = lag; i < channels[c].size(); ++i)
            sum += channels[c][i] * channels[other][i - lag];
        return sum / double (channels[c].size());
    }

    StereoPort port;
    std::vector<float> channels[2];
};
} // namespace

TEST (GaussianNoise, isWhiteWithTheGivenDeviation)
{
    const Noise stereo (44100, false);
    const Noise mono (44100, true);

    for (int c = 0; c < 2; ++c)
    {
        // For a mean of zero, the mean square is the variance and its root the deviation.
        EXPECT_NEAR (std::sqrt (stereo.correlate (c, c)), 0.5, 0.005);
        EXPECT_NEAR (stereo.correlate (c, c, 1), 0, 0.005);
    }

    EXPECT_NEAR (stereo.correlate (0, 1), 0, 0.005);
    EXPECT_EQ (mono.channels[0], mono.channels[1]);
    EXPECT_NEAR (std::sqrt (mono.correlate (0, 0)), 0.5, 0.005);
}

TEST (GaussianNoise, goesThroughTheSameValuesAtTwiceTheRate)
{
    const Noise slow (44100, true);
    // Sample 6 must equal the slow sample 0, sample 8 the slow sample 1, and so on; the odd ones
    // are not compared.
    const Noise fast (88200, true);

    // The faster one first plays its history
    for (size_t i = 0; i < 1000; ++i)
        ASSERT_EQ (fast.channels[0][2 * i + 6], slow.channels[0][i]) << i;
}
