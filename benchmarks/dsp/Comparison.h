#pragma once

#include <algorithm>
#include <benchmark/benchmark.h>
#include <chrono>
#include <vector>
#include <xmmintrin.h>

/** Runs a unit and its reference in turns, so that a busy machine slows down both, and reports the
    unit's nanoseconds and their ratio to the reference's, each for one of its steps a run. Register
    it with UseManualTime. */
template <typename Unit, typename Reference>
void compare (benchmark::State& state, int unitSteps, Unit unit, int referenceSteps,
              Reference reference)
{
    _mm_setcsr (_mm_getcsr() | 0x8040); // no denormals, as while the plug-in processes

    const auto seconds = [] (auto& work) {
        const auto start = std::chrono::steady_clock::now();
        work();
        return std::chrono::duration<double> (std::chrono::steady_clock::now() - start).count();
    };
    const auto median = [] (std::vector<double>& times) {
        const auto middle = times.begin() + std::ptrdiff_t (times.size() / 2);
        std::nth_element (times.begin(), middle, times.end());
        return *middle;
    };

    std::vector<double> unitTimes, referenceTimes;
    for (auto _ : state)
    {
        referenceTimes.push_back (seconds (reference) / referenceSteps);
        unitTimes.push_back (seconds (unit) / unitSteps);
        state.SetIterationTime (unitTimes.back() * unitSteps);
    }

    const auto unitTime = median (unitTimes);
    state.counters["ns"] = unitTime * 1e9;
    state.counters["ratio"] = unitTime / median (referenceTimes);
}
