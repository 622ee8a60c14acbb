#pragma once

#include "core/Port.h"

/** Hands loop a function of the sample index that reads the port through map: a held control is
    mapped once for the block, a moving one at every sample. */
template <typename Map, typename Loop>
void withControl (const ControlPort& port, Map map, Loop loop)
{
    if (port.perSample)
        loop ([&] (int i) { return map (port.samples[0][i]); });
    else
        loop ([held = map (port.samples[0][0])] (int) { return held; });
}

/** The same for a control that is read as it is. */
template <typename Loop>
void withControl (const ControlPort& port, Loop loop)
{
    withControl (
        port, [] (float x) { return x; }, loop);
}

/** The control with all its values mapped; a held one stays so. */
template <typename Map>
ControlPort mapControl (const ControlPort& port, Map map, int count)
{
    ControlPort result;
    result.perSample = port.perSample;
    std::transform (port.channel (0), port.channel (0) + (port.perSample ? count : 1),
                    result.channel (0), map);
    return result;
}

/** For loops that do too little with a control to be worth a version for the held one. */
inline float valueAt (const ControlPort& port, int i)
{
    return port.samples[0][port.perSample ? i : 0];
}

inline bool isHeldAt (const ControlPort& port, float value)
{
    return ! port.perSample && port.samples[0][0] == value;
}

/** A modulation can drive a control out of its range, or to something that is no number. */
inline float limitControl (float x) { return x > 0 ? std::min (x, 1.0f) : 0; }
