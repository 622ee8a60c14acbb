/*
 * Times an envelope follower and an audio trigger on decaying stereo noise, and measures how much
 * memory fifty loaded processors take. Bench owns a prepared processor and the noise; its compare
 * method plays the whole noise through a unit and through a bare peak follower in turns. The two
 * timed benchmarks first write their settings into the instance's state and then hand compare a
 * lambda that processes one block. The memory benchmark has no reference: it uses Bench for its
 * noise and for a state to save, which every new processor then loads.
 */
#include "audio/follower/EnvelopeFollowerProcessorTremlox.h"
#include "core/CompareTimes.h"
#include "product/AudioProcessor.h"

#include <fstream>
#include <random>

namespace
{
// 128 * 200 = 25,600 samples, or 0.53 seconds at 48 kHz.
constexpr auto blockSize = 128, numBlocks = 200;

/** An instance, and half a second of noise that dies away like a drum. */
struct Bench
{
    Bench()
    {
        processor.prepareToPlay (48000, blockSize);
        // With its default seed the generator gives the same noise in each run of the program, so
        // results can be compared.
        std::minstd_rand random;
        // The level runs on from block to block and falls once per sample for both channels: after
        // 25,600 samples it is 0.9998^25600, about 0.006.
        auto level = 1.0f;

        for (auto& block : input)
        {
            block.perSample = true;
            for (int i = 0; i < blockSize; ++i, level *= 0.9998f)
                for (auto& channel : block.samples)
                    channel[i] = std::uniform_real_distribution<float> (-level, level) (random);
        }
    }

    /** The reference is the simplest of followers: a peak that decays. */
    template <typename Unit>
    void compare (benchmark::State& state, Unit unit)
    {
        // for_each takes a fresh copy of the unit on each run. The lambdas passed here capture by
        // reference, so what they drive keeps its state from run to run.
        compareTimes (
            state, blockSize * numBlocks, [&] { std::for_each (input.begin(), input.end(), unit); },
            [&] {
                // The peak rises at once and falls by a thousandth per sample. It starts from zero
                // in each run.
                auto peak = 0.0f;
                for (const auto& block : input)
                    for (int i = 0; i < blockSize; ++i)
                        peak = std::max (stereoPeak (block, i), 0.999f * peak);
                // Without a use of the result the compiler could drop the whole reference loop.
                benchmark::DoNotOptimize (peak);
            });
    }

    // Declared first, so that JUCE is up before the processor is constructed and goes down after
    // it is destroyed.
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    AudioProcessor processor;
    Instance& instance = processor.instance;
    std::vector<StereoPort> input { numBlocks };
};
} // namespace

static void envelopeFollower (benchmark::State& state, ModrixId id, bool isActive, bool isAutomatic,
                              float hold)
{
    Bench bench;
    auto& audioState = bench.instance.audioState;
    auto& settings = audioState.getEnvelopeFollowerState ({ id, 0 }, Defs::Band::Mid);
    settings.active.setValue (isActive);
    settings.autoRelease.setValue (isAutomatic);
    settings.hold.setValue (hold);

    const BandSplitControls split (audioState.getModrix (id).split);
    EnvelopeFollowerProcessorTremlox follower (audioState, { id, 0 }, Defs::Band::Mid, split,
                                               bench.instance.sharedObjects,
                                               bench.instance.inputMonitoring);
    follower.prepare (48000);
    ControlPort value;

    bench.compare (state, [&] (const StereoPort& block) {
        // Set anew for each block, so that each call starts from the same constant whatever the
        // last one left in the port.
        value.setConstant (0.5f);
        follower.process ({ block, block, block }, value, blockSize);
    });
}
BENCHMARK_CAPTURE (envelopeFollower, off, ModrixId::Filter, false, false, 0)->UseManualTime();
BENCHMARK_CAPTURE (envelopeFollower, plain, ModrixId::Filter, true, false, 0)->UseManualTime();
BENCHMARK_CAPTURE (envelopeFollower, hold, ModrixId::Filter, true, false, 1)->UseManualTime();
BENCHMARK_CAPTURE (envelopeFollower, automatic, ModrixId::Filter, true, true, 0)->UseManualTime();
BENCHMARK_CAPTURE (envelopeFollower, compressor, ModrixId::Dynamics, true, true, 0)
    ->UseManualTime();

static void audioTrigger (benchmark::State& state)
{
    Bench bench;
    auto& chain = bench.instance.chain;
    auto& settings = bench.instance.audioState.audioTriggering;
    settings.active.setValue (true);
    settings.algorithm.setValue (AudioTriggerProcessorAlgorithm (state.range (0)));

    bench.compare (state, [&] (const StereoPort& block) {
        // The noise is copied in, so the chain can change its own port while the input stays the
        // same for the next run.
        chain.ports.input.copyFrom (block, blockSize);
        chain.trigger.listen (chain.events, 0, blockSize);
        chain.trigger.delayInputs (blockSize);
        // Emptied after each block, so that no events are carried into the next call of listen.
        chain.events.clear();
    });
}
BENCHMARK (audioTrigger)->ArgName ("algorithm")->DenseRange (0, 2)->UseManualTime();

/** Most of an instance's 48 followers are never used: they must not make it large. */
static void memoryOfFiftyInstances (benchmark::State& state)
{
    // The first two numbers in statm are the total and the resident size in pages. The factor
    // assumes pages of 4096 bytes: 25,000 pages give 102.4 MB. If the file can't be opened, the
    // result is 0.
    const auto getResidentMegabytes = [] {
        auto size = 0.0, resident = 0.0; // pages
        std::ifstream ("/proc/self/statm") >> size >> resident;
        return resident * 4096 / 1e6;
    };

    Bench first; // what all instances share is there
    auto& document = first.instance.messageState;

    for (auto id : { ModrixId::Volume, ModrixId::Filter })
        for (auto* isIn : { &document.getModrix (id).VISIBLE, &document.getModrix (id).on })
            isIn->setValue (true);

    juce::MemoryBlock project;
    PluginStateTransmitter::save (document, project);

    for (auto _ : state)
    {
        // Read before the vector exists, so that the processor objects themselves count as well as
        // what they allocate later.
        const auto before = getResidentMegabytes();
        std::vector<AudioProcessor> processors (50);

        for (auto& processor : processors)
        {
            processor.setStateInformation (project.getData(), int (project.getSize()));
            processor.prepareToPlay (48000, blockSize);

            // A copy of the block, because the buffer below only refers to its channels and
            // processBlock writes its output there. Each processor thus hears the original noise.
            for (auto block : first.input)
            {
                float* const channels[] = { block.channel (0), block.channel (1) };
                juce::AudioBuffer<float> buffer (channels, 2, blockSize);
                juce::MidiBuffer midi;
                processor.processBlock (buffer, midi);
            }
        }

        // Read while the processors are still alive. The divisor has to match the size of the
        // vector.
        state.counters["MB/instance"] = (getResidentMegabytes() - before) / 50;
    }
}
// One iteration only: memory freed by a first one may stay with the process, and a second would
// then find less growth.
BENCHMARK (memoryOfFiftyInstances)->Iterations (1)->Unit (benchmark::kMillisecond);
