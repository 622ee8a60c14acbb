#pragma once

#include "core/Deletable.h"
#include "core/Port.h"

#include <cstdint>
#include <vector>

/** A stereo delay memory: one unit writes it a block at a time, and the reads of RingBufferReads.h
    look back from the write position. */
struct RingBuffer : Deletable
{
    /** The size is a power of two. */
    explicit RingBuffer (int numSamples);

    /** Appends count samples. A constant block counts as silence, whatever its value. */
    void write (const StereoPort& audio, int count);

    /** Replaces the block that was written last by the one delay samples earlier. */
    void readDelayed (StereoPort& audio, int count, int delay) const;

    /** Forgets everything, at the cost of a few samples. */
    void clearAroundWritePosition();

    // Interpolation kernels reach a little further back than the first sample written.
    static constexpr int numClearedSamples = 31;

    int size, mask;
    std::vector<float> channels[2];
    int writePos = 0;
    int fill = 0;             // samples written since the last clear, up to size
    uint32_t silentCount = 0; // samples written since the last block that wasn't constant
};
