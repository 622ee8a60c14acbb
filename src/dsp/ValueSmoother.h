#pragma once

#include "core/Port.h"

/** Lets a control glide to each new value, through three equal low-passes in a row. */
struct ValueSmoother
{
    void prepare (double sampleRate);

    /** The next block starts at its target. */
    void reset() { isFresh = true; }

    /** Smooths the control in place. False when it has arrived and stays constant. */
    bool process (ControlPort& control, int n);

    double decay[8] = {}; // what is left of a distance after one sample, after two...
    double stages[3] = {};
    bool isFresh = true;
};
