/*
 * Measures the processor time of instances whose modules are as busy as they can be made here:
 * each module alone, all in one chain, that chain against its modules played separately, and the
 * slowest single block after an event. BusyChain makes its settings on the message side, and the
 * next playBlock hands them to the audio side. The steady cases leave the timing to measure or
 * compareTimes, whereas slowestBlocks reads the thread's clock itself. The last benchmark opens
 * many instances that are not busy.
 */
#include "dsp/convolution/SegmentedImpulseResponse.h"
#include "modrixstates/NoiseModrixNoiseDefinition.h"
#include "product/PlayedChain.h"

#include <ctime>

namespace
{
/** Modules with three bands, in which waves move and followers follow. */
struct BusyChain : PlayedChain
{
    explicit BusyChain (const std::vector<ModrixId>& ids)
    {
        for (const auto id : ids)
            addBusy (id);
    }

    void addBusy (ModrixId id)
    {
        auto& modrix = add (id);
        // With the low crossover above 0 and the high one below 1, the splitter has to produce
        // three bands.
        modrix.split.lowFrequencyParameter.setValue (0.3f);
        modrix.split.highFrequencyParameter.setValue (0.7f);

        for (int band = 0; band < numOptions<Defs::Band>; ++band)
            for (auto* section : modrix.getBand (band)->sections)
                if (auto* follower = section->getEnvelopeFollower())
                    follower->active.setValue (true);

        if (id == ModrixId::Time) // or it would read silence for the first bar
            for (auto& band : state.time.bands)
                band.delayTimeMax.setValue (Defs::TimeMaxOffset::Milliseconds20);

        giveSounds (id);
    }

    /** Two seconds of each. */
    void giveSounds (ModrixId id)
    {
        // The fixed seed gives the same sounds in each run, so that results can be compared.
        juce::Random random (1);
        std::vector<float> samples (96000);
        std::generate (samples.begin(), samples.end(),
                       [&] { return 0.01f * (random.nextFloat() - 0.5f); });

        if (id == ModrixId::Reverb)
            for (auto& band : state.reverb.bands)
                band.impulseResponse.setValue (
                    std::make_shared<SegmentedImpulseResponseStereo> (samples, samples));

        if (id == ModrixId::Noise)
        {
            const auto noise = std::make_shared<NoiseModrixNoiseDefinition>();
            noise->samples.channels.resize (2);

            for (auto& channel : noise->samples.channels)
                for (const auto x : samples)
                    channel.push_back (int16_t (1e6f * x));

            for (auto& band : state.noise.bands)
                band.noiseDefinition.setValue (noise);
        }
    }

    // The processor belongs to the base, which is complete before this reference is bound and
    // before the constructor adds modules.
    PluginState& state = processor.instance.messageState;
};

const std::vector<ModrixId> allModules (std::begin (modrixOrder), std::end (modrixOrder));

/** Leaves out the time in which others have the processor. */
template <typename Work>
double getThreadSeconds (Work&& work)
{
    timespec start, end;
    clock_gettime (CLOCK_THREAD_CPUTIME_ID, &start);
    work();
    clock_gettime (CLOCK_THREAD_CPUTIME_ID, &end);
    // The difference in nanoseconds may be negative, and the sum is still right: from 1.9 s to 2.1
    // s it is 1 - 0.8 = 0.2 s.
    return double (end.tv_sec - start.tv_sec) + 1e-9 * double (end.tv_nsec - start.tv_nsec);
}
} // namespace

static void busyModule (benchmark::State& state)
{
    const auto id = modrixOrder[state.range (0)];
    state.SetLabel (getModrixConfig (id).name);
    std::make_unique<BusyChain> (std::vector { id })->measure (state);
}
// DenseRange includes its upper end, hence the - 1 to stay within modrixOrder.
BENCHMARK (busyModule)->DenseRange (0, std::size (modrixOrder) - 1)->UseManualTime();

/** Should have a ratio of 170 at most. */
static void busyChain (benchmark::State& state)
{
    std::make_unique<BusyChain> (allModules)->measure (state);
}
BENCHMARK (busyChain)->MinTime (2)->UseManualTime();

