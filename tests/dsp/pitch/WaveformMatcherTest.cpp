/*
 * Checks the matcher's search against a plain one that computes the distance at each place.
 * Targets and signals are written straight into the matcher's own buffers, so prepare() has to
 * come first. The generator starts from its default seed, so a failure can be repeated.
 */
#include "dsp/pitch/WaveformMatcher.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>

TEST (WaveformMatcher, findsWhatTryingAllPlacesFinds)
{
    std::minstd_rand random;
    std::normal_distribution<float> noise;

    // From white noise to slow waves
    for (const auto smoothness : { 0.0f, 0.5f, 0.97f, 0.999f })
        for (const auto length : { 20, 88, 176 })
        {
            constexpr int numPlaces = 800;
            WaveformMatcher matcher;
            matcher.prepare (length, numPlaces);
            const auto fill = [&] (std::vector<float>& channel, int count) {
                auto value = 0.0f;
                for (int i = 0; i < count; ++i)
                    channel[size_t (i)] = value = value * smoothness + noise (random);
            };
            for (const auto c : { 0, 1 })
            {
                fill (matcher.target[c], length);
                fill (matcher.signal[c], length + numPlaces);
                // With a length of 20, the last place, 799, reads up to index 818, while fill()
                // has written up to 819. The NaN therefore lies behind what the places need, and a
                // search that reads too far would meet it.
                matcher.signal[c].back() = std::nanf (""); // left over from before
            }

            const auto getDistance = [&] (int place) {
                double sums[2] = {};
                for (int c = 0; c < 2; ++c)
                    for (int i = 0; i < length; ++i)
                    {
                        const double difference =
                            matcher.target[c][size_t (i)] - matcher.signal[c][size_t (place + i)];
                        sums[c] += difference * difference;
                    }
                // A place is only as good as its worse channel.
                return std::max (sums[0], sums[1]);
            };
            // Comparing with "less than" keeps the first of equal places.
            auto expected = 0;
            for (int place = 1; place < numPlaces; ++place)
                if (getDistance (place) < getDistance (expected))
                    expected = place;

            EXPECT_EQ (matcher.find (numPlaces), expected) << smoothness;

            // An exact copy in both channels makes the distance at 500 zero, which no other place
            // can beat.
            std::copy_n (matcher.signal[0].begin() + 500, length, matcher.target[0].begin());
            std::copy_n (matcher.signal[1].begin() + 500, length, matcher.target[1].begin());
            EXPECT_EQ (matcher.find (numPlaces), 500) << smoothness;
        }
}
