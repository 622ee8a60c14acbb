#pragma once

#include "core/Port.h"

/** What four times oversampling with a simple curve costs at least: two filters of 16 taps for each
    of the four samples in between, and close to tanh (x). A vector holds these four samples. */
struct ReferenceShaper
{
    typedef float Vector __attribute__ ((vector_size (16)));
    static constexpr int numTaps = 16;

    ReferenceShaper()
    {
        for (int tap = 0; tap < numTaps; ++tap)
            for (int phase = 0; phase < 4; ++phase)
                up[tap][phase] = down[numTaps - 1 - tap][3 - phase] =
                    0.1f / float (1 + std::abs (4 * tap + phase - 31));
    }

    static Vector shape (Vector x)
    {
        const Vector high = Vector {} + 3, low = -high;
        x = x < high ? x : high;
        x = x > low ? x : low;
        const auto square = x * x;
        return x * (square + 27) / (square * 9 + 27);
    }

    template <typename Use>
    static void filterFour (const Vector* taps, const Vector* in, Use use)
    {
        Vector sums[4] = {};
        for (int tap = 0; tap < numTaps; ++tap)
            for (int i = 0; i < 4; ++i)
                sums[i] += taps[tap] * in[i - tap];
        for (int i = 0; i < 4; ++i)
            use (i, sums[i]);
    }

    void process (float* samples)
    {
        for (int i = 0; i < maxSubBlockSize; ++i)
            in[numTaps + i] = Vector {} + samples[i];

        for (int i = 0; i < maxSubBlockSize; i += 4)
            filterFour (up, in + numTaps + i,
                        [&] (int j, Vector sum) { shaped[numTaps + i + j] = shape (sum); });

        for (int i = 0; i < maxSubBlockSize; i += 4)
            filterFour (down, shaped + numTaps + i, [&] (int j, Vector sum) {
                samples[i + j] = (sum[0] + sum[1]) + (sum[2] + sum[3]);
            });

        std::copy_n (in + maxSubBlockSize, numTaps, in);
        std::copy_n (shaped + maxSubBlockSize, numTaps, shaped);
    }

    Vector up[numTaps], down[numTaps];
    Vector in[numTaps + maxSubBlockSize] = {}, shaped[numTaps + maxSubBlockSize] = {};
};

/** The yardstick of all that a module costs: both channels of a sub-block through such a shaper. */
struct ReferenceLoop
{
    void operator()()
    {
        for (int c = 0; c < 2; ++c)
        {
            for (int i = 0; i < maxSubBlockSize; ++i)
                samples[c][i] = float (i * 37 % 101) / 50 - 1;
            shapers[c].process (samples[c]);
        }
    }

    ReferenceShaper shapers[2];
    float samples[2][maxSubBlockSize] = {};
};
