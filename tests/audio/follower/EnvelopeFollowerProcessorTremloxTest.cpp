/*
 * Tests the envelope follower on its own, as a processor that changes a control port, and inside
 * whole plugins that play a signal. The plugin tests write their settings into `document`, call
 * `load()`, play a sound and mostly measure the end of the output, where the level has settled.
 * What they expect comes from a flat wave of the same value, from the known peak of a sine or from
 * another run, so the checks don't depend on how the follower works inside.
 */
#include "audio/follower/EnvelopeFollowerProcessorTremlox.h"

#include "product/PlayedPlugin.h"

#include <gtest/gtest.h>

namespace
{
using Mode = EnvelopeFollowerTremloxMode;
using Depth = EnvelopeFollowerTremloxDepth;
constexpr auto mid = Defs::Band::Mid;

// Both channels carry the same wave at 48 kHz, so its peak is `level`. The default length is a
// quarter of a second, which holds 25 cycles at 100 Hz, the lowest frequency used here.
StereoSignal sine (float frequency, float level, size_t length = 12000)
{
    auto signal = steady (length);
    for (auto& channel : signal.channels)
        for (size_t i = 0; i < length; ++i)
            channel[i] = level * float (std::sin (6.283185307 * frequency * double (i) / 48000));
    return signal;
}

// Looks at the last 50 ms of the left channel only. These 2400 samples hold five cycles at 100 Hz,
// so a crest is among them. A shorter signal would put the start of the search before its first
// sample.
float getPeakAtEnd (const StereoSignal& signal)
{
    return *std::max_element (signal.channels[0].end() - 2400, signal.channels[0].end());
}

/** Its envelope is the peak of a steady sound. */
void switchOn (EnvelopeFollowerTremloxState& follower)
{
    // Without attack the envelope reaches a crest at once, and hold and release carry it on to the
    // next one. A test that needs another release has to set it after this call.
    follower.active.setValue (true);
    follower.attack.setValue (0);
    follower.hold.setValue (0.3f);
    follower.release.setValue (1);
    follower.autoRelease.setValue (false);
}

// Turns the output into what the follower of this band hears, in place of the sound that the
// modules make.
void monitor (PluginState& state, ModrixId id, Defs::Band band)
{
    state.inputMonitoring.mode.setValue (InputMonitoringMode::Detector);
    state.inputMonitoring.source.setValue (Defs::InputMonitoringSource::EnvelopeFollower);
    state.inputMonitoring.instanceId.setValue (
        InputMonitoringStateModel::makeInstanceId (id, band, 0));
}
} // namespace

