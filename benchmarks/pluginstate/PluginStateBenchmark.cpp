/*
 * Times the life of a PluginState without an AudioProcessor around it: building, saving to a
 * document, loading from one, and taking a loaded state over into the audio side's tree. The four
 * benchmarks share one constant Preferences object, and what they need beside the measured step is
 * prepared before the loop.
 */
#include "pluginstate/PluginStateTransmitter.h"
#include "statemodel/AudioModificationDispatcher.h"

#include <benchmark/benchmark.h>

static const Preferences preferences { "TremloxBenchmarks" };

static void buildState (benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize (std::make_unique<PluginState> (preferences));
}
BENCHMARK (buildState)->Unit (benchmark::kMillisecond);

static void saveDocument (benchmark::State& state)
{
    PluginState plugin { preferences };

    for (auto _ : state)
    {
        // A new block for each pass, so that the memory it allocates counts towards the time.
        juce::MemoryBlock document;
        PluginStateTransmitter::save (plugin, document);
        benchmark::DoNotOptimize (document.getData());
    }
}
BENCHMARK (saveDocument)->Unit (benchmark::kMillisecond);

static void loadDocument (benchmark::State& state)
{
    PluginState plugin { preferences };
    const PluginStateTransmitter transmitter { preferences };
    juce::MemoryBlock document;
    PluginStateTransmitter::save (plugin, document);

    for (auto _ : state)
    {
        LoadInput input;
        // The input only points into document, which therefore has to outlive it.
        input.data = document.getData();
        input.size = document.getSize();
        benchmark::DoNotOptimize (transmitter.load (input).state);
    }
}
BENCHMARK (loadDocument)->Unit (benchmark::kMillisecond);

/** What the audio thread has to do at the start of a block when a preset was loaded. */
static void takeOverLoadedState (benchmark::State& state)
{
    PluginState audio { preferences };
    ActiveZoneDisposer& disposer = audio.metaData.disposer;
    TaskQueue queue;
    StateModelUpdateFactory updates { audio, queue, 100 };
    // Declared after the factory and the disposer that it is given, so it is destroyed before
    // them.
    const AudioModificationDispatcher side { updates, disposer };
    const auto loaded = std::make_shared<PluginState> (preferences);

    for (auto _ : state)
        updates.load (loaded);
}
BENCHMARK (takeOverLoadedState)->Unit (benchmark::kMillisecond);
