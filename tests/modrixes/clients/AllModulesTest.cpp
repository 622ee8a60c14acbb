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
            setRampWave (section.lfo.wave, 0.7f, isMoving ? 0.4f : 0.7f);
        });

        for (auto& band : document.reverb.bands)
            band.delayTime.setValue (0.2f);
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

    void loadWithSounds()
    {
        NoiseModrixNoiseDefinition hum;
        hum.samples.channels.resize (1);
        const auto cycle = tone (150, 1 / 150.0, 8000);
        for (const auto x : cycle.channels[0])
            hum.samples.channels[0].push_back (int16_t (x));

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

INSTANTIATE_TEST_SUITE_P (Each, AllModules, testing::ValuesIn (modrixOrder),
                          [] (const auto& test) { return getModrixConfig (test.param).name; });
} // namespace

TEST (NeutralModules, leaveEverySampleAsItIs)
{
    const std::pair<ModrixId, float> cases[] = {
        { ModrixId::Time, 1 },     { ModrixId::Volume, 1 },      { ModrixId::Pan, 0.5f },
        { ModrixId::Width, 0.5f }, { ModrixId::Noise, 1 },       { ModrixId::Liquid, 0.5f },
        { ModrixId::Dynamics, 0 }, { ModrixId::Oscilloscope, 0 }
    };

    for (const auto& [id, wave] : cases)
    {
        PlayedModule plugin (id);
        plugin.holdSection (0, wave);
        plugin.document.liquid.bands[Defs::Band::Mid].typeWithBypass.setIndex (0);
        plugin.document.dynamics.bands[Defs::Band::Mid].dynamics.envelopeFollower.active.setValue (
            false);
        plugin.load();
        EXPECT_TRUE (plugin.playAligned (noise (2000)) == noise (2000))
            << getModrixConfig (id).name;
    }
}

TEST_P (AllModules, soundTheSameInBlocksOfAnySize)
{
    for (const auto pitchMode : { PitchModrixMode::Wsola, PitchModrixMode::Cyclic })
    {
        const auto render = [&] (int blockSize) {
            BusyModule plugin (id, true);
            plugin.document.pitch.mode.setValue (pitchMode);
            plugin.loadWithSounds();
            plugin.blockSize = blockSize;
            return plugin.play (tone (14000, 0.0043));
        };

        const auto reference = render (512);

        for (const auto blockSize : { 7, 333 })
            EXPECT_LT (getPeak (render (blockSize) - reference), 1e-3) << blockSize;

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
    lowSplit.setValue (0);
    plugin.play (tone (24000, 0.0002));
    plugin.play (steady (24000, 0));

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
    plugin.play (noise (1000));

    EXPECT_EQ (plugin.playAligned (noise (1000)), noise (1000));
    EXPECT_EQ (plugin.heapCalls, 0u);
}

TEST_P (AllModules, moveTheirSmoothedParametersAndTheirModelsWithoutAClick)
{
    const auto& config = getModrixConfig (id);
    BusyModule plugin (id, false);
    plugin.document.pitch.mode.setValue (PitchModrixMode::Cyclic);
    plugin.document.liquid.bands[Defs::Band::Mid].typeWithBypass.setIndex (2);
    plugin.document.drive.bands[Defs::Band::Mid].style.setValue (Defs::DriveStyle::SoftRectify);
    plugin.loadWithSounds();

    const auto expectNoClick = [&] (const char* what, auto change) {
        const auto input = tone (7200, 1 / 240.0);
        plugin.play (input);
        const auto before = plugin.play (input);
        change();
        auto during = plugin.play (input);
        const auto after = plugin.play (input);

        for (int c = 0; c < 2; ++c)
            during.channels[c].insert (during.channels[c].begin(), before.channels[c].begin(),
                                       before.channels[c].end());

        EXPECT_GT (getPeak (after - before), 1e-4) << what;
        EXPECT_LT (getSharpestBend (during),
                   3 * std::max (getSharpestBend (before), getSharpestBend (after)) + 1e-3)
            << what;
    };

    for (const auto& parameter : config.parameters)
        if (parameter.label != nullptr && (parameter.isSmoothed || id == ModrixId::Liquid))
            expectNoClick (parameter.label, [&] {
                plugin.automate (juce::String (config.name) + " Mid " + parameter.label,
                                 parameter.isSmoothed ? 0.7f : 1);
            });

    auto& live = plugin.live;
    if (id == ModrixId::Filter)
        expectNoClick ("type",
                       [&] { live.filter.bands[Defs::Band::Mid].typeWithoutBypass.setValue (9); });
    if (id == ModrixId::Drive)
        expectNoClick ("style", [&] { live.drive.bands[Defs::Band::Mid].style.setIndex (0); });
    if (id == ModrixId::Reverb)
        expectNoClick ("width", [&] { live.reverb.bands[Defs::Band::Mid].width.setValue (0); });
}
