/*
 * Times the construction and destruction of a whole processor, with JUCE started beforehand so
 * that its start-up isn't counted.
 */
#include "core/product/AudioProcessor.h"

#include <benchmark/benchmark.h>

static void createInstance (benchmark::State& state)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;

    for (auto _ : state)
        benchmark::DoNotOptimize (std::make_unique<AudioProcessor>());
}
BENCHMARK (createInstance)->Unit (benchmark::kMillisecond);
