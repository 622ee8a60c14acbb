/*
 * Tries the whole plug-in under random use. In the first test gestures on the editor, an audio
 * thread and a thread that saves and loads projects run against each other, and the output must
 * stay finite and free of heap calls. In the second a project is rendered, reopened in new
 * instances and rendered again, and the samples must agree. Both start from a chain of the modules
 * filled by a seeded generator, and Song plays the part of the host's audio callback.
 */
#include "core/AllocationCounter.h"
#include "editor/ChainFixture.h"
#include "editor/Monkey.h"
#include "modrixes/clients/PlayedModule.h"
#include "presetbrowser/BrowserFixture.h"
#include "resources/TestFiles.h"

#include <thread>

// By hand: TREMLOX_MINUTES=5 TREMLOX_SEED=7 tests --gtest_filter=LongRunThreads.*

namespace
{
// A variable that is not set gives 0, so without settings the seed is 0 and the run lasts only its
// minimum of steps.
double readSetting (const char* name)
{
    return juce::SystemStats::getEnvironmentVariable (name, {}).getDoubleValue();
}

/** The audio side of a host: a song with hits of noise, and a note on some of them. */
struct Song : juce::AudioPlayHead
{
    // The largest length announced to the plug-in, and the one the buffer is allocated for.
    static constexpr int maxBlockSize = 1024;

    Song (juce::AudioProcessor& played, int seed) : plugin (played), random (seed)
    {
        plugin.setPlayHead (this);
        // Makes room beforehand, so that events the plug-in writes need no heap within the counted
        // calls.
        midi.ensureSize (2048);
        prepare (48000);
    }

    // The plug-in outlives the song and must not keep a pointer to it.
    ~Song() override { plugin.setPlayHead (nullptr); }

    void prepare (double rate)
    {
        plugin.releaseResources();
        plugin.prepareToPlay (sampleRate = rate, maxBlockSize);
    }

    /** A block of any length, which is in the buffer afterwards. */
    void playBlock()
    {
        // One block in four has 0 to 7 samples, the others 0 to 1024. Empty blocks are intended.
        const auto length = random.nextInt (onceIn (4) ? 8 : maxBlockSize + 1);
        // One level for the whole block, from its first beat position: 1 on the beat and about
        // 0.05 half a beat later. Before beat 0 the remainder is negative, so the level there
        // rises towards the beat.
        const auto level = isSilent ? 0 : float (std::exp (-6 * std::abs (std::fmod (beats, 1))));
        // The last argument keeps the memory when the block is shorter. All four channels get
        // noise, the sidechain's two as well.
        buffer.setSize (4, length, false, false, true);

        for (int c = 0; c < buffer.getNumChannels(); ++c)
            for (int i = 0; i < length; ++i)
                buffer.setSample (c, i, level * (random.nextFloat() - 0.5f));

        midi.clear();
        // An empty block has no position for a note.
        if (length > 0 && onceIn (12))
            midi.addEvent (juce::MidiMessage::noteOn (1, random.nextInt (128), 1.0f), length / 3);

        heapCalls += countHeapCalls ([this] {
            const juce::ScopedLock asHostsDo (plugin.getCallbackLock());
            isBypassed ? plugin.processBlockBypassed (buffer, midi)
                       : plugin.processBlock (buffer, midi);
        });

        // Moved only after the block, so the plug-in is told where the block begins. At 120 BPM
        // and 48000 Hz, 1024 samples are about 0.043 beats.
        beats += isPlaying ? length * tempo / 60 / sampleRate : 0;
    }

    /** What may happen between two blocks. */
    void surprise()
    {
        const auto& parameters = plugin.getParameters();
        const double rates[] = { 22050, 44100, 48000, 96000, 192000 };

        for (int i = 0; i < 3; ++i)
        {
            // One value in four is exactly 0 or 1, as the ends of a range are rarely hit by
            // chance.
            const auto value = onceIn (4) ? float (random.nextInt (2)) : random.nextFloat();
            parameters[random.nextInt (parameters.size())]->setValue (value);
        }

        // A switch flips when the draw succeeds, with odds that depend on its state. Playback
        // stops after about 200 blocks and resumes after about 20; bypass lasts about 10 blocks in
        // some 300.
        isPlaying ^= onceIn (isPlaying ? 200 : 20);
        isSilent ^= onceIn (isSilent ? 100 : 400);
        isBypassed ^= onceIn (isBypassed ? 10 : 300);

        // From -8 to 992, so a song can also start before its beginning.
        if (onceIn (100))
            beats = random.nextDouble() * 1000 - 8;
        if (onceIn (100))
            tempo = 20 + random.nextDouble() * 400;
        if (onceIn (700))
            prepare (rates[random.nextInt (int (std::size (rates)))]);
    }

