#include "product/AudioProcessor.h"

#include <benchmark/benchmark.h>

static void createInstance (benchmark::State& state)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const AudioProcessor another; // what all instances share is there

    for (auto _ : state)
        benchmark::DoNotOptimize (std::make_unique<AudioProcessor>());
}
BENCHMARK (createInstance)->Unit (benchmark::kMillisecond);

/** A block of 512 samples without modules, of sound or of silence. */
static void playBlock (benchmark::State& state, float level)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    AudioProcessor processor;
    juce::AudioBuffer<float> buffer (2, 512);
    juce::MidiBuffer midi;
    processor.prepareToPlay (48000, 512);

    for (int i = 0; i < 200; ++i) // silence needs a second to suspend the modules
        processor.processBlock (buffer, midi);

    for (auto _ : state)
    {
        juce::FloatVectorOperations::fill (buffer.getWritePointer (0), level, 512);
        juce::FloatVectorOperations::fill (buffer.getWritePointer (1), level, 512);
        processor.processBlock (buffer, midi);
    }
}
BENCHMARK_CAPTURE (playBlock, sound, 0.5f)->Unit (benchmark::kMicrosecond);
BENCHMARK_CAPTURE (playBlock, silence, 0.0f)->Unit (benchmark::kMicrosecond);