/** The reference is each of its modules alone. Should have a ratio of 1.1 at most. */
static void busyChainAgainstItsModules (benchmark::State& state)
{
    const auto chain = std::make_unique<BusyChain> (allModules);
    std::vector<std::unique_ptr<BusyChain>> modules;

    for (const auto id : modrixOrder)
        modules.push_back (std::make_unique<BusyChain> (std::vector { id }));

    constexpr int numBlocks = 50; // enough for each to have the caches to itself
    const auto play = [] (BusyChain& played) {
        for (int i = 0; i < numBlocks; ++i)
            played.playBlock();
    };

    // The sample count is that of one chain, 50 * 128 = 6400. Each single module plays just as
    // many, so the reference also pays the fixed cost of an instance once per module.
    compareTimes (
        state, numBlocks * PlayedChain::blockSize, [&] { play (*chain); },
        [&] {
            for (auto& module : modules)
                play (*module);
        });
}
BENCHMARK (busyChainAgainstItsModules)->MinTime (2)->UseManualTime();

/** The slowest block after each of the things that can happen to a chain, as a ratio to the
    reference loop. None should be above 500. */
static void slowestBlocks (benchmark::State& state)
{
    std::unique_ptr<BusyChain> chain;
    juce::MemoryBlock project;

    // The functions hold a reference to the pointer and so act on the chain of the current pass.
    // They run in this order on the same chain, each on what the earlier ones have left.
    const std::pair<const char*, std::function<void()>> happenings[] = {
        { "start", [&] { chain->processor.reset(); } },
        { "jump", [&] { chain->seconds += 7.3; } },
        { "wave",
          [&] {
              for (auto& band : chain->state.time.bands)
                  band.time.lfo.selectedWaveButton.setValue ({ 1, 4 });
          } },
        { "added",
          [&] {
              // Each module is hidden for a block first, so that the audio side sees it go before
              // it comes back. These blocks are played inside happen() and are not timed.
              for (const auto id : { ModrixId::Time, ModrixId::Pitch, ModrixId::Reverb })
              {
                  chain->state.getModrix (id).VISIBLE.setValue (false);
                  chain->playBlock();
              }
              for (const auto id : { ModrixId::Time, ModrixId::Pitch, ModrixId::Reverb })
                  chain->addBusy (id);
          } },
        { "load",
          [&] {
              // The chain loads its own state. The sounds are set again afterwards, before the
              // first timed block.
              chain->processor.getStateInformation (project);
              chain->processor.setStateInformation (project.getData(), int (project.getSize()));
              chain->giveSounds (ModrixId::Noise);
              chain->giveSounds (ModrixId::Reverb);
          } },
    };

    const auto reference = std::make_unique<ReferenceLoop>();

    for (auto _ : state)
    {
        // Every pass starts from a new chain, and its first block, which takes over the settings,
        // is left out of the measurement.
        chain = std::make_unique<BusyChain> (allModules);
        chain->playBlock();

        for (const auto& [name, happen] : happenings)
        {
            // 400 blocks of 128 are 51,200 samples, a little over a second of sound, so effects
            // that come some blocks after the event are caught too.
            constexpr int numBlocks = 400;
            double slowest = 0, referenceSeconds = 0;
            happen();

            for (int i = 0; i < numBlocks; ++i)
            {
                slowest = std::max (slowest, getThreadSeconds ([&] { chain->playBlock(); }));
                // The reference runs between the blocks, so its mean comes from the same stretch
                // of time as the slowest block.
                referenceSeconds += getThreadSeconds (*reference);
            }

            // Scales the block to the length of a sub-block, for which the reference loop stands:
            // a block a quarter as long counts four times.
            const auto ratio =
                slowest / (referenceSeconds / numBlocks) * maxSubBlockSize / PlayedChain::blockSize;

            // What the machine does meanwhile only ever adds to it
            auto& counter = state.counters.emplace (name, ratio).first->second;
            // emplace leaves an existing counter alone, so from the second pass on this keeps the
            // lowest of the passes' slowest blocks.
            counter = std::min (counter.value, ratio);
        }
    }
}
BENCHMARK (slowestBlocks)->Iterations (3)->Unit (benchmark::kSecond);

/** Opens a project in which each has Volume and Filter. Should take under 3 s. */
static void openFiftyInstances (benchmark::State& state)
{
    juce::MemoryBlock project;
    const auto first = std::make_unique<PlayedChain>(); // what all instances share is there
    first->add (ModrixId::Volume);
    first->add (ModrixId::Filter);
    first->processor.getStateInformation (project);

    // The instances stay open together until the function ends, as they would in a project.
    std::vector<std::unique_ptr<PlayedChain>> instances (50);

    for (auto _ : state)
        for (auto& instance : instances)
        {
            instance = std::make_unique<PlayedChain>();
            instance->processor.setStateInformation (project.getData(), int (project.getSize()));
            instance->playBlock();
        }
}
// One iteration only, since a second would also time the destruction of the instances it replaces.
BENCHMARK (openFiftyInstances)->Iterations (1)->Unit (benchmark::kSecond);