    bool onceIn (int times) { return random.nextInt (times) == 0; }

    juce::Optional<PositionInfo> getPosition() const override
    {
        PositionInfo position;
        position.setIsPlaying (isPlaying);
        position.setBpm (tempo);
        position.setPpqPosition (beats);
        // Derived from the beats, so a change of tempo makes the time jump while the beats go on
        // evenly.
        position.setTimeInSeconds (beats * 60 / tempo);
        return position;
    }

    juce::AudioProcessor& plugin;
    juce::Random random;
    juce::AudioBuffer<float> buffer { 4, maxBlockSize };
    juce::MidiBuffer midi;
    double sampleRate = 0, tempo = 120, beats = 0;
    bool isPlaying = true, isSilent = false, isBypassed = false;
    // Summed over the blocks and read when the audio thread has ended.
    size_t heapCalls = 0;
};

juce::MemoryBlock saveProject (juce::AudioProcessor& plugin)
{
    juce::MemoryBlock project;
    plugin.getStateInformation (project);
    return project;
}

void loadProject (juce::AudioProcessor& plugin, const juce::MemoryBlock& project)
{
    plugin.setStateInformation (project.getData(), int (project.getSize()));
}

// The fixed seed gives the same noise, block lengths and notes in each call, so two renders can be
// compared sample by sample. For that reason there are no surprises here.
StereoSignal render (juce::AudioProcessor& plugin)
{
    plugin.enableAllBuses();
    plugin.setNonRealtime (true);
    Song song (plugin, 1);
    StereoSignal sound;

    // 1.5 beats are 0.75 seconds at 120 BPM, or 36000 samples, and the last block is kept whole.
    while (song.beats < 1.5)
    {
        song.playBlock();

        for (const auto c : { 0, 1 })
            std::copy_n (song.buffer.getReadPointer (c), song.buffer.getNumSamples(),
                         std::back_inserter (sound.channels[c]));
    }

    plugin.setNonRealtime (false);
    return sound;
}

/** The editor on a chain of all modules, each in three bands, with all kinds of triggers. */
struct FullChain : BrowserHome, ChainFixture
{
    // The buses are enabled before anything plays, since Song always hands over four channels.
    void SetUp() override
    {
        plugin->enableAllBuses();
        openEditor();

        for (const auto id : modrixOrder)
        {
            add ({ id });
            fill (state.getModrix (id), id);
        }

        tick();
    }

    // Draws from the generator in a fixed order, so the same seed gives the same chain.
    void fill (ModrixStateBase& modrix, ModrixId id)
    {
        modrix.split.lowFrequencyParameter.setValue (0.4f);
        modrix.split.highFrequencyParameter.setValue (0.7f);

        for (const auto& section : getModrixConfig (id).sections)
            for (const auto band : { Defs::Band::Low, Defs::Band::Mid, Defs::Band::High })
            {
                const SectionId sectionId { id, section.localSectionIndex };
                auto& lfo = state.getSectionState (sectionId, band).lfo;
                // Falls, or rises a little, from somewhere between 0.5 and 1 to 0.6, so the
                // modules have something to do without going silent.
                setRampWave (lfo.wave, 0.5f + random.nextFloat() / 2, 0.6f);
                lfo.selectedWaveButton.setValue ({});
                lfo.triggerSource.setValue (choose<LfoTriggerSource>());
                lfo.triggerMode.setValue (choose<LfoTriggerMode>());
                state.getEnvelopeFollowerState (sectionId, band)
                    .active.setValue (random.nextBool());
            }
    }

    template <typename Option>
    Option choose()
    {
        // Needs options that are numbered from 0 without gaps.
        return Option (random.nextInt (numOptions<Option>));
    }

    // Stands before the generator and the monkey, which are both initialised from it.
    const int seed = int (readSetting ("TREMLOX_SEED"));
    juce::Random random { seed };
    const TestFolder files;
    Monkey monkey { *this, files.path, seed };
};

using LongRunThreads = FullChain;
using ReopenedProjects = FullChain;
} // namespace

