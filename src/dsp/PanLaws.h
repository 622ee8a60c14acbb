#pragma once

#include <algorithm>
#include <cmath>

struct PanGains
{
    float first, second;
};

// Each law shares a signal out between two channels: all to the first at x = 0, all to the second
// at x = 1, both unchanged at 0.5. What tells them apart is the boost of a hard-panned signal.

/** Falls from 1 to 0 and passes 1 / sqrt (2) in the middle. */
inline float panCurve (float x)
{
    constexpr auto bend = 1.3431457f; // 7 - 4 * sqrt (2)
    return 1 - x * x * (x + bend * (1 - x));
}

inline PanGains panGains3Db (float x)
{
    x = std::clamp (x, 0.0f, 1.0f);
    return { 1.41421356f * panCurve (x), 1.41421356f * panCurve (1 - x) };
}

inline PanGains panGains4p5Db (float x)
{
    const auto [first, second] = panGains3Db (x);
    return { first * std::sqrt (first), second * std::sqrt (second) };
}

inline PanGains panGains6Db (float x)
{
    const auto second = std::clamp (2 * x, 0.0f, 2.0f);
    return { 2 - second, second };
}

inline PanGains panGains0Db (float x)
{
    const auto [first, second] = panGains6Db (x);
    return { std::min (1.0f, first), std::min (1.0f, second) };
}
