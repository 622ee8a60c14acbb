#pragma once

#include "dsp/Crossfade.h"
#include "dsp/ValueSmoother.h"
#include "pluginstate/BandSplitState.h"

/** The crossover frequencies of a module, which glide to each new value. */
struct BandSplitControls
{
    explicit BandSplitControls (const BandSplitState& splitState) : state (splitState) {}

    void prepare (double sampleRate);
    void reset();

    /** Moves on by n samples. */
    void process (int n);

    const BandSplitState& state;
    ControlPort low, high;

private:
    ValueSmoother lowSmoother, highSmoother;
};

/** Splits signals where the controls say. It fades to another slope, and to or from a crossover
    that comes or goes. */
struct BandSplitter
{
    using Bands = std::array<StereoPort, numOptions<Defs::Band>>;

    explicit BandSplitter (const BandSplitControls& splitControls) : controls (splitControls) {}

    void prepare (double sampleRate);
    void reset();

    /** Follows the controls. It comes first in every block. */
    void update();

    /** A band that there isn't is silent. */
    void split (const StereoPort& audio, Bands& bands, int n);

    /** Takes out of each signal its own band, and sums these. */
    void merge (const Bands& signals, StereoPort& audio, int n);

    std::array<bool, numOptions<Defs::Band>> hasBand {}; // in this block

private:
    struct Setting
    {
        /** Without a crossover its slope changes nothing, and no fade would get on. */
        bool operator!= (const Setting& other) const
        {
            return hasLow != other.hasLow || hasHigh != other.hasHigh ||
                   (hasLow && lowSlope != other.lowSlope) ||
                   (hasHigh && highSlope != other.highSlope);
        }

        bool hasLow, hasHigh;
        CrossoverFilterSlope lowSlope, highSlope;
    };

    /** The filters of one setting. Each is named after its band. */
    struct Filters
    {
        explicit Filters (double sampleRate = 0);

        void split (const BandSplitControls&, const StereoPort& audio, Bands& bands, int n);
        void merge (const BandSplitControls&, const Bands& signals, StereoPort& audio, int n);

        Setting setting {};
        CrossoverFilter lowBelowLow { false }, lowBelowHigh { false }, lowAboveHigh { true },
            midAboveLow { true }, midBelowHigh { false }, highAboveLow { true },
            highAboveHigh { true };
    };

    const BandSplitControls& controls;
    double sampleRate = 0;
    Crossfade<Setting> fade;
    Filters filters, oldFilters;
};
