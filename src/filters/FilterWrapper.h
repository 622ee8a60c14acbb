#pragma once

#include "filters/CleanFilter.h"
#include "filters/CombFilter.h"
#include "filters/Phaser.h"
#include "filters/ResonantOnePole.h"
#include "filters/WarmFilter.h"

#include <optional>

/** All filters of one band. */
struct FilterWrapper
{
    void prepare (double sampleRate);
    void reset();

    /** Filters in place. */
    void process (StereoPort& audio, FilterWrapperType type, const FilterControls& controls,
                  int count);

    void runType (StereoPort& audio, FilterWrapperType type, const FilterControls& controls,
                  int count);

    ResonantOnePole onePole;
    CleanFilter clean;
    WarmFilter warm;
    Phaser phaser;
    CombFilter comb;

    // A new type begins at another level than the last one ended: this step would click, so it
    // fades out.
    std::optional<FilterWrapperType> lastType;
    StereoFloat lastOutput = {}, step = {};
    float stepDecay = 0;
};
