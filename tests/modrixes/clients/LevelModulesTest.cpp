/*
 * Plays the volume, dynamics, width, pan and oscilloscope modules and compares the sound with a
 * model or with figures worked out by hand. Where a formula describes the sound, a test hands a
 * set-up function and a model to expectSoundOfModel. The other tests drive a PlayedModule
 * themselves: they fill its document, load it, and make later changes through live, between calls
 * of play.
 */
#include "audio/follower/EnvelopeFollowerCoreAnalog.h"
#include "dsp/PanLaws.h"
#include "modrixes/clients/PlayedModule.h"

TEST (VolumeModule, multipliesByWaveAndTrim)
{
    expectSoundOfModel (
        ModrixId::Volume,
        [] (PlayedModule& plugin) {
            for (auto& band : plugin.document.volume.bands)
                band.gain.setValue (0.75f);
            plugin.load();
        },
        forEachSample ([] (float& left, float& right, float volume, float) {
            // The trim of 0.75 stands for a factor of 4, so a wave at 0.25 leaves the level as it
            // is.
            left *= 4 * volume;
            right *= 4 * volume;
        }),
        2e-4);
}

TEST (VolumeModule, looksAheadWhileTriggersAreSmoothed)
{
    for (const auto isSmoothed : { true, false })
    {
        PlayedModule plugin (ModrixId::Volume);
        plugin.holdSection (0, 1);
        plugin.getSection (0, 0).lfo.triggerMode.setValue (LfoTriggerMode::Loop);
        plugin.document.triggerSmoothing.setValue (isSmoothed);
        plugin.load();

        EXPECT_EQ (plugin.playAligned (noise (2000)), noise (2000));
        // The 16 samples are there in either case, and smoothing adds 289. The noise must still
        // come back without any difference.
        EXPECT_EQ (plugin.instance.chain.latency, 16 + (isSmoothed ? 289 : 0));
    }
}

TEST (DynamicsModule, makesUpForItsCompression)
{
    struct Case
    {
        bool isActive, isAutomatic, usesSidechain;
        float amount, makeup, gain;
    };
    // Automatic makeup is 0.75 * slope * 30 dB * 0.9 * 0.9: 9.1125 dB at a slope of 0.5, and
    // 18.04275 dB at 0.99. The makeup control gives 48 dB per unit around 0.5, so 0.25 divides by
    // 4 and 0.75 multiplies by 4. With the sidechain the automatic part drops out, and an inactive
    // follower ignores the control as well.
    const Case cases[] = { { true, true, false, 0.5f, 0.5f, std::exp2 (9.1125f / 6) },
                           { true, true, false, 0, 0.25f, std::exp2 (18.04275f / 6) / 4 },
                           { true, false, false, 0.5f, 0.75f, 4 },
                           { true, true, true, 0.5f, 0.25f, 0.25f },
                           { false, true, false, 0.5f, 1, 1 } };

    for (const auto& c : cases)
    {
        PlayedModule plugin (ModrixId::Dynamics);
        auto& follower = *plugin.getSection (1, 0).getEnvelopeFollower();
        follower.active.setValue (c.isActive);
        follower.autoMakeup.setValue (c.isAutomatic);
        follower.useSidechain.setValue (c.usesSidechain);
        follower.amount.setValue (c.amount);
        follower.attack.setValue (0.1f);
        follower.makeup.setValue (c.makeup);
        plugin.load();

        // The quiet tone lies at -60 dB, below the threshold, so only the makeup acts on it.
        const auto quiet = tone (2000, 0.01, 0.001f), loud = tone (9000, 0.01, 1);
        EXPECT_NEAR (getRms (plugin.playAligned (quiet)) / getRms (quiet), c.gain, 1e-3);

        // 30 dB above the threshold, at a ratio of two or more
        const auto loudGain = getRms (plugin.playAligned (loud), 4000) / getRms (loud);
        // At two to one, 30 dB above the threshold lose 15 dB, which is more than the 12 dB of a
        // quarter. The output counts from sample 4000 on, when the attack is over.
        EXPECT_EQ (loudGain < c.gain / 4, c.isActive && ! c.usesSidechain) << loudGain;
    }
}

TEST (DynamicsModule, compressesEachBandByItsOwnLevel)
{
    expectSoundOfModel (
        ModrixId::Dynamics,
        [] (PlayedModule& plugin) {
            for (auto& band : plugin.document.dynamics.bands)
            {
                auto& follower = band.dynamics.envelopeFollower;
                follower.threshold.setValue (0.4f); // -36 dB
                follower.amount.setValue (0.25f);   // four to one
                follower.attack.setValue (0.2f);
                follower.hold.setValue (0);
                follower.release.setValue (0);
                follower.makeup.setValue (0.375f); // -6 dB
            }
            plugin.load();
        },
        [] (StereoSignal input, const BandScene& scene) {
            // The automatic part is 12.96 dB for a slope of 0.75 and a threshold of -36 dB; the
            // control takes 6 dB off, which leaves 6.96 dB.
            const auto makeup = 0.75f * 0.75f * 36 * 0.8f * 0.8f - 6;
            const auto threshold = standingControl (-36, false);
            const auto slope = standingControl (0.75f, false);

            // The core lives outside the block function, as its envelope has to run on from block
            // to block.
            EnvelopeFollowerCoreAnalog core;
            core.prepare (scene.sampleRate);

            return processInBlocks (input, 512, [&] (StereoPort& audio, int, int n) {
                ControlPort reduction;
                core.process (audio, reduction, { 0.00161f, 0, 0.05f, true, threshold, slope }, n);

                for (auto& channel : audio.samples)
                    for (int i = 0; i < n; ++i)
                        channel[i] *= std::exp2 ((makeup - reduction.samples[0][i]) / 6);
            });
        },
        1e-3);
}

