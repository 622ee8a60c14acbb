#pragma once

#include "core/Pi.h"

#include <immintrin.h>

// Several floats at once, with the operators of one: as many as fit into the registers that the
// including source file is compiled for.

namespace
{
#ifdef __AVX2__
constexpr int numLanes = 8;
#else
constexpr int numLanes = 4;
#endif

typedef float Vector __attribute__ ((vector_size (4 * numLanes)));
typedef int IntVector __attribute__ ((vector_size (4 * numLanes)));

inline Vector spread (float x) { return Vector {} + x; }

#ifdef __AVX2__
inline Vector load (const float* source) { return _mm256_loadu_ps (source); }
inline void store (float* destination, Vector x) { _mm256_storeu_ps (destination, x); }
inline Vector roundDown (Vector x) { return _mm256_floor_ps (x); }
inline IntVector nearestInt (Vector x) { return IntVector (_mm256_cvtps_epi32 (x)); }

// Where x is not a number these two give the limit
inline Vector atMost (Vector x, float limit) { return _mm256_min_ps (x, spread (limit)); }
inline Vector atLeast (Vector x, float limit) { return _mm256_max_ps (x, spread (limit)); }
#else
inline Vector load (const float* source) { return _mm_loadu_ps (source); }
inline void store (float* destination, Vector x) { _mm_storeu_ps (destination, x); }
inline Vector roundDown (Vector x) { return _mm_floor_ps (x); }
inline IntVector nearestInt (Vector x) { return IntVector (_mm_cvtps_epi32 (x)); }
inline Vector atMost (Vector x, float limit) { return _mm_min_ps (x, spread (limit)); }
inline Vector atLeast (Vector x, float limit) { return _mm_max_ps (x, spread (limit)); }
#endif

inline Vector clamp (Vector x, float low, float high) { return atMost (atLeast (x, low), high); }

inline Vector minimum (Vector a, Vector b) { return a < b ? a : b; }
inline Vector maximum (Vector a, Vector b) { return a > b ? a : b; }

inline Vector magnitude (Vector x) { return Vector (IntVector (x) & 0x7fffffff); }

/** Gives size, which is not negative, the sign of x. */
inline Vector withSignOf (Vector x, Vector size)
{
    return Vector ((IntVector (x) & int (0x80000000)) | IntVector (size));
}

inline Vector roundToZero (Vector x) { return withSignOf (x, roundDown (magnitude (x))); }

/** The first factor belongs to the highest power of x. */
template <size_t numFactors>
inline Vector polynomial (Vector x, const float (&factors)[numFactors])
{
    auto sum = spread (factors[0]);
    for (size_t i = 1; i < numFactors; ++i)
        sum = sum * x + factors[i];
    return sum;
}

// What follows is exact to about the last two bits of a float.

/** 2 to the power of x, which is kept within -126 .. 127. */
inline Vector exp2 (Vector x)
{
    x = clamp (x, -126, 127);
    const auto whole = nearestInt (x);
    const auto power = Vector ((whole + 127) << 23);

    return power * polynomial (x - __builtin_convertvector(whole, Vector),
                               { 0.00132647272f, 0.00967151264f, 0.0555073374f, 0.240222421f,
                                 0.693146978f, 1 });
}

/** For normal numbers above 0; 0 itself counts as 2 to the power of about -127. */
inline Vector log2 (Vector x)
{
    // x is mantissa * 2^exponent, with a mantissa between the roots of 0.5 and 2
    constexpr int rootOfHalf = 0x3f3504f3;
    const auto bits = IntVector (x) - rootOfHalf;
    const auto exponent = __builtin_convertvector(bits >> 23, Vector);
    const auto mantissa = Vector ((bits & 0x7fffff) + rootOfHalf);
    const auto s = (mantissa - 1) / (mantissa + 1);

    return exponent + s * polynomial (s * s, { 0.595780724f, 0.961588326f, 2.88539042f });
}

/** The arc tangent of an x that is not negative. */
inline Vector arcTangent (Vector x)
{
    const auto t = atMost (x, 1) / atLeast (x, 1);
    const auto angle =
        t * polynomial (t * t, { 0.0028662257f, -0.0161657367f, 0.0429096138f, -0.0752896400f,
                                 0.1065626393f, -0.1420889944f, 0.1999355085f, -0.3333314528f, 1 });

    return x > 1 ? float (pi / 2) - angle : angle;
}

inline Vector sine (Vector x)
{
    // Each half turn taken away changes the sign. Pi comes in three parts, so short that the first
    // products are exact.
    const auto numHalfTurns = nearestInt (x * 0.318309886f);
    const auto halfTurns = __builtin_convertvector(numHalfTurns, Vector);
    const auto rest =
        ((x - halfTurns * 3.140625f) - halfTurns * 9.67502594e-4f) - halfTurns * 1.50995799e-7f;
    const auto t =
        clamp (rest, -float (pi / 2), float (pi / 2)); // a huge x leaves no sensible rest
    const auto result = t * polynomial (t * t, { 2.60578064e-6f, -1.98096029e-4f, 0.00833306625f,
                                                 -0.166666596f, 1 });

    return Vector (IntVector (result) ^ (numHalfTurns << 31));
}
} // namespace