TEST (EnvelopeFollowers, moveTheirControlsAndMetersByTheLawOfEachMode)
{
    struct Case
    {
        ModrixId id;
        // An offset counts as twice its distance from 0.5. Multiplying scales a Filter wave from
        // 0, so 0.6 * 0.5 - 0.5 = -0.2, but a Pitch wave from its middle, so 0.5 + 0.1 * 0.5 + 0.2
        // = 0.75.
        Mode mode;
        Depth depth;
        float amount, offset, threshold;
        float value, meter; // from a wave at 0.6 and a level of 0.125
    };

    // In the first row 0.6 rises by 0.25 to 0.85. The third row has four times that meter reading,
    // so 0.6 + 1 is held at 1. A threshold equal to the level still lets it through, while 0.126
    // leaves the wave at 0.6 and the meter at 0. The last row shows that the offset moves the
    // value but not the meter.
    const Case cases[] = {
        { ModrixId::Filter, Mode::Add, Depth::Low, 1, 0.5f, 0, 0.85f, 0.5f },
        { ModrixId::Filter, Mode::Add, Depth::Medium, 0.25f, 0.55f, 0, 0.45f, -0.5f },
        { ModrixId::Filter, Mode::Add, Depth::High, 1, 0.5f, 0, 1, 2 },
        { ModrixId::Filter, Mode::Add, Depth::Low, 1, 0.5f, 0.125f, 0.85f, 0.5f },
        { ModrixId::Filter, Mode::Add, Depth::Low, 1, 0.5f, 0.126f, 0.6f, 0 },
        { ModrixId::Filter, Mode::Multiply, Depth::High, 0.5f, 0.25f, 0, -0.2f, 0.5f },
        { ModrixId::Pitch, Mode::Multiply, Depth::High, 0.5f, 0.6f, 0, 0.75f, 0.5f },
        { ModrixId::Noise, Mode::Add, Depth::Medium, 0.5f, 0.5f, 0, 0.45f, -0.5f },
        { ModrixId::Noise, Mode::Add, Depth::High, 1, 0.6f, 0, 0.8f, 0 },
    };

    PlayedPlugin plugin;
    auto& state = plugin.document;
    state.metaData.editorOpen.setValue (true);
    StereoPort input, silence;
    // Negative, so that a reading of 0.125 shows that the meter takes the magnitude.
    input.setConstant (-0.125f);

    for (const auto& c : cases)
    {
        SCOPED_TRACE (&c - cases);
        // The document is shared by the rounds and some modules come up repeatedly, so a case sets
        // whatever it relies on, including `active`, which the end of a round switches off.
        auto& settings = state.getEnvelopeFollowerState ({ c.id, 0 }, mid);
        switchOn (settings);
        settings.mode.setValue (c.mode);
        settings.depth.setValue (c.depth);
        settings.amount.setValue (c.amount);
        settings.offset.setValue (c.offset);
        settings.threshold.setValue (c.threshold);
        settings.filterSetupIsFree.setValue (false);

        auto& shared = plugin.instance.sharedObjects;
        auto& meters = *shared.getBandObject (*getModrixConfig (c.id).sections.begin(), mid);
        const BandSplitControls split (state.getModrix (c.id).split);
        EnvelopeFollowerProcessorTremlox follower (state, { c.id, 0 }, mid, split, shared,
                                                   plugin.instance.inputMonitoring);
        follower.prepare (48000);
        ControlPort value;
        value.setConstant (0.6f);
        // Sound is in the third port only, so the level can come from nowhere else. The wave in
        // `value` is replaced in place.
        follower.process ({ silence, silence, input }, value, 100);

        EXPECT_NEAR (value.samples[0][99], c.value, 1e-4);
        EXPECT_NEAR (meters.modulation.take(), c.meter, 1e-4);
        EXPECT_EQ (meters.inputRight.take(), 0.125f); // from before the gate
        // A closed gate, as in the row with 0.126, lets even an active follower rest.
        EXPECT_EQ (follower.isIdle(), c.threshold > 0.125f);

        settings.active.setValue (false);
        value.setConstant (0.6f);
        StereoPort shown;
        // Switched off, the follower still has to hand its input, sign included, to the port for
        // monitoring, while the wave stays one constant for the block.
        follower.process ({ silence, silence, input }, value, 100, &shown);

        EXPECT_FALSE (value.perSample);
        EXPECT_EQ (shown.samples[1][99], -0.125f);
        EXPECT_EQ (meters.inputRight.take(), -120);
        EXPECT_TRUE (follower.isIdle());
    }
}

TEST (EnvelopeFollowers, doToAModuleWhatAWaveOfTheSameValueDoes)
{
    const auto input = sine (1000, 0.25f), sidechain = sine (3000, 0.125f);

    // Input, sidechain and module are the same in each run, so equal peaks mean that equal values
    // reached the panning.
    const auto play = [&] (float wave, auto setUp) {
        PlayedPlugin plugin;
        auto& section = plugin.document.pan.bands[mid].pan;
        plugin.add (ModrixId::Pan);
        setFlatWave (section.lfo.wave, wave);
        setUp (section.envelopeFollower);
        plugin.load();
        const auto output = plugin.play (input, &sidechain);
        EXPECT_EQ (plugin.heapCalls, 0u);
        return getPeakAtEnd (output);
    };

    // Added to 0.7, the input's peak of 0.25 gives 0.95 and the sidechain's 0.125 gives 0.825.
    // Multiplied, the input gives 0.7 * 0.75 * 0.5 = 0.2625, and the sidechain, at half the level,
    // gives half of that.
    const std::tuple<Mode, bool, float> cases[] = { { Mode::Add, false, 0.95f },
                                                    { Mode::Add, true, 0.825f },
                                                    { Mode::Multiply, false, 0.2625f },
                                                    { Mode::Multiply, true, 0.13125f } };

    for (const auto& c : cases)
    {
        const auto followed = play (0.7f, [&] (auto& follower) {
            switchOn (follower);
            follower.mode.setValue (std::get<Mode> (c));
            follower.useSidechain.setValue (std::get<bool> (c));
            follower.amount.setValue (0.75f);
        });

        // The second run leaves the follower's settings alone and puts the expected value straight
        // into the wave.
        EXPECT_NEAR (followed, play (std::get<float> (c), [] (auto&) {}), 1e-3) << &c - cases;
    }
}

