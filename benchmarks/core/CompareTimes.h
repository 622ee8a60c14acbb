#pragma once

#include <benchmark/benchmark.h>

#include <chrono>
#include <xmmintrin.h>

inline double getWallSeconds()
{
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    return std::chrono::duration<double> (now).count();
}

/** Reports a unit's nanoseconds per sample, and as "ratio" how many times as long it takes as the
    reference. The two take turns, so that whatever else the machine does slows both down. */
template <typename Unit, typename Reference>
void compareTimes (benchmark::State& state, int samplesPerRun, Unit&& unit, Reference&& reference,
                   double (*getSeconds)() = getWallSeconds)
{
    _mm_setcsr (_mm_getcsr() | 0x8040); // denormals are off, as while the plug-in processes

    const auto measure = [&] (auto& work) {
        const auto start = getSeconds();
        work();
        return getSeconds() - start;
    };

    double unitSeconds = 0, referenceSeconds = 0;
    for (auto _ : state)
    {
        referenceSeconds += measure (reference);
        const auto seconds = measure (unit);
        unitSeconds += seconds;
        state.SetIterationTime (seconds);
    }

    state.counters["ns/sample"] = 1e9 * unitSeconds / (double (state.iterations()) * samplesPerRun);
    state.counters["ratio"] = unitSeconds / referenceSeconds;
}
