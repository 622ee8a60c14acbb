#pragma once

#include "core/Pi.h"
#include "dsp/VectorMaths.h"
#include "dsp/delay/SincKernels.h"

// The loops of SincKernels, as wide as the registers that the including source file is compiled
// for.

namespace
{
inline Vector sinc (Vector x)
{
    x = magnitude (x) < 1e-4f ? spread (1e-4f) : x;
    return sine (x) / x;
}

// Both windows end with the last tap: they give 0 for what stands behind it.

/** Its centre lies one sample before the read position. */
inline Vector sincWindow (Vector distance, float taps)
{
    return atLeast (sinc ((distance + 1) * (float (2 * pi) / taps)), 0);
}

/** Its centre lies half a sample behind the read position. */
inline Vector blackmanHarrisWindow (Vector distance, float taps)
{
    // A window of 2048 samples has its peak between two of them.
    const auto x = magnitude (distance - 0.5f) * (1 / taps);
    const auto cosine = sine ((x * 2048 + 0.5f) * (float (2 * pi) / 2047) + float (pi / 2));
    const auto window = polynomial (
        cosine, { 4 * 0.01168f, 2 * 0.14128f, 0.48829f - 3 * 0.01168f, 0.35875f - 0.14128f });
    return x < 0.5f ? window : Vector {};
}

inline float addLanes (Vector x)
{
#ifdef __AVX2__
    const auto four = _mm256_castps256_ps128 (x) + _mm256_extractf128_ps (x, 1);
#else
    const auto four = x;
#endif
    return (four[0] + four[1]) + (four[2] + four[3]);
}

template <Vector (*getWindow) (Vector, float)>
void sumPoints (SincSum& sum)
{
    constexpr float lanes[] = { 0, 1, 2, 3, 4, 5, 6, 7 };
    const auto first = load (lanes) - (float (sum.taps / 2) + sum.fraction);
    Vector left {}, right {};

    for (int k = 0; k < sum.taps; k += numLanes)
    {
        const auto distance = first + float (k);
        const auto weight =
            sinc (distance * (float (pi) * sum.bandwidth)) * getWindow (distance, float (sum.taps));
        left += weight * load (sum.samples[0] + k);
        right += weight * load (sum.samples[1] + k);
    }

    sum.result[0] = addLanes (left) * sum.bandwidth;
    sum.result[1] = addLanes (right) * sum.bandwidth;
}

constexpr SincKernels kernels { sumPoints<sincWindow>, sumPoints<blackmanHarrisWindow> };
} // namespace
