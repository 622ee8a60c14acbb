/*
 * Plays tones, noise and silence through the modules and compares the output with a second
 * rendering, with the input or with a limit. Apart from the test of neutral settings, each test
 * builds a busy module, may change its document, loads it together with its sounds and then plays;
 * changes during the sound go to the live state or through automation. What a module remembers
 * carries over from one play to the next, which the tests of resets, returning bands and clicks
 * depend on.
 */
#include "modrixes/clients/PlayedModule.h"
#include "modrixstates/NoiseModrixNoiseDefinition.h"

namespace
{
/** A module that changes the sound in three bands, with waves that move or are held. */
struct BusyModule : PlayedModule
{
    BusyModule (ModrixId id, bool isMoving) : PlayedModule (id)
    {
        splitIntoThree();

        forEachSection ([&] (ModrixSectionState& section) {
            section.lfo.length.setIndex (4);
            // Both ends at 0.7 give a level wave that holds the section still; 0.7 and 0.4 give
            // one that moves.
            setRampWave (section.lfo.wave, 0.7f, isMoving ? 0.4f : 0.7f);
        });

        for (auto& band : document.reverb.bands)
            band.delayTime.setValue (0.2f);
        // Jitter is movement as well, so a held module has none.
        for (auto& band : document.crush.bands)
            band.jitter.setValue (isMoving ? 0.2f : 0);
    }

    template <typename Call>
    void forEachSection (Call call)
    {
        for (int band = 0; band < 3; ++band)
            for (auto* section : modrix.getBand (band)->sections)
                call (*section);
    }

    // Settings in the document have to be made before this call. The noise and the impulse
    // response are handed over after load(), and only to the module that uses them.
    void loadWithSounds()
    {
        NoiseModrixNoiseDefinition hum;
        // 150 samples at 1/150 of a cycle each are exactly one cycle, so the hum can repeat
        // without a jump.
        for (const auto& cycle : tone (150, 1 / 150.0, 8000).channels)
            hum.samples.channels.emplace_back (cycle.begin(), cycle.end());

        load();

        if (modrix.modrixId == ModrixId::Noise)
            setNoise (hum);
        if (modrix.modrixId == ModrixId::Reverb)
            setImpulseResponse (tone (3000, 0.0037, 0.002f));
    }
};

struct AllModules : testing::TestWithParam<ModrixId>
{
    const ModrixId id = GetParam();
};

// GoogleTest allows only letters, digits and underscores in these names and no name twice, so the
// names of the modules have to keep to that.
INSTANTIATE_TEST_SUITE_P (Each, AllModules, testing::ValuesIn (modrixOrder),
                          [] (const auto& test) { return getModrixConfig (test.param).name; });
} // namespace

TEST (NeutralModules, leaveEverySampleAsItIs)
{
    // The number is the level at which the wave is held so that the module changes nothing, such
    // as 0.5 for Pan.
    const std::pair<ModrixId, float> cases[] = {
        { ModrixId::Time, 1 },     { ModrixId::Volume, 1 },      { ModrixId::Pan, 0.5f },
        { ModrixId::Width, 0.5f }, { ModrixId::Noise, 1 },       { ModrixId::Liquid, 0.5f },
        { ModrixId::Dynamics, 0 }, { ModrixId::Oscilloscope, 0 }
    };

    for (const auto& [id, wave] : cases)
    {
        PlayedModule plugin (id);
        plugin.holdSection (0, wave);
        // Liquid and Dynamics need more than a held wave to be neutral.
        plugin.document.liquid.bands[Defs::Band::Mid].typeWithBypass.setIndex (0);
        plugin.document.dynamics.bands[Defs::Band::Mid].dynamics.envelopeFollower.active.setValue (
            false);
        plugin.load();
        // The match is exact, without a tolerance. It relies on noise() giving the same samples at
        // each call.
        EXPECT_TRUE (plugin.playAligned (noise (2000)) == noise (2000))
            << getModrixConfig (id).name;
    }
}

