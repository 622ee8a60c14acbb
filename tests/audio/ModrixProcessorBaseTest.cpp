/*
 * Plays whole plugins and checks what the modules make of waves, notes, loads and settings. Tests
 * prepare a document that takes effect with load(), or change the live state of the running
 * plugin. The play functions do the work of the audio thread and timerCallback() that of the
 * message thread; the two are called in turn, except in the last test, where they run at the same
 * time. With a steady input the output can be read as the module's level.
 */
#include "product/PlayedPlugin.h"

#include <gtest/gtest.h>

#include <thread>

namespace
{
using Defs::Band;

/** A Volume module at full level, at which the first user wave, a quarter of that, is aimed. */
struct Modules : testing::Test, PlayedPlugin
{
    Modules()
    {
        add (ModrixId::Volume);
        setFlatWave (lfo.wave, 1);
        setFlatWave (document.userWaves[0].waveStateModel, 0.25f);
        document.userWaves[0].targetedWaveStatus.setValue ({ ModrixId::Volume, 0, Band::Mid });
        document.fireWavesViaMidi.setValue (true);
    }

    std::vector<float> playLevels (size_t length)
    {
        return playAligned (steady (length)).channels[0];
    }

    ModrixLfoState& lfo = document.volume.bands[Band::Mid].volume.lfo;
    ModrixLfoState& liveLfo = live.volume.bands[Band::Mid].volume.lfo;
};

// Reaches every section of every module and band, including modules that are not in the chain.
template <typename Call>
void forEachSection (PluginState& state, Call call)
{
    for (auto id : modrixOrder)
        for (int band = 0; band < numOptions<Band>; ++band)
            for (auto* section : state.getModrix (id).getBand (band)->sections)
                call (*section);
}

/** Every module with three bands, moving waves and followers. */
void addEverything (PlayedPlugin& plugin)
{
    for (auto id : modrixOrder)
    {
        plugin.add (id);
        plugin.document.getModrix (id).split.lowFrequencyParameter.setValue (0.3f);
        plugin.document.getModrix (id).split.highFrequencyParameter.setValue (0.7f);
    }

    forEachSection (plugin.document, [] (ModrixSectionState& section) {
        setRampWave (section.lfo.wave, 0.9f, 0.4f);
        section.lfo.triggerMode.setValue (LfoTriggerMode::Loop);
        // Not every section has a follower, so the pointer can be null.
        if (auto* follower = section.getEnvelopeFollower())
            follower->active.setValue (true);
    });
}

bool isFinite (const StereoSignal& signal)
{
    for (const auto& channel : signal.channels)
        if (! std::all_of (channel.begin(), channel.end(),
                           [] (float x) { return std::isfinite (x); }))
            return false;
    return true;
}
} // namespace

TEST_F (Modules, switchToAFiredWaveAtItsSample)
{
    document.userWaves[1].targetedWaveStatus.setValue ({ ModrixId::Filter, 1, Band::Mid });
    load();
    addNote (300, 62); // aimed at another module
    addNote (700, 61);
    const auto levels = playLevels (1000);

    EXPECT_EQ (levels[699], 1);
    // 72 samples are 1.5 ms at 48 kHz. The level goes down in a straight line from 1 to 0.25:
    // about 0.99 at i = 0, 0.25 at i = 71, and it stays there.
    for (size_t i = 0; i < 300; ++i) // in 1.5 ms
        ASSERT_NEAR (levels[700 + i], std::max (0.25, 1 - 0.75 * double (i + 1) / 72), 1e-5) << i;

    // The switch happens in the audio first; this call brings it into the live state, which is why
    // the checks come after it.
    processor->timerCallback();
    EXPECT_EQ (liveLfo.selectedWaveButton.value, (SelectedWaveId { 0, 0 }));
    EXPECT_TRUE (liveLfo.wave.hasSamePoints (live.userWaves[0].waveStateModel));
    // The indicator also lights for wave 1, whose module is another one, but not for wave 2, whose
    // note has not come.
    for (const auto i : { 0, 1, 2 })
        EXPECT_EQ (live.userWaves[i].triggerIndicator.value, i < 2);
}

