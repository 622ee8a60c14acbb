#pragma once

#include "core/Port.h"

#include <atomic>
#include <utility>

/** The highest value since the last reading: the audio thread offers, the editor takes. */
struct PeakMeter
{
    void offer (float value) { offerIf (value > peak.load (std::memory_order_relaxed), value); }

    /** For a meter that shows the lowest value instead. */
    void offerLow (float value) { offerIf (value < peak.load (std::memory_order_relaxed), value); }

    float take()
    {
        // An offer that comes in between keeps its count, so that the next one can't replace it
        auto count = updates.load (std::memory_order_acquire);
        const auto value = peak.load (std::memory_order_relaxed);
        updates.compare_exchange_strong (count, 0, std::memory_order_relaxed);
        return value;
    }

    void reset (float value = 0)
    {
        peak.store (value, std::memory_order_relaxed);
        updates.store (1, std::memory_order_release);
    }

    void offerIf (bool isBeyondPeak, float value)
    {
        if (isBeyondPeak || updates.load (std::memory_order_relaxed) == 0)
        {
            peak.store (value, std::memory_order_relaxed);
            updates.fetch_add (1, std::memory_order_release);
        }
    }

    std::atomic<float> peak { 0 };
    std::atomic<int> updates { 1 };
};

/** The lowest and the highest value of a port since the last reading. */
struct RangeMeter
{
    template <size_t numChannels>
    void offer (const Port<maxSubBlockSize, numChannels>& port, int n)
    {
        auto lowest = port.samples[0][0], highest = lowest;

        for (const auto& channel : port.samples)
            for (int i = 0; i < (port.perSample ? n : 1); ++i)
            {
                lowest = std::min (lowest, channel[i]);
                highest = std::max (highest, channel[i]);
            }

        negatedLow.offer (-lowest);
        high.offer (highest);
    }

    std::pair<float, float> take() { return { -negatedLow.take(), high.take() }; }

    void reset()
    {
        negatedLow.reset();
        high.reset();
    }

    PeakMeter negatedLow, high;
};