TEST_P (AllModules, soundTheSameInBlocksOfAnySize)
{
    for (int pitchMode = 0; pitchMode < numOptions<PitchModrixMode>; ++pitchMode)
    {
        // Each rendering has a module of its own, so nothing is left over from the one before.
        const auto render = [&] (int blockSize) {
            BusyModule plugin (id, true);
            plugin.document.pitch.mode.setIndex (pitchMode);
            plugin.loadWithSounds();
            plugin.blockSize = blockSize;
            return plugin.play (tone (14000, 0.0043));
        };

        const auto reference = render (512);

        // Neither 7 nor 333 divides 512, so blocks end at other places than in the reference.
        for (const auto blockSize : { 7, 333 })
            EXPECT_LT (getPeak (render (blockSize) - reference), 1e-3)
                << blockSize << ", mode " << pitchMode;

        // The mode matters to Pitch alone; one round is enough for the other modules.
        if (id != ModrixId::Pitch)
            break;
    }
}

TEST_P (AllModules, forgetThePastAtAReset)
{
    BusyModule plugin (id, true);
    plugin.loadWithSounds();
    plugin.play (noise (9000));
    plugin.processor->reset();
    // Noise brings a sound of its own, so it is silent only while nothing is playing. The others
    // play on, and as their input is silent, whatever they still give comes from before the reset.
    plugin.isPlaying = id != ModrixId::Noise;
    EXPECT_LT (getPeak (plugin.play (steady (9000, 0))), 1e-7);
}

TEST_P (AllModules, bringNoOldSoundWithABandThatComesBack)
{
    BusyModule plugin (id, false);
    plugin.modrix.getBand (0)->mix.setValue (0.5f);
    plugin.loadWithSounds();
    plugin.isPlaying = id != ModrixId::Noise;
    auto& lowSplit = plugin.live.getModrix (id).split.lowFrequencyParameter;

    // The band leaves in the middle of the sound; all others ring out, but not into a sleep.
    plugin.show();
    plugin.play (tone (4800, 0.0002));
    // At 0 the split leaves no room for the low band.
    lowSplit.setValue (0);
    plugin.play (tone (24000, 0.0002));
    plugin.play (steady (24000, 0));

    // The input has been silent for 24000 samples and stays silent, so a sound now could only be
    // something the low band kept from before it left.
    lowSplit.setValue (0.4f);
    EXPECT_LT (getPeak (plugin.play (steady (6000, 0))), 1e-4);
}

TEST_P (AllModules, staySaneWhereFollowersDriveThemFarOutOfRange)
{
    for (const auto offset : { 0.0f, 1.0f })
    {
        BusyModule plugin (id, true);
        plugin.forEachSection ([&] (ModrixSectionState& section) {
            setRampWave (section.lfo.wave);

            // A section without a follower gives null and keeps just its ramp.
            if (auto* follower = section.getEnvelopeFollower())
            {
                follower->active.setValue (true);
                follower->mode.setValue (EnvelopeFollowerTremloxMode::Multiply);
                follower->depth.setValue (EnvelopeFollowerTremloxDepth::High);
                follower->amount.setValue (1);
                follower->threshold.setValue (0);
                follower->offset.setValue (offset);
            }
        });
        plugin.loadWithSounds();

        // These two use the sections as gains.
        const auto isGain = id == ModrixId::Reverb || id == ModrixId::Noise;
        // The limits catch a level that runs away; they don't describe a good one. The second
        // input has a peak of 10000, so its limit still leaves a factor of 100000.
        EXPECT_LT (getPeak (plugin.play (noise (13000))), isGain ? 300 : 30);
        EXPECT_LT (getPeak (plugin.play (tone (7000, 0.01, 1e4f))), 1e9);
        EXPECT_EQ (plugin.heapCalls, 0u);
    }
}

TEST_P (AllModules, freeNothingOnTheAudioThreadWhenTheyAreTakenOut)
{
    BusyModule plugin (id, true);
    plugin.loadWithSounds();
    plugin.play (noise (1000));
    plugin.live.getModrix (id).VISIBLE.setValue (false);
    // The change gets 1000 samples to take effect, and how they sound isn't checked. After them
    // the output has to equal the input exactly.
    plugin.play (noise (1000));

    EXPECT_EQ (plugin.playAligned (noise (1000)), noise (1000));
    EXPECT_EQ (plugin.heapCalls, 0u);
}

