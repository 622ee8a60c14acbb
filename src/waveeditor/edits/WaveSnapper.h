#pragma once

#include "audio/lfo/LfoRate.h"

#include <optional>
#include <vector>

/** An axis of the grid: so many wide cells, each of so many medium ones, each of so many narrow. */
struct GridDivisions
{
    int getNumMedium() const { return wide * medium; }
    int getNumNarrow() const { return wide * medium * narrow; }

    bool operator== (const GridDivisions& other) const
    {
        return wide == other.wide && medium == other.medium && narrow == other.narrow;
    }

    int wide, medium, narrow;
};

/** The time axis for an LFO of this note length; none if it doesn't follow the tempo. */
GridDivisions getTimeDivisions (std::optional<BeatFraction> length, bool triplets);

/** Finds the nearest line of a grid. It goes on beyond the wave, so distances snap too. */
struct WaveSnapper
{
    /** The positions of neighbouring points attract like lines, if they lie in the same cell. */
    int snapX (int x, const std::vector<int>& neighbours = {}) const;
    float snapY (float y) const;

    GridDivisions time { 4, 4, 4 };
    int numRows = 16;
};
