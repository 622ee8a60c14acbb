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
