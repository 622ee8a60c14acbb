#pragma once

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