TEST (EnvelopeFollowers, areHeardAsTheirFiltersLeaveTheSignalAndInTimeWithTheOutput)
{
    struct Case
    {
        bool useSidechain, isFree;
        float hpCutoff, lpCutoff;
        Defs::Band band;
        // A free filter halves the level at its cutoff, from 0.8 to 0.4. The rows that aren't free
        // follow the split instead: Low keeps most of the 659 Hz and Mid gets what is left. The
        // cutoffs of 1 and 1 in the Low rows would remove nearly everything if they were used.
        float lowest, highest;
    };

    // The input is at 659 Hz, which is 0.5, and the sidechain at 100 Hz. The split is at 0.7.
    const Case cases[] = { { false, true, 0, 1, mid, 0.799f, 0.801f },
                           { false, true, 0.5f, 1, mid, 0.399f, 0.401f },
                           { false, true, 0, 0.5f, mid, 0.399f, 0.401f },
                           { false, true, 1, 0, mid, 0.0005f, 0.002f },
                           { true, true, 0, 1, mid, 0.299f, 0.301f },
                           { false, false, 1, 1, Defs::Band::Low, 0.7f, 0.8f },
                           { false, false, 0, 1, mid, 0.1f, 0.3f },
                           { true, false, 1, 1, Defs::Band::Low, 0.29f, 0.301f },
                           { true, false, 0, 1, mid, 0.005f, 0.02f } };

    const auto input = sine (659.26f, 0.8f), sidechain = sine (100, 0.3f);

    for (const auto& c : cases)
    {
        SCOPED_TRACE (&c - cases);
        PlayedPlugin plugin;
        plugin.add (ModrixId::Pitch);
        // With none of its effect mixed in, Pitch contributes its latency but leaves the samples
        // alone.
        plugin.document.pitch.bands[mid].mix.setValue (0);
        plugin.add (ModrixId::Pan);
        plugin.document.pan.split.lowFrequencyParameter.setValue (0.7f);
        auto& follower = plugin.document.pan.bands[c.band].pan.envelopeFollower;
        follower.useSidechain.setValue (c.useSidechain);
        follower.filterSetupIsFree.setValue (c.isFree);
        follower.hpCutoff.setValue (c.hpCutoff);
        follower.lpCutoff.setValue (c.lpCutoff);

        // The latency of Pitch and the audio trigger lies before the module, the padding behind it
        auto& lfo = plugin.document.pan.bands[c.band].pan.lfo;
        lfo.triggerMode.setValue (LfoTriggerMode::Loop);
        lfo.triggerSource.setValue (LfoTriggerSource::Audio);
        plugin.load();
        monitor (plugin.live, ModrixId::Pan, c.band);
        const auto output = plugin.playAligned (input, &sidechain);

        EXPECT_GT (getPeakAtEnd (output), c.lowest);
        EXPECT_LT (getPeakAtEnd (output), c.highest);

        // Filters that are fully open have to pass the signal sample for sample. This also checks
        // the timing, as a delay of one sample would hardly change the peak but would fail here.
        if (c.isFree && c.hpCutoff == 0 && c.lpCutoff == 1)
        {
            EXPECT_TRUE (output == (c.useSidechain ? sidechain : input));
        }
    }
}

