/*
 * Keeps three pitch shifters side by side, so that one call prepares or resets them together at
 * the same sample rate.
 */
#pragma once

#include "dsp/pitch/PitchShifterCyclic.h"
#include "dsp/pitch/PitchShifterPsola.h"
#include "dsp/pitch/PitchShifterWsola.h"

/** One pitch shifter of each kind. */
struct PitchShifters : Deletable
{
    explicit PitchShifters (double sampleRate) { prepare (sampleRate); }

    void prepare (double sampleRate)
    {
        wsola.prepare (sampleRate);
        psola.prepare (sampleRate);
        cyclic.prepare (sampleRate);
    }

    void reset()
    {
        wsola.reset();
        psola.reset();
        cyclic.reset();
    }

    /* Being static, this can be asked before a shifter exists. The cyclic shifter doesn't enter
       the maximum. */
    static int getMaxLatency (double sampleRate)
    {
        return std::max (PitchShifterWsola::getMaxLatency (sampleRate),
                         PitchShifterPsola::getMaxLatency (sampleRate));
    }

    PitchShifterWsola wsola;
    PitchShifterPsola psola;
    PitchShifterCyclic cyclic;
};