TEST_F (LongRunThreads, nothingCrashesHangsOrStopsBeingANumber)
{
    constexpr auto minSteps = 150, stepsPerLoad = 25;
    const auto end = juce::Time::getCurrentTime() +
                     juce::RelativeTime::minutes (readSetting ("TREMLOX_MINUTES"));

    Song song (*plugin, seed);
    // The first project is the untouched chain. It stays at the front, so the host can always
    // return to it.
    std::vector<juce::MemoryBlock> projects { saveProject (*plugin) };
    std::atomic<bool> ends { false };
    std::atomic<int> numSteps { 0 }, numLoads { 0 }, numHeard { 0 }, numBroken { 0 };

    // The song belongs to this thread until it is joined; the others see only the atomic counters.
    std::thread audio ([&] {
        for (; ! ends; juce::Thread::sleep (1))
        {
            song.surprise();
            song.playBlock();

            const auto isFinite = [] (float x) { return std::isfinite (x); };
            const auto length = song.buffer.getNumSamples();
            // Counts blocks with sound on the left, as silence would prove nothing about the
            // numbers.
            numHeard += song.buffer.getMagnitude (0, 0, length) > 0;

            for (const auto c : { 0, 1 })
                if (const auto* samples = song.buffer.getReadPointer (c))
                    numBroken += ! std::all_of (samples, samples + length, isFinite);
        }
    });

    std::thread host ([&] {
        for (juce::Random choice (seed); ! ends; juce::Thread::sleep (5))
        {
            // The first load waits for 25 gestures, the next for 50, so the loads keep pace with
            // the monkey however slow it is. The sleep is done after continue too.
            if (numSteps < (numLoads + 1) * stepsPerLoad)
                continue;

            // Drops the oldest but one of the projects, then puts the new one right behind the
            // first. There are never more than nine.
            projects.resize (std::min (projects.size(), size_t (8)));
            projects.insert (projects.begin() + 1, saveProject (*plugin));
            loadProject (*plugin, projects[size_t (choice.nextInt (int (projects.size())))]);
            ++numLoads;
        }
    });

    // Goes on until both the minimum of 150 steps and the time are reached, or something fails.
    for (; (numSteps < minSteps || juce::Time::getCurrentTime() < end) && ! HasFailure();
         ++numSteps)
    {
        monkey.act();
        EXPECT_EQ (numBroken, 0) << "after step " << numSteps;

        // The processor shows what it catches
        const auto message = ::readDialog (ui());
        // Fragments of the texts that C++ exceptions carry. An error caught and shown in a dialog
        // would otherwise go unnoticed.
        for (const auto* sign : { "exception", "std::", "::at", "_M_", "bad_" })
            EXPECT_FALSE (message.contains (sign)) << message;
    }

    monkey.rest();
    // The threads go on meanwhile, so a quick run still has at least one load and one audible
    // block to its credit.
    EXPECT_TRUE (runMessagesUntil ([&] { return numLoads > 0 && numHeard > 0; }));
    // Both threads must be joined before the heap calls are read, which are not atomic.
    ends = true;
    audio.join();
    host.join();

    EXPECT_EQ (numBroken, 0);
    EXPECT_EQ (song.heapCalls, 0u);
    std::cout << numSteps << " gestures, " << numLoads << " loads, " << numHeard << " blocks\n";
}

TEST_F (ReopenedProjects, giveTheSameSamplesEveryTime)
{
    // The cases build on each other: the last one bypasses the chain that the 60 gestures have
    // left.
    for (const auto& [numGestures, isBypassed] :
         { std::pair { 0, false }, { 60, false }, { 0, true } })
    {
        SCOPED_TRACE (testing::Message() << numGestures << " gestures, bypass " << isBypassed);

        for (int i = 0; i < numGestures; ++i)
            monkey.act();
        monkey.rest();
        state.bypassed.setValue (isBypassed);

        // Noise is random. The reverb's blocks begin at other times in each instance, which shows
        // in the last bit: no module may magnify that.
        const auto last = state.moduleSlots.getNumChildren() - 1;
        // Trades places: with slots A, Reverb, B the second becomes B, and the last then becomes
        // Reverb. If it was last already, nothing changes.
        for (auto& slot : state.moduleSlots)
            if (slot.value == ModrixId::Reverb)
                slot.setValue (state.moduleSlots[last].value);
        state.moduleSlots[last].setValue (ModrixId::Reverb);
        state.noise.on.setValue (false);

        auto project = saveProject (*plugin);
        const auto original = render (*plugin);
        // The tolerance grows with peaks above 1: a peak of 4 allows 4e-6.
        const auto lastBits = 1e-6 * std::max (1.0, getPeak (original));
        // Two silent renders would agree as well. After random gestures silence is allowed, as
        // they may have turned the sound off.
        EXPECT_TRUE (numGestures > 0 || getRms (original) > 0.01) << getRms (original);

        // The second instance opens what the first has saved, so a loss in saving again shows too.
        for (int generation = 0; generation < 2; ++generation)
        {
            const std::unique_ptr<juce::AudioProcessor> reopened (createPluginFilter());
            loadProject (*reopened, project);
            EXPECT_LE (getPeak (render (*reopened) - original), lastBits) << "the first time";
            // The same instance once more: whatever the first render left behind must be gone.
            EXPECT_LE (getPeak (render (*reopened) - original), lastBits) << "the second time";
            project = saveProject (*reopened);
        }
    }
}
