#pragma once

#include <algorithm>

/** The curve through b (t = 0) and c (t = 1) that heeds their neighbours a and d. */
inline float cubicInterpolate (float a, float b, float c, float d, float t)
{
    const auto slope = 0.5f * (c - a);
    const auto square = 2 * c + a - 2.5f * b - 0.5f * d;
    const auto cube = 0.5f * (d - a) + 1.5f * (b - c);
    return b + t * (slope + t * (square + t * cube));
}

/** Leads from 0 to 1 as x does, but begins and ends level. */
inline float smoothStep (float x) { return x * x * (3 - 2 * x); }

/** The same, without a jump in its curvature at either end. For a float or a vector of them. */
template <typename T>
T smootherStep (T x)
{
    return x * x * x * (x * (6 * x - 15) + 10);
}

/** Close to tanh (x); it reaches 1 at 3. */
inline float padeTanh (float x)
{
    x = std::clamp (x, -3.0f, 3.0f);
    return x * (x * x + 27) / (9 * x * x + 27);
}
