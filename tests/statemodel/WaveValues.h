/*
 * Copies the points of a wave into plain values that tests can compare, and lets GoogleTest print
 * them readably when they differ.
 */
#pragma once

#include "statemodel/WaveStateModel.h"

#include <ostream>

using WaveValues = std::vector<WavePoint>;

inline void PrintTo (const WavePoint& point, std::ostream* stream)
{
    *stream << "{ " << point.x << ", " << point.y << ", " << point.factor << " }";
}

inline WaveValues getValues (const WaveStateModel& wave)
{
    WaveValues values;

    for (const auto& point : wave.getPoints())
        values.push_back (*point);

    return values;
}

/** So many points of all kinds, evenly spread, that go up and down. */
inline WaveValues createZigzag (int numPoints, float height = 0.5f)
{
    WaveValues values;

    /* Four points get the heights -0.5, 0.5, -0.5, 0.5 and the factors 1, 2, 3, 1. The last x
       stays below maxX. */
    for (int i = 0; i < numPoints; ++i)
        values.push_back ({ i * WavePoint::maxX / numPoints, i % 2 ? height : -height, 1 + i % 3 });

    return values;
}
