#pragma once

#include "core/Deletable.h"

#include <memory>
#include <vector>

struct WaveStateModel;

/** A wave as the oscillators read it. The message thread makes it; the audio thread renders into
    it whenever the points have changed. */
struct WaveTables : Deletable
{
    static constexpr int size = 8192; // positions in a cycle

    /** The curve from one position to the next, for f from 0 to 1: ((a f + b) f + c) f + d. */
    struct alignas (16) Segment
    {
        float a, b, c, d;
    };

    WaveTables();

    /** Allocates nothing. */
    void render (const WaveStateModel& wave);

    // What the LFO's section asks for
    bool hardCorners = false; // keep the jump list, and do not smooth the jumps
    bool floorPoints = false; // keep the floor list

    std::shared_ptr<const Deletable> source; // the data of the wave; kept by who renders

    bool hasTables = false;     // a flat wave has none: what stands in them is old
    std::vector<int> jumpList;  // the positions that follow a vertical step, ascending
    std::vector<int> floorList; // as WaveStateModel::collectFloorPoints gives them
    float values[size] = {};
    Segment segments[size] = {};
};
