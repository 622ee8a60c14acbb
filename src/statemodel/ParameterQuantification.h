#pragma once

#include <algorithm>
#include <cmath>

/** The whole part of a number from outside, limited so that one can go on calculating with it.
    What is no number gives 0. */
inline int toLimitedInt (double number)
{
    return std::isnan (number) ? 0 : int (std::clamp (number, -1e9, 1e9));
}

/** How a choice among some options is written as a number from 0 to 1. The index of a negative
    number is negative. */
struct ParameterQuantification
{
    int (*toIndex) (float value, int options);
    float (*toNormalised) (int index, int options);
};

/** The way of old documents: each option takes an equal part of the range. */
constexpr ParameterQuantification legacyQuantification {
    [] (float value, int options) {
        return std::min (options - 1, toLimitedInt ((value + 0.00001f) * float (options)));
    },
    [] (int index, int options) {
        return index == options - 1 ? 1.0f : float (index) / float (options);
    }
};

/** The way of the host parameters: the first option is 0, the last is 1. */
constexpr ParameterQuantification cubaseQuantification {
    [] (float value, int options) {
        return std::min (options - 1, toLimitedInt (float (options - 1) * value + 0.5f));
    },
    [] (int index, int options) { return options > 1 ? float (index) / float (options - 1) : 0.0f; }
};