TEST_P (AllModules, moveTheirSmoothedParametersAndTheirModelsWithoutAClick)
{
    const auto& config = getModrixConfig (id);
    BusyModule plugin (id, false);
    // The modules start from settings in which the changes below can be heard, since a change
    // without effect fails the test as well.
    plugin.document.pitch.mode.setValue (PitchModrixMode::Cyclic);
    plugin.document.liquid.bands[Defs::Band::Mid].typeWithBypass.setIndex (2);
    plugin.document.drive.bands[Defs::Band::Mid].style.setValue (Defs::DriveStyle::SoftRectify);
    plugin.loadWithSounds();

    const auto expectNoClick = [&] (const char* what, auto change) {
        // 7200 samples are 30 whole cycles of 240, so the tone runs on without a jump from one
        // play to the next.
        const auto input = tone (7200, 1 / 240.0);
        // This pass isn't measured. It lets the module settle after the previous change, as the
        // changes add up on the same instance.
        plugin.play (input);
        const auto before = plugin.play (input);
        change();
        // The earlier output goes in front, so that the border where the change happens is part of
        // what is measured.
        const auto during = join (before, plugin.play (input));
        const auto after = plugin.play (input);

        EXPECT_GT (getPeak (after - before), 1e-4) << what;
        // With sharpest bends of 0.002 before and 0.004 after, the limit is 3 * 0.004 + 0.001 =
        // 0.013.
        EXPECT_LT (getSharpestBend (during),
                   3 * std::max (getSharpestBend (before), getSharpestBend (after)) + 1e-3)
            << what;
    };

    // These take effect in a step and would fail the strict limit here. The names must match the
    // ones put together in the loop below, or the parameter is tested after all.
    const juce::StringArray stepping { "Crush Mid Bits Dither",  "Crush Mid Resample Pre-Filter",
                                       "Filter Mid Res. Dist",   "Pan Mid Haas Time",
                                       "Width Mid Gain",         "Noise Mid Mono",
                                       "Noise Mid Solo",         "Pitch Mid Complex Grain Size",
                                       "Pitch Mid Formant Link", "Pitch Mid Density" };
    // These pick from a list, so they go to the top of their range instead of to 0.7.
    const juce::StringArray choices { "Liquid Mid Mode", "Liquid Mid Stages" };

    for (const auto& parameter : config.parameters)
        if (const auto name = juce::String (config.name) + " Mid " + parameter.label;
            ! stepping.contains (name))
            expectNoClick (parameter.label,
                           [&] { plugin.automate (name, choices.contains (name) ? 1 : 0.7f); });

    // These are set in the live state and not by the name of a parameter.
    auto& live = plugin.live;
    if (id == ModrixId::Filter)
        expectNoClick ("type",
                       [&] { live.filter.bands[Defs::Band::Mid].typeWithoutBypass.setValue (9); });
    if (id == ModrixId::Drive)
        expectNoClick ("style", [&] { live.drive.bands[Defs::Band::Mid].style.setIndex (0); });
    if (id == ModrixId::Reverb)
        expectNoClick ("width", [&] { live.reverb.bands[Defs::Band::Mid].width.setValue (0); });
}

