#pragma once

#include "core/Port.h"
#include "dsp/OnePole.h"

#include <array>

enum class CrossoverFilterSlope { Db6, Db12, Db24 };

/** One side of a crossover point. With any slope, the low and the high side added up leave each
    frequency as loud as it was. */
struct CrossoverFilter
{
    explicit CrossoverFilter (bool isHighPass) : highPass (isHighPass) {}

    void prepare (double newSampleRate) { sampleRate = newSampleRate; }
    void reset();

    /** Filters in place. A slope other than the last one starts from silence. */
    void process (StereoPort& audio, const ControlPort& frequency, CrossoverFilterSlope slope,
                  int count);

    using OnePoleStates = std::array<OnePole, 3>;
    /** The last two samples before, between and behind two second-order filters. */
    using BiquadStates = std::array<std::array<StereoDouble, 2>, 3>;

    bool highPass;
    double sampleRate = 0;
    CrossoverFilterSlope lastSlope = CrossoverFilterSlope::Db6;
    OnePoleStates onePoles = {};
    BiquadStates biquads = {};
};
