#pragma once

#include <algorithm>
#include <cmath>

/** What a pitch shifter can do: from two octaves down to two octaves up. A ratio that is this close
    to 1 becomes 1, and what is no number the lowest. */
inline float limitPitchRatio (float ratio, float tolerance)
{
    return std::abs (ratio - 1) <= tolerance ? 1 : std::min (4.0f, std::max (0.25f, ratio));
}