/** Settings that have no glide may make the step from the old sound to the new one, but no more. */
TEST (SteppedSettings, doNothingWorseThanACut)
{
    struct Case
    {
        ModrixId id;
        const char* what;
        // It takes the whole state, so that the same change can be made in the document before
        // loading or in the live state during the sound.
        std::function<void (PluginState&)> change;
        PitchModrixMode mode = PitchModrixMode::Wsola;
    };

    using Id = ModrixId;
    using Mode = PitchModrixMode;
    // This has to be constexpr, as the lambdas in the table use it without a capture.
    constexpr auto mid = Defs::Band::Mid;

    // clang-format off
    const Case cases[] = {
        { Id::Time, "range", [] (auto& s) { s.time.bands[mid].delayTimeMax.setIndex (6); } },
        { Id::Crush, "dither", [] (auto& s) { s.crush.bands[mid].dither.setValue (true); } },
        { Id::Crush, "pre-filter", [] (auto& s) { s.crush.bands[mid].damp.setValue (true); } },
        { Id::Filter, "drive", [] (auto& s) { s.filter.bands[mid].drive.setValue (1); } },
        { Id::Filter, "curve", [] (auto& s) { s.filter.bands[mid].clippingCurve.setIndex (1); } },
        { Id::Pan, "law", [] (auto& s) { s.pan.bands[mid].panMode.setIndex (4); } },
        { Id::Pan, "Haas time", [] (auto& s) { s.pan.bands[mid].haasTime.setValue (1); } },
        { Id::Reverb, "pre-delay", [] (auto& s) { s.reverb.bands[mid].delayTime.setValue (0.1f); } },
        { Id::Width, "gain", [] (auto& s) { s.width.bands[mid].gain.setValue (0.7f); } },
        { Id::Noise, "mono", [] (auto& s) { s.noise.bands[mid].isMono.setValue (false); } },
        { Id::Noise, "solo", [] (auto& s) { s.noise.bands[mid].solo.setValue (true); } },
        { Id::Pitch, "grain size", [] (auto& s) { s.pitch.bands[mid].grainSizeWsola.setIndex (2); } },
        { Id::Pitch, "link", [] (auto& s) { s.pitch.bands[mid].linkFormant.setValue (true); }, Mode::PsolaDrums },
        { Id::Pitch, "density", [] (auto& s) { s.pitch.bands[mid].fillGaps.setValue (0); }, Mode::PsolaVocals },
        { Id::Pitch, "mode", [] (auto& s) { s.pitch.mode.setValue (Mode::PsolaVocals); } },
    };
    // clang-format on

    constexpr size_t length = 9660; // the change comes near a crest
    // At 240 samples a cycle, 9660 samples are 40.25 cycles, so the second half starts a quarter
    // into a cycle. The tone itself runs through without a break.
    const auto input = tone (2 * length, 1 / 240.0);

    for (const auto& c : cases)
    {
        SCOPED_TRACE (c.what);

        // Three renderings are compared: the old setting throughout, the new one throughout, and
        // the switch between them halfway. All are played in two halves, so that the change is the
        // only difference.
        const auto render = [&] (bool changesAtOnce, bool changesHalfway) {
            BusyModule plugin (c.id, false);
            plugin.document.filter.bands[mid].typeWithoutBypass.setValue (2); // a warm one
            plugin.document.pitch.mode.setValue (c.mode);
            plugin.document.pitch.bands[mid].linkFormant.setValue (false);
            setFlatWave (plugin.document.pitch.bands[mid].pitch.lfo.wave, 0.4f);

            if (changesAtOnce)
                c.change (plugin.document);
            plugin.loadWithSounds();

            auto output = plugin.play (getRange (input, 0, length));
            if (changesHalfway)
                c.change (plugin.live);
            output = join (output, plugin.play (getRange (input, length, 2 * length)));

            EXPECT_EQ (plugin.heapCalls, 0u);
            // The cut removes 4830 samples and leaves another 4830 before the change.
            return getRange (output, length / 2, 2 * length); // without the start of the tone
        };

        const auto old = render (false, false), fresh = render (true, false);
        const auto changed = render (false, true);
        // The largest distance between old and new is the most that a plain cut could jump. With a
        // step of 0.2 and bends of 0.01 and 0.02, the limit below is 1.3 * (0.2 + 0.02) = 0.286.
        const auto step = getPeak (fresh - old);

        // A change without effect would pass the limits below, so it is ruled out first.
        EXPECT_GT (getPeak (changed - old), 1e-4);
        EXPECT_LT (getSharpestBend (changed),
                   1.3 * (step + std::max (getSharpestBend (old), getSharpestBend (fresh))));
        // A burst that swells gently would stay within the limit for bends, so the peak has a
        // limit of its own.
        EXPECT_LT (getPeak (changed), 1.2 * std::max (getPeak (old), getPeak (fresh)));
    }
}
