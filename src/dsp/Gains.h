#pragma once

#include "core/Port.h"

/** 2 to the power of slope * x + offset, for each value x of the control. */
ControlPort toPowerOfTwo (const ControlPort& control, float slope, float offset, int count);

/** The gain of a control that runs from -range to range decibels, of which 6 make a factor of 2. */
inline ControlPort toBipolarGain (const ControlPort& control, float range, int count)
{
    return toPowerOfTwo (control, range / 3, -range / 6, count);
}

/** The ratio of frequencies of a control that runs from two octaves down to two octaves up. */
inline ControlPort toPitchRatio (const ControlPort& control, int count)
{
    return toPowerOfTwo (control, 4, -2, count);
}

void applyGain (StereoPort& audio, const ControlPort& gain, int count);
void applyGain (StereoPort& audio, float gain, int count);

/** For a gain that an envelope follower moves, which rises with its input without an end. */
void applyFollowedGain (StereoPort& audio, const ControlPort& gain, int count);

/** A width of 0 is mono, 0.5 leaves the stereo image as it is, and 1 or more doubles the sides. */
void applyStereoWidth (StereoPort& audio, const ControlPort& width, int count);
