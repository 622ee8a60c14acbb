#pragma once

#include "core/Port.h"
#include "dsp/SmallRandom.h"

#include <utility>

/** White noise with a normal distribution. It is made at 44.1 kHz and interpolated at higher
    rates, so that it sounds alike at all of them. */
struct GaussianNoise
{
    /** Level is the standard deviation. */
    explicit GaussianNoise (float noiseLevel) : level (noiseLevel) { seed (3574562); }

    void prepare (double sampleRate);

    /** Equal seeds give equal noise. */
    void seed (int newSeed);

    /** Fills both channels with the same noise, or each with its own. */
    void process (StereoPort& output, int n, bool isMono);

private:
    std::pair<float, float> nextPair();
    float next();

    float level;
    float step = 1; // values per sample
    SmallRandom random;
    float cached = 0; // the other half of the last pair
    bool hasCached = false;
    float position = 0; // between the middle values of the history
    float history[2][4] = {};
};