TEST_F (Modules, switchToTheWaveThatTheHostAsksForEvenWhileTheyAreOff)
{
    document.volume.on.setValue (false);
    load();
    playLevels (100);
    automate ("Volume Mid Wave", 1 / 9.0f);
    // The module is off and lets the input through, so this 1 says nothing about the wave. The
    // choice has to be remembered until the module is on, when 0.25 shows that the first user wave
    // plays.
    EXPECT_EQ (playLevels (100).back(), 1);

    live.volume.on.setValue (true);
    EXPECT_EQ (playLevels (100).back(), 0.25f);
}

TEST_F (Modules, forgetAWaveThatWasAskedForBeforeALoad)
{
    document.volume.on.setValue (false);
    load();
    // Asked for while the module is off, so the request is still waiting when the second load
    // comes. The load has to drop it, or the level would be 0.25 and not the document's 1.
    automate ("Volume Mid Wave", 1 / 9.0f);
    playLevels (100);

    document.volume.on.setValue (true);
    load();
    EXPECT_EQ (playLevels (100).back(), 1);
}

TEST_F (Modules, playWhatIsDrawnHoweverTheyJoinedTheChain)
{
    // Starts at the beginning of the bar, so index 9600 is a tenth of the ramp's 96000 samples:
    // from 0.5 to 1 it reads 0.55.
    const auto expectRamp = [this] (float from, float to) {
        beats = 0;
        const auto levels = playLevels (9601); // a tenth of a bar
        EXPECT_NEAR (levels.front(), from, 1e-4);
        EXPECT_NEAR (levels.back(), from + (to - from) / 10, 1e-4);
    };

    // Without smoothing the first sample already has to be the start of the ramp.
    liveLfo.smoothing.setValue (0);
    setRampWave (liveLfo.wave, 0.5f, 1);
    live.volume.on.setValue (true);
    live.volume.VISIBLE.setValue (true);
    expectRamp (0.5f, 1);

    setRampWave (liveLfo.wave, 0.8f, 0);
    expectRamp (0.8f, 0);

    setRampWave (lfo.wave, 0.2f, 0.7f);
    load();
    expectRamp (0.2f, 0.7f);

    instance.transmitter.removeModrix (ModrixId::Volume);
    // A removed module leaves the steady input as it is, hence 1 throughout, and the audio state
    // lets go of its wave.
    expectRamp (1, 1);
    EXPECT_EQ (instance.audioState.volume.bands[Band::Mid].volume.lfo.waveData.object, nullptr);

    juce::MemoryBlock preset;
    PluginStateTransmitter::save (document, preset);
    // Only points to the preset's bytes, so the memory block has to stay until load() has read
    // them.
    LoadInput input {
        preset.getData(), preset.getSize(), {}, {}, QuickPreset { ModrixId::Volume, {}, {} }
    };
    instance.transmitter.applyResult (instance.transmitter.load (input));
    expectRamp (0.2f, 0.7f);
}

TEST_F (Modules, playTheirOldWaveUntilALoadIsThrough)
{
    load();
    setRampWave (liveLfo.wave, 0.8f, 0.7f);
    setRampWave (lfo.wave, 0.2f, 0.3f);
    // Called for changes that the load makes to the live state, it plays a block in the midst of
    // them. Such a block must still have the old wave, near 0.8, and nothing half loaded. The
    // blocks are so short that the ramps hardly move.
    const StateListener blockDuringLoad (live, [this] (StateUpdateContext, StateModel&) {
        EXPECT_NEAR (playLevels (100).back(), 0.8f, 0.01f);
    });

    load();
    EXPECT_NEAR (playLevels (100).back(), 0.2f, 0.01f);
}

