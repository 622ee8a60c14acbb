#pragma once

/** The curve through b (t = 0) and c (t = 1) that heeds their neighbours a and d. */
inline float cubicInterpolate (float a, float b, float c, float d, float t)
{
    const auto slope = 0.5f * (c - a);
    const auto square = 2 * c + a - 2.5f * b - 0.5f * d;
    const auto cube = 0.5f * (d - a) + 1.5f * (b - c);
    return b + t * (slope + t * (square + t * cube));
}

/** The right half of sin (x) / x, read with linear interpolation. */
struct SincTable
{
    explicit SincTable (double stepSize);

    /** For x from 0 up to 1024 steps. */
    float operator() (float x) const
    {
        const auto position = x * inverseStep;
        const auto i = int (position);
        return values[i] + (values[i + 1] - values[i]) * (position - float (i));
    }

    float inverseStep;
    float values[1026]; // the last one is there for the interpolation only
};

/** A Blackman-Harris window, from its peak at 0 to its end at 0.5. */
struct WindowTable
{
    WindowTable();

    float operator() (float x) const
    {
        const auto position = x * 2048;
        const auto i = int (position);
        return values[i] + (values[i + 1] - values[i]) * (position - float (i));
    }

    float values[1026] = {};
};

extern const SincTable noiseSinc; // spans 18 pi: a sound file played at another rate
extern const SincTable delaySinc; // spans 33 pi: delays between two samples
extern const WindowTable blackmanHarrisWindow;

/** Normalises a kernel of 15 taps under this window. */
extern const float sincKernelGain;
