#pragma once

#include "filters/FilterLoop.h"

/** The clean state-variable filter. A loud band-pass signal damps itself, so that the resonance
    stays within bounds. */
struct Chamberlin12Db
{
    struct Outputs
    {
        StereoFloat highPass, bandPass, lowPass;
    };

    void prepare (double sampleRate) { lowestAngle = lowestFilterAngle (sampleRate); }
    void reset() { bandPass = integrator1 = integrator2 = StereoFloat {}; }
    void process (StereoPort& audio, const FilterControls& controls, FilterResponse response,
                  int count);

    StereoFloat toCoefficient (StereoFloat ratio) const
    {
        return filterCutoffToG (ratio, lowestAngle);
    }
    Outputs tick (StereoFloat x, StereoFloat g, float damping);

    float lowestAngle = 0;
    StereoFloat bandPass = {}, integrator1 = {}, integrator2 = {};
};
