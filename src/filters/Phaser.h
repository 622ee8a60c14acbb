#pragma once

#include "filters/FilterLoop.h"

enum class PhaserMode {
    Mixed, // with the dry signal
    Wet
};

/** A chain of equal first-order allpasses with a saturating negative feedback around it. */
struct Phaser
{
    static constexpr size_t maxStages = 16;

    void prepare (double sampleRate) { lowestAngle = lowestFilterAngle (sampleRate); }
    void reset();

    /** Runs 4, 8, 12 or 16 stages. */
    void process (StereoPort& audio, const FilterControls& controls, PhaserMode mode, int numStages,
                  int count);

    StereoFloat toCoefficient (StereoFloat ratio) const;

    template <size_t numStages>
    void processStages (StereoPort& audio, const FilterControls& controls, PhaserMode mode,
                        int count);
    template <size_t numStages>
    StereoFloat runChain (StereoFloat x, StereoFloat coefficient, float feedback);

    float lowestAngle = 0;
    StereoFloat stages[maxStages] = {}, lastOutput = {};
};
