#pragma once

#include "definitions/Defs.h"

#include <cmath>

/** The frequency of a control value in Hertz. */
inline float controlToFrequency (float x) { return float (baseFrequency) * std::exp2 (10 * x); }

template <typename Number>
struct TangentFraction
{
    Number numerator, denominator;
};

/** tan (angle) up to the edge of pi / 2, for angles that move with every sample. As a fraction it
    spares a filter's coefficients one division. */
template <typename Number>
TangentFraction<Number> tangentFraction (Number angle)
{
    const auto c = angle * angle;
    return { (((c - 378) * c + 17325) * c - 135135) * angle,
             ((28 * c - 3150) * c + 62370) * c - 135135 };
}

template <typename Number>
Number padeTan (Number angle)
{
    const auto [numerator, denominator] = tangentFraction (angle);
    return numerator / denominator;
}
