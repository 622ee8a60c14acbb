#pragma once

#include <atomic>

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
