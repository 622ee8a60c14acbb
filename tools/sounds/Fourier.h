#pragma once

#include "Signal.h"

#include <functional>

constexpr int maxTransformSize = 1 << 19;

/** In place, for a power of two. There and back multiplies by the size. */
void transform (Frames&);
void transformBack (Frames&);

/** Filters in overlapping pieces of that size. A frequency begins with gainOf it, and fades by
    fallOf it, in decibels a second. */
void filterInPieces (Signal&, int size, const std::function<float (float hertz)>& gainOf,
                     const std::function<float (float hertz)>& fallOf);

/** Makes each channel from a spectrum, whose bins from 0 Hz to half the rate fill gets empty. */
void synthesise (Signal&, const std::function<void (Frames& bins, float hertzPerBin)>& fill);