TEST_F (Modules, allocateNothingForFiredWavesWhileTheMessageThreadIsBlocked)
{
    setRampWave (document.userWaves[1].waveStateModel);
    document.userWaves[1].targetedWaveStatus.setValue ({ ModrixId::Volume, 0, Band::Mid });
    live.metaData.editorOpen.setValue (true);
    load();

    // Nothing calls timerCallback() in this loop, so whatever the audio thread leaves for the
    // message thread piles up over 4001 blocks. The notes fire waves 0 and 1 in turn; the last
    // round, i = 4000, is even and leaves wave 0, hence 0.25 at the end.
    for (int i = 0; i < 4001; ++i)
    {
        addNote (0, 60);
        addNote (1, 61 + i % 2);
        play (steady (8));
    }

    EXPECT_EQ (heapCalls, 0u);
    EXPECT_EQ (playLevels (1000).back(), 0.25f);
}

TEST (ModuleValues, glideOnWhereNotesCutABlock)
{
    std::vector<float> levels[2];

    // Both runs change the same values after 100 samples and play the same input; only the second
    // has notes, one every 211 samples.
    for (const auto hasNotes : { false, true })
    {
        PlayedPlugin plugin; // without points its wave is at half the level
        plugin.add (ModrixId::Volume);
        plugin.load();
        plugin.play (steady (100));
        plugin.live.masterMix.setValue (0.2f);
        plugin.live.volume.bands[Band::Mid].gain.setValue (0.3f);
        for (int offset = 100; hasNotes && offset < 3000; offset += 211)
            plugin.addNote (offset);
        levels[hasNotes] = plugin.playAligned (steady (3000)).channels[0];
    }

    // Makes sure that the values are really moving, since two constant signals would also agree.
    EXPECT_GT (levels[0].back() - levels[0].front(), 0.1f);
    for (size_t i = 0; i < 3000; ++i)
        ASSERT_NEAR (levels[1][i], levels[0][i], 1e-6) << i;
}

TEST (ModuleTriggers, areHiddenInTheControlOrInTheSound)
{
    // Both modules take the left channel of this input up or down with their control
    auto input = steady (12000, 0.5f);
    input.channels[1].assign (12000, -0.5f);

    for (const auto id : { ModrixId::Width, ModrixId::Pan })
        for (const auto smooths : { false, true })
        {
            PlayedPlugin plugin;
            plugin.add (id);
            plugin.document.triggerSmoothing.setValue (smooths);
            // Keeps this effect of Pan out, so that the left channel follows the pan control
            // alone.
            plugin.document.pan.bands[Band::Mid].haasMix.setValue (0);
            forEachSection (plugin.document, [] (ModrixSectionState& section) {
                setRampWave (section.lfo.wave, 0.05f, 1);
                section.lfo.length.setValue (Defs::LfoLength (10));
                section.lfo.triggerMode.setValue (LfoTriggerMode::Loop);
            });
            plugin.load();
            plugin.addNote (11000);
            const auto left = plugin.playAligned (input).channels[0];

            // The note restarts the ramp at sample 11000. The distance is measured from just
            // before it to 100 samples later, when a smoothed change has to be through.
            const auto jump = std::abs (left[11100] - left[10999]);
            EXPECT_GT (jump, 0.2f);
            auto largestStep = 0.0f;
            for (size_t i = 11000; i < 11100; ++i)
                largestStep = std::max (largestStep, std::abs (left[i] - left[i - 1]));

            // Smoothed, no single step may be as much as a third of the jump; unsmoothed, one step
            // has to make up nearly all of it.
            if (smooths)
                EXPECT_LT (largestStep, jump / 3) << int (id);
            else
                EXPECT_GT (largestStep, jump * 0.9f) << int (id);
        }
}

