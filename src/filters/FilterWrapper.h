#pragma once

#include "filters/Chamberlin12Db.h"
#include "filters/CombFilter.h"
#include "filters/Phaser.h"
#include "filters/ResonantOnePole.h"
#include "filters/WarmFilter.h"

/** All filters of one band. Each keeps its state while another one runs. */
struct FilterWrapper
{
    void prepare (double sampleRate);
    void reset();

    /** Filters in place. */
    void process (StereoPort& audio, FilterWrapperType type, const FilterControls& controls,
                  int count);
    void processClean24 (StereoPort& audio, const FilterControls& controls, FilterResponse response,
                         int count);

    template <typename Function>
    void forEachModel (Function function)
    {
        const auto callAll = [&] (auto&... models) { (function (models), ...); };
        callAll (onePole, clean, cleanSecond, cleanSecondNotch, warm, warmSecond, phaser, comb);
    }

    ResonantOnePole onePole;
    Chamberlin12Db clean, cleanSecond, cleanSecondNotch;
    WarmFilter warm, warmSecond;
    Phaser phaser;
    CombFilter comb;
    ControlPort secondResonance; // of the clean 24 dB filters: only the first one resonates freely
};