TEST (EnvelopeFollowers, compressByTheirRatioWhateverTheBlocks)
{
    const auto play = [] (float level, int blockSize) {
        PlayedPlugin plugin;
        auto& follower = plugin.document.dynamics.bands[mid].dynamics.envelopeFollower;
        plugin.add (ModrixId::Dynamics);
        switchOn (follower);
        follower.autoMakeup.setValue (false);
        follower.amount.setValue (0.25f); // 4:1 from -30 dB on
        plugin.blockSize = blockSize;
        plugin.load();
        return plugin.play (sine (1000, level));
    };

    // Counts 6 dB for each doubling, so 1/64 is -36 dB.
    const auto toDecibels = [] (auto output) { return 6 * std::log2 (getPeakAtEnd (output)); };

    // This level lies below the -30 dB where compression begins, so it has to come out unchanged.
    EXPECT_NEAR (toDecibels (play (1 / 64.0f, 512)), -36, 0.01);
    // The two inputs are 12 dB apart and both above -30 dB, so a ratio of 4:1 leaves 3 dB. The
    // difference cancels a gain that both have in common.
    EXPECT_NEAR (toDecibels (play (1, 512)) - toDecibels (play (0.25f, 512)), 12 / 4.0, 0.3);
    EXPECT_TRUE (play (1, 2000) == play (1, 61));
}

TEST (EnvelopeFollowers, glideToANewShiftAndKeepTheChainAwakeUntilTheyHaveReleased)
{
    PlayedPlugin plugin;
    auto& section = plugin.document.pan.bands[mid].pan;
    plugin.add (ModrixId::Pan);
    setFlatWave (section.lfo.wave, 0.5f);
    switchOn (section.envelopeFollower);
    section.envelopeFollower.release.setValue (0.4f); // 0.57 s, and 3.3 s to die away
    plugin.load();
    plugin.play (steady (2000));

    plugin.automate ("Pan Mid Env Shift", 0.75f);
    const auto left = plugin.play (steady (12000)).channels[0];
    // With steps of at most 0.002, the rise of more than 0.4 has to spread over at least 200
    // samples. A shift applied at once would fail.
    for (size_t i = 1; i < left.size(); ++i)
        ASSERT_NEAR (left[i], left[i - 1], 0.002);
    EXPECT_GT (left.back(), left.front() + 0.4f);

    // A reference, so each check reads the current level. Three seconds of silence are shorter
    // than the 3.3 s of the release, and four are longer.
    const auto& level = plugin.instance.audioState.autoSuspendLevel.value;
    plugin.play (steady (3 * 48000, 0));
    EXPECT_EQ (level, Defs::AutoSuspendLevel::Awake);
    plugin.play (steady (48000, 0));
    EXPECT_EQ (level, Defs::AutoSuspendLevel::Suspended);
}

TEST (EnvelopeFollowers, stayFiniteWhateverADocumentHolds)
{
    auto input = noise (3000);
    input.channels[0][1000] = 9e5f;

    // Close to the largest float, about 3.4e38, so merely doubling such a setting overflows to
    // infinity.
    for (const auto absurd : { -3e38f, 3e38f })
        for (const auto mode : { Mode::Add, Mode::Multiply })
        {
            PlayedPlugin plugin;

            for (auto id : { ModrixId::Dynamics, ModrixId::Filter, ModrixId::Pan, ModrixId::Drive,
                             ModrixId::Width, ModrixId::Crush, ModrixId::Liquid, ModrixId::Pitch })
            {
                plugin.add (id);

                for (auto* section : plugin.document.getModrix (id).getBand (int (mid))->sections)
                {
                    auto& f = *section->getEnvelopeFollower();
                    for (auto* flag : { &f.active, &f.filterSetupIsFree, &f.autoRelease })
                        flag->setValue (true);
                    for (auto* setting : { &f.amount, &f.hold, &f.offset, &f.makeup, &f.lpCutoff })
                        setting->setValue (absurd);
                    // These get the opposite sign of the settings above, so over both rounds each
                    // one meets both extremes.
                    for (auto* setting : { &f.threshold, &f.attack, &f.release, &f.hpCutoff })
                        setting->setValue (-absurd);
                    f.mode.setValue (mode);
                    f.depth.setValue (Depth::High);
                }
            }

            plugin.load();
            const auto output = plugin.playAligned (input);

            for (const auto sample : output.channels[0])
                ASSERT_TRUE (std::isfinite (sample)) << absurd << " in mode " << int (mode);
            EXPECT_EQ (plugin.heapCalls, 0u);
        }
}
