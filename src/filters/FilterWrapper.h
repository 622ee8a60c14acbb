#pragma once

#include "dsp/Crossfade.h"
#include "filters/CleanFilter.h"
#include "filters/CombFilter.h"
#include "filters/Phaser.h"
#include "filters/ResonantOnePole.h"
#include "filters/WarmFilter.h"

/** One filter of each kind. */
struct FilterModels
{
    void prepare (double sampleRate);
    void reset();
    void process (StereoPort& audio, FilterWrapperType type, const FilterControls& controls,
                  int count);

    ResonantOnePole onePole;
    CleanFilter clean;
    WarmFilter warm;
    Phaser phaser;
    CombFilter comb;
};

/** The filter of one band, which changes its type without a click. */
struct FilterWrapper
{
    void prepare (double sampleRate);
    void reset();

    /** Filters in place. */
    void process (StereoPort& audio, FilterWrapperType type, const FilterControls& controls,
                  int count);

    FilterModels models, oldModels;
    Crossfade<FilterWrapperType> fade;
};
