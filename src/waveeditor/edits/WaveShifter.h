#pragma once

#include "statemodel/WaveStateModel.h"

#include <optional>

/** Moves a wave up and down as a whole. It remembers how far the points have been pushed beyond the
    top or the bottom, so that the way back restores the shape. Levels and distances run from 0 to 1
    over the height of a wave. */
struct WaveShifter
{
    /** With a number of steps the wave moves in these, so many up and down from the middle. */
    explicit WaveShifter (std::optional<int> steps = {});

    /** Starts anew from these points. */
    void read (const WaveStateModel&);

    /** Each returns whether the points have changed. A fine move isn't held to the steps. */
    bool moveBy (float distance, bool isFine);
    bool moveAverageTo (float level, bool isFine);

    /** The points as a wave holds them: cut off at the top and at the bottom. */
    std::vector<WavePoint> getPoints() const;
    bool isEmpty() const { return points.empty(); }

private:
    struct Average
    {
        float value, shareInRange;
    };

    float roundOffset (float offset, float (*rounding) (float)) const;
    float snapToHalf (float) const;
    Average getClippedAverage (float offset) const;
    float findOffsetFor (float average) const;
    bool shift (float offset);

    const float range, tolerance;
    std::vector<WavePoint> points; // y counts from 0 at the bottom to the range at the top
    float residual = 0;            // asked for, but too little for a step
    bool fine = false;
};
