#pragma once

#include "filters/FilterLoop.h"

/** A state-variable filter. A loud band-pass signal damps itself, so that the resonance stays
    within bounds. */
struct Chamberlin12Db
{
    struct Outputs
    {
        StereoFloat highPass, bandPass, lowPass;
    };

    Outputs tick (StereoFloat x, StereoFloat g, float damping);

    StereoFloat bandPass = {}, integrator1 = {}, integrator2 = {};
};

/** One such filter of 12 dB per octave, or two in series. */
struct CleanFilter
{
    void prepare (double sampleRate) { lowestAngle = lowestFilterAngle (sampleRate); }
    void reset() { stages[0] = stages[1] = {}; }
    void process (StereoPort& audio, const FilterControls& controls, FilterResponse response,
                  int numStages, int count);

    StereoFloat toCoefficient (StereoFloat ratio) const
    {
        return filterCutoffToG (ratio, lowestAngle);
    }

    float lowestAngle = 0;
    Chamberlin12Db stages[2];
};
