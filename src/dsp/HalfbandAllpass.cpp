/*
 * Computes allpass coefficients in closed form, without a search. The transition bandwidth gives a
 * modulus and from it a nome, whose powers make two quickly shrinking series; their quotient is
 * mapped to one coefficient for each section.
 */
#include "dsp/HalfbandAllpass.h"

#include "core/Pi.h"

#include <cmath>

/** Sums the terms (0), (1), ... of a series with alternating signs that converges fast. */
template <typename Term>
static double sumAlternating (Term term)
{
    auto sum = 0.0, sign = 1.0, last = 1.0;
    for (int j = 0; std::abs (last) > 1e-100; ++j, sign = -sign)
        sum += last = sign * term (j);
    return sum;
}

/** The design follows that of elliptic filters: k is the modulus, and q its nome. */
static double computeHalfbandCoefficient (int index, double k, double q, int order)
{
    const auto angle = (index + 1) * pi / order;
    const auto numerator = sumAlternating (
        [&] (int j) { return std::pow (q, j * (j + 1)) * std::sin ((2 * j + 1) * angle); });
    const auto denominator =
        sumAlternating ([&] (int j) { return std::pow (q, j * j) * std::cos (2 * j * angle); });

    // The sum holds its term 0 as 1, but the formula counts it half, hence the 0.5 taken off.
    const auto w = std::pow (q, 0.25) * numerator / (denominator - 0.5);
    const auto square = w * w;
    const auto x = std::sqrt ((1 - square / k) * (1 - square * k)) / (1 + square);
    return (1 - x) / (1 + x);
}

void designHalfbandAllpass (double* coefficients, int count, double transitionBandwidth)
{
    // A narrower transition brings k closer to 1: a bandwidth of 0.25 gives tan (pi / 8) = 0.414
    // and k = 0.172.
    const auto root = std::tan ((1 - 2 * transitionBandwidth) * pi / 4);
    const auto k = root * root;
    const auto s = std::pow (1 - k * k, 0.25);
    const auto e = 0.5 * (1 - s) / (1 + s);
    const auto e4 = e * e * e * e;
    const auto q = e * (1 + e4 * (2 + e4 * (15 + 150 * e4)));

    for (int i = 0; i < count; ++i)
        coefficients[i] = computeHalfbandCoefficient (i, k, q, 2 * count + 1);
}