TEST (ModuleLatencies, areWhatTheHostIsTold)
{
    constexpr ModrixId lateModules[] = { ModrixId::Pitch, ModrixId::Drive, ModrixId::Volume };

    // The bits of choice select the settings: 1, 2 and 4 add Pitch, Drive and Volume, 8 is the
    // constant base latency and 16 the trigger source. The remainder by 3 picks the rate. So 21 =
    // 16 + 4 + 1 is Pitch and Volume at 44100 with the second source.
    for (int choice = 0; choice < 32; ++choice)
    {
        PlayedPlugin plugin (choice % 3 == 0 ? 44100 : choice % 3 == 1 ? 96000 : 192000);
        // Only the dry signal is left, which has to come out unchanged and exactly as late as the
        // host is told.
        plugin.document.masterMix.setValue (0);
        plugin.document.useConstantBaseLatency.setValue ((choice & 8) != 0);

        for (int i = 0; i < 3; ++i)
            if ((choice >> i & 1) != 0)
                plugin.add (lateModules[i]);

        forEachSection (plugin.document, [&] (ModrixSectionState& section) {
            section.lfo.triggerMode.setValue (LfoTriggerMode::Loop);
            section.lfo.triggerSource.setValue (LfoTriggerSource (choice / 16));
        });
        plugin.load();
        plugin.processor->prepareToPlay (plugin.sampleRate, 512);

        const auto latency = size_t (plugin.processor->getLatencySamples());
        auto expected = steady (latency + 100, 0);
        expected.channels[0][latency] = expected.channels[1][latency] = 0.5f;
        EXPECT_TRUE (plugin.play (impulse (latency + 100, 0.5f)) == expected) << choice;
    }
}

TEST (ModuleRates, areThoseThatAudioCanHave)
{
    PlayedPlugin plugin;
    addEverything (plugin);
    plugin.load();

    // All rates go to the same plugin one after the other, so a NaN that an impossible rate left
    // in a filter or delay would show up in the later rounds too.
    for (const auto rate : { 0.0, 1.0, 999.0, -44100.0, HUGE_VAL, std::nan (""), 1000.0, 1e6 })
    {
        plugin.processor->prepareToPlay (rate, 512);
        EXPECT_TRUE (isFinite (plugin.play (noise (6000)))) << rate;
    }
}

TEST (ModuleDocuments, leaveTheOutputFiniteWhateverTheirNumbers)
{
    constexpr auto huge = std::numeric_limits<float>::max();
    constexpr float numbers[] = { huge, -huge, 1e9f, -3, 0, 1, 2, 1e-30f };
    // Has its default seed, so a failing round can be repeated with the same numbers.
    std::minstd_rand random;
    PlayedPlugin plugin;
    addEverything (plugin);

    std::vector<WavePoint> zigzag;
    // The first 250 points are one step apart, and all others share position 8192 while their
    // values jump between 1 and -1.
    for (int i = 0; i < WaveStateModel::maxPoints; ++i)
        zigzag.push_back ({ i < 250 ? i : 8192, i % 2 == 0 ? 1.0f : -1.0f, 3 });

    for (size_t round = 0; round < 16; ++round)
    {
        visitTree (plugin.document, [&] (StateModel& model, auto*, auto*) {
            // Rounds 0 to 7 give all numbers of the document the same value; from round 8 on each
            // gets its own.
            if (auto* number = dynamic_cast<FloatState*> (&model))
                number->setValue (numbers[round < 8 ? round : random() % 8]);
        });
        plugin.document.masterMix.setValue (huge);
        forEachSection (plugin.document, [&] (ModrixSectionState& section) {
            if (round == 13)
                section.lfo.wave.setPoints (zigzag);
            section.lfo.timingMode.setValue (LfoTimingMode (random() % 3));
            section.lfo.triggerMode.setValue (LfoTriggerMode (random() % 3));
        });
        plugin.load();
        plugin.addNote (10, 127);
        plugin.addNote (3000, 0);
        ASSERT_TRUE (isFinite (plugin.play (noise (6000)))) << round;
    }
}