TEST (WidthModule, scalesTheSides)
{
    expectSoundOfModel (
        ModrixId::Width,
        [] (PlayedModule& plugin) {
            for (auto& band : plugin.document.width.bands)
                band.gain.setValue (0.25f);
            plugin.load();
        },
        forEachSample ([] (float& left, float& right, float width, float) {
            // The side is not halved as the mid is: a width of 0.5 gives back left and right, 0
            // gives mono, and 1 doubles the sides. The trim of 0.25 then halves both.
            const auto mid = (left + right) / 2, side = (left - right) * width;
            left = (mid + side) / 2;
            right = (mid - side) / 2;
        }),
        2e-4);
}

static auto withPanSettings (int mode, float haasMix, float haasTime)
{
    return [=] (PlayedModule& plugin) {
        for (auto& band : plugin.document.pan.bands)
        {
            band.panMode.setIndex (mode);
            band.haasMix.setValue (haasMix);
            band.haasTime.setValue (haasTime);
        }
        plugin.load();
    };
}

TEST (PanModule, balancesByItsLaws)
{
    const std::array laws { panGains3Db, panGains4p5Db, panGains6Db, panGains0Db };

    for (size_t mode = 0; mode < laws.size(); ++mode)
        expectSoundOfModel (ModrixId::Pan, withPanSettings (int (mode), 0, 1),
                            forEachSample ([&] (float& left, float& right, float position, float) {
                                // The laws run from left to right while a position of 1 is left,
                                // hence 1 - position.
                                left *= laws[mode](1 - position).first;
                                right *= laws[mode](1 - position).second;
                            }),
                            3e-4);
}

TEST (PanModule, movesOneChannelIntoTheOtherAndFadesThatOutForTheDelay)
{
    expectSoundOfModel (ModrixId::Pan, withPanSettings (4, 0.75f, 0),
                        forEachSample ([] (float& left, float& right, float position, float) {
                            // At position 1, half of the right channel moves to the left; at 0,
                            // moved is minus the left channel, so half of that goes right. The sum
                            // of both stays the same.
                            const auto moved =
                                (2 * position - 1) * (position < 0.5f ? left : right);
                            left += moved / 2;
                            right -= moved / 2;
                        }),
                        2e-4);
}

TEST (PanModule, delaysTheFarSideWithWhatItHeardInTheCentre)
{
    PlayedModule plugin (ModrixId::Pan);
    plugin.holdSection (0, 0.5f);
    withPanSettings (0, 1, 1) (plugin);
    const auto input = noise (4000);
    plugin.play (input);

    setFlatWave (plugin.live.pan.bands[Defs::Band::Mid].pan.lfo.wave, 1); // left
    const auto output = plugin.play (steady (1500, 0));

    EXPECT_EQ (output.channels[0][1000], 0);
    // Sample 1000 of this call is sample 5000 of the whole. Less 16 of latency and 1920 of delay,
    // that is 3064, inside the noise that was played in the centre.
    EXPECT_NEAR (output.channels[1][1000], input.channels[1][5000 - 16 - 1920], 1e-6); // 40 ms
}

TEST (StereoModules, drawTheirOutputWhileTheyAreShown)
{
    for (const auto id : { ModrixId::Pan, ModrixId::Width })
    {
        PlayedModule plugin (id);
        plugin.holdSection (0, 0.5f);
        plugin.load();
        auto& shared = plugin.instance.sharedObjects;
        auto& pixels = (id == ModrixId::Pan ? shared.panScope : shared.widthScope).pixels;

        // Row 99 and column 100 are the centre. Full scale on one channel goes about 70 pixels
        // both up and sideways, and -3 gets no further, since points beyond the edge are held
        // there.
        const std::tuple<float, float, int, int> points[] = {
            { 1, 0, 29, 29 }, { 0, -3, 29, 170 }, { 0, 0, 99, 100 }, { -0.8f, 0.8f, 99, 199 }
        };
        plugin.play ({ { { 1 }, { 0 } } });
        EXPECT_EQ (pixels[29][29], 0);
        plugin.show();

        for (const auto& [left, right, row, column] : points)
        {
            plugin.play ({ { { left }, { right } } });
            EXPECT_EQ (pixels[row][column], 1) << left << " " << right;
        }
    }
}

TEST (OscilloscopeModule, passesItsInputUnsplitUnlessABandIsInSolo)
{
    PlayedModule plugin (ModrixId::Oscilloscope);
    plugin.splitIntoThree();
    plugin.modrix.split.lowSlope.setIndex (2);
    plugin.load();
    EXPECT_EQ (plugin.playAligned (noise (2000)), noise (2000));

    plugin.live.oscilloscope.split.selectedBand.setValue (Defs::Band::Low);
    plugin.live.oscilloscope.split.soloSelectedBand.setValue (true);
    // At 48 kHz these tones are at 9600 Hz and 48 Hz, on either side of the low split. The first
    // 2000 samples are skipped while the filters settle.
    EXPECT_LT (getRms (plugin.play (tone (4000, 0.2)), 2000), 1e-3);
    EXPECT_GT (getRms (plugin.play (tone (4000, 0.001)), 2000), 0.3);
}
