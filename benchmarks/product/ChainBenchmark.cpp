#include "product/PlayedChain.h"

static void chainWithoutModules (benchmark::State& state)
{
    std::make_unique<PlayedChain>()->measure (state);
}
BENCHMARK (chainWithoutModules)->UseManualTime();

/** What a module costs beside its own sound: these two do little more than multiply, and the second
    has followers that are off. */
static void chainWithOneWave (benchmark::State& state, ModrixId id, bool isSplit)
{
    const auto chain = std::make_unique<PlayedChain>();
    auto& split = chain->add (id).split;
    split.lowFrequencyParameter.setValue (isSplit ? 0.3f : 0);
    split.highFrequencyParameter.setValue (isSplit ? 0.7f : 1);
    chain->measure (state);
}
BENCHMARK_CAPTURE (chainWithOneWave, volume, ModrixId::Volume, false)->UseManualTime();
BENCHMARK_CAPTURE (chainWithOneWave, width, ModrixId::Width, false)->UseManualTime();
BENCHMARK_CAPTURE (chainWithOneWave, volumeInThreeBands, ModrixId::Volume, true)->UseManualTime();
