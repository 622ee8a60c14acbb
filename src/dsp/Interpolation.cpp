/*
 * Fills lookup tables for sinc curves and a window once, when the program starts, and derives from
 * them the gain that makes a 16-point kernel sum to 1.
 */
#include "dsp/Interpolation.h"

#include <cmath>

constexpr double pi = 3.14159265358979323846;

SincTable::SincTable (double stepSize) : inverseStep (float (1 / stepSize))
{
    // The quotient would be 0 / 0 here, so its limit is set by hand.
    values[0] = 1;
    for (int i = 1; i < 1026; ++i)
        values[i] = float (std::sin (stepSize * i) / (stepSize * i));
}

WindowTable::WindowTable()
{
    for (int i = 0; i < 1024; ++i)
    {
        // Covers the falling half only, from just past the middle to the end at 2 pi.
        const auto t = (i + 1024) * 2 * pi / 2047;
        values[i] = float (0.35875 - 0.48829 * std::cos (t) + 0.14128 * std::cos (2 * t) -
                           0.01168 * std::cos (3 * t));
    }
}

const SincTable noiseSinc { 9 * pi / 512 };
const SincTable delaySinc { 33 * pi / 1024 };
const WindowTable blackmanHarrisWindow;

static float getKernelGain()
{
    auto sum = 0.0f;
    for (int k = 0; k < 16; ++k)
        sum += delaySinc (float (pi) * float (std::abs (k - 7))) *
               blackmanHarrisWindow (std::abs (float (k) / 15 - 0.5f));
    return 1 / sum;
}

// Must stay below the tables, as globals in one file are initialised in the order of their
// definition.
const float sincKernelGain = getKernelGain();
