#pragma once

#include "filters/FilterLoop.h"

/** A first-order filter with a resonance: beside the plain filter runs a loop of two, whose
    feedback loses gain as it grows louder. */
struct ResonantOnePole
{
    void prepare (double sampleRate) { lowestAngle = lowestFilterAngle (sampleRate); }
    void reset() { stage1 = stage2 = plain = StereoFloat {}; }

    /** Low-pass or high-pass. */
    void process (StereoPort& audio, const FilterControls& controls, FilterResponse response,
                  int count);

    StereoFloat toCoefficient (StereoFloat ratio) const
    {
        return filterCutoffToG (ratio, lowestAngle);
    }
    StereoFloat tick (StereoFloat x, StereoFloat g, float feedback);

    float lowestAngle = 0;
    StereoFloat stage1 = {}, stage2 = {}, plain = {};
};
