#pragma once

#include "filters/CleanFilter.h"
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

    ResonantOnePole onePole;
    CleanFilter clean;
    WarmFilter warm;
    Phaser phaser;
    CombFilter comb;
};