TEST (ModuleChanges, allocateNothingOnTheAudioThread)
{
    PlayedPlugin plugin;
    addEverything (plugin);
    plugin.document.fireWavesViaMidi.setValue (true);
    plugin.document.userWaves[0].targetedWaveStatus.setValue ({ ModrixId::Filter, 1, Band::High });
    setSquareWave (plugin.document.userWaves[0].waveStateModel);
    auto& live = plugin.live;
    const auto input = noise (1500);

    // The order counts, as they all act on one plugin: the load comes before what needs a running
    // module, and the addition brings back the Filter that the removal took.
    const std::pair<const char*, std::function<void()>> changes[] = {
        { "load", [&] { plugin.load(); } },
        { "editor", [&] { live.metaData.editorOpen.setValue (true); } },
        { "note", [&] { plugin.addNote (77); } },
        { "fired wave", [&] { plugin.addNote (77, 61); } },
        { "automated wave", [&] { plugin.automate ("Volume Mid Wave", 1 / 9.0f); } },
        { "edit", [&] { setSquareWave (live.time.bands[Band::Low].time.lfo.wave); } },
        { "jump", [&] { plugin.beats = 77; } },
        { "removal", [&] { plugin.instance.transmitter.removeModrix (ModrixId::Filter); } },
        { "addition",
          [&] { live.filter.on.setValue (true), live.filter.VISIBLE.setValue (true); } },
        { "second load", [&] { plugin.load(); } }
    };

    for (const auto& [name, change] : changes)
    {
        change();
        plugin.play (input);
        plugin.processor->timerCallback();
        // Setting the count back to 0 lets each change answer for its own block only.
        EXPECT_EQ (std::exchange (plugin.heapCalls, 0), 0u) << name;
    }
}

TEST (ModuleThreads, playWhileTheUserEditsLoadsAndWatches)
{
    PlayedPlugin plugin;
    addEverything (plugin);
    plugin.document.fireWavesViaMidi.setValue (true);
    plugin.document.userWaves[0].targetedWaveStatus.setValue ({ ModrixId::Volume, 0, Band::Mid });
    setSquareWave (plugin.document.userWaves[0].waveStateModel);
    plugin.live.metaData.editorOpen.setValue (true);
    plugin.load();

    std::atomic<int> numBlocks { 0 };
    // The audio thread just leaves its verdict here, and the main thread checks it after the join.
    std::atomic<bool> isDone { false }, staysFinite { true };
    std::thread audio ([&] {
        for (const auto input = noise (128); ! isDone; ++numBlocks)
        {
            // Offsets move through the whole block, and the notes alternate between a trigger and
            // one that fires the first user wave.
            plugin.addNote (numBlocks % 128, 60 + numBlocks % 2);
            if (! isFinite (plugin.play (input)))
                staysFinite = false;
        }
    });

    auto& shared = plugin.instance.sharedObjects;

    // Goes three times through the 13 indexes. Modules are removed in rounds 3, 8, 13 and so on,
    // and the loads in rounds 9, 19 and 29 bring them back from the document.
    for (int round = 0; round < 39; ++round)
    {
        const auto id = modrixOrder[round % 13];
        plugin.live.selectedSection.setValue ({ id, 0 });
        setRampWave (plugin.live.getSectionState ({ id, 0 }, Band::Mid).lfo.wave,
                     float (round) / 39, 0);

        if (round % 5 == 3)
            plugin.instance.transmitter.removeModrix (id);
        if (round % 10 == 9)
            plugin.load();

        // Lets the audio thread finish three blocks before the next change, so that each round
        // really overlaps with playing.
        for (const auto until = numBlocks + 3; numBlocks < until; std::this_thread::yield())
        {
            plugin.processor->timerCallback();
            // These checks must not leave the function as an ASSERT would: destroying a thread
            // that has not been joined ends the program.
            EXPECT_LT (shared.lfoPhase, 1.001f);
            EXPECT_GE (shared.spectrum.magnitudes[round], 0);
            for (auto& layer : shared.oscilloscopeLayers)
                EXPECT_TRUE (std::isfinite (layer.channels[0][size_t (round)].max));
        }
    }

    // Has to come before join(), which would otherwise wait forever for the loop to end.
    isDone = true;
    audio.join();
    EXPECT_TRUE (staysFinite);
}
