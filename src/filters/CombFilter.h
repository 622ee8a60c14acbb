#pragma once

#include "dsp/OnePole.h"
#include "filters/FilterLoop.h"

#include <vector>

/** A delay as long as one period of the cutoff, fed back and mixed with the input. */
struct CombFilter
{
    void prepare (double newSampleRate);
    void reset() { settle (StereoFloat {}); }

    /** Forgets the audio as if this level had stood still, so that the first echo begins without a
        step. */
    void settle (StereoFloat level);

    /** The feedback adds or subtracts. */
    void process (StereoPort& audio, const FilterControls& controls, bool positive, int count);

    float sampleRate = 0;
    std::vector<StereoFloat> line; // a power of two long
    int writePosition = 0;
    OnePole blocker; // keeps a constant out of the feedback
};
