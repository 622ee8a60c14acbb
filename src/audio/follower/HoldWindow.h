#pragma once

#include "core/Port.h"

#include <memory>

/** Holds each peak of a stream of levels for a while.

    An instance has dozens of these, and most are never used. So unlike a SlidingMaxTree it keeps
    little more than the levels themselves, and reads only what it has written: its memory needs no
    clearing, and the system doesn't have to provide it before a follower holds. */
struct HoldWindow
{
    static constexpr float longestSeconds = 0.5f;

    void prepare (double newSampleRate);
    void reset() { numKnown = writePosition = 0; }

    /** Calls tick (i, hold) for n samples. That calls hold (level) once, with a level that is not
        negative, and gets the highest of this level and those of the seconds before. */
    template <typename Tick>
    void process (float seconds, int n, Tick tick)
    {
        const auto length = int (sampleRate * std::min (seconds, longestSeconds));

        if (length == 0)
        {
            reset();
            for (int i = 0; i < n; ++i)
                tick (i, [] (float level) { return level; });
            return;
        }

        // In a piece that is no longer than the window, none of its own levels leave it
        for (int start = 0; start < n; start += length)
        {
            const auto count = std::min (length, n - start);
            float pastPeaks[maxSubBlockSize], newLevels[maxSubBlockSize];
            auto newPeak = 0.0f;
            findPastPeaks (pastPeaks, count, length);

            for (int i = 0; i < count; ++i)
                tick (start + i, [&] (float level) {
                    newLevels[i] = level;
                    newPeak = std::max (newPeak, level);
                    return std::max (newPeak, pastPeaks[i]);
                });

            write (newLevels, count);
        }
    }

private:
    static constexpr int groupSize = 64;

    void findPastPeaks (float* peaks, int count, int length) const;
    void write (const float* newLevels, int count);

    float sampleRate = 0;
    std::unique_ptr<float[]> levels; // a ring of whole groups
    float* groupPeaks = nullptr;     // behind the ring
    int size = 0, writePosition = 0, numKnown = 0;
};
