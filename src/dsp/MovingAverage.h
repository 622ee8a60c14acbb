/*
 * Averages a stream at a cost that does not depend on the length: each new value is added to a
 * running sum, and the one it replaces in the ring is taken off.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

/** The average of a stream's newest length + 1 values. Its sum is exact, and so never drifts. */
struct MovingAverage
{
    void prepare (int longestLength)
    {
        ring.resize (size_t (longestLength) + 1);
        setLength (longestLength);
    }

    /* The length must not exceed the one given to prepare, since the ring does not grow here. */
    void setLength (int newLength)
    {
        length = newLength;
        clear();
    }

    void clear()
    {
        std::fill (ring.begin(), ring.end(), 0);
        sum = 0;
        position = 0;
    }

    float process (float value)
    {
        constexpr auto one = 2147483648.0f;
        const auto fixedPoint = int64_t (value * one);
        sum += fixedPoint - ring[size_t (position)];
        ring[size_t (position)] = fixedPoint;
        /* With a length of 3 it runs 0, 1, 2, 3, 0, so the slot met next holds the oldest value. */
        position = position < length ? position + 1 : 0;
        return float (double (sum) / (double (one) * (length + 1)));
    }

    std::vector<int64_t> ring;
    int64_t sum = 0;
    int length = 0, position = 0;
};
