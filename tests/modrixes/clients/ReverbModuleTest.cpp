/*
 * Plays the reverb module with impulse responses simple enough to foretell the output: single
 * taps, or a constant that turns an impulse into a lasting level. PlayedReverb holds the send
 * (section 0) and the volume (section 1) at 1. Its loadWith first loads the document and then
 * hands the response to the live state. The tests cover the convolution, the split, sleeping, the
 * clearing of the tail and the picture in the editor.
 */
#include "modrixes/clients/PlayedModule.h"

namespace
{
struct PlayedReverb : PlayedModule
{
    explicit PlayedReverb (double rate = 48000, int numChannels = 2)
        : PlayedModule (ModrixId::Reverb, rate, numChannels)
    {
        holdSection (0, 1);
        holdSection (1, 1);
    }

    void loadWith (const StereoSignal& response)
    {
        load();
        setImpulseResponse (response);
    }

    ReverbModrixBandState& band = document.reverb.bands[Defs::Band::Mid];
};
} // namespace

TEST (ReverbModule, convolvesBetweenSendAndVolume)
{
    constexpr size_t echo = 2500;
    auto response = impulse (echo + 1, 0.5f);
    response.channels[0][echo] = 0.25f;
    response.channels[1][echo] = -1;

    expectSoundOfModel (
        ModrixId::Reverb,
        [&] (PlayedModule& plugin) {
            for (auto& band : plugin.document.reverb.bands)
            {
                band.delayTime.setValue (0.125f);
                band.width.setValue (0.25f);
            }
            plugin.load();
            plugin.setImpulseResponse (response);
        },
        [&] (StereoSignal input, const BandScene& scene) {
            // This gives 450 samples at 48 kHz. The small addend keeps a product just below a
            // whole number from losing a sample.
            const auto preDelay = size_t (0.009375 * scene.sampleRate + 1e-3);
            auto output = input;

            for (size_t i = 0; i < input.channels[0].size(); ++i)
            {
                float wet[2] = {};

                // For early samples the subtraction wraps around, but the condition drops them
                // before the index is used. The send counts at the time a sample went in, the
                // volume when it comes out.
                for (int c = 0; c < 2; ++c)
                    for (const auto tap : { size_t (0), echo })
                        if (const auto then = i - preDelay - tap; i >= preDelay + tap)
                            wet[c] += response.channels[c][tap] * input.channels[c][then] *
                                      scene.at (0, then);

                // A width of 0.25 keeps the sum of both channels and halves their difference.
                for (int c = 0; c < 2; ++c)
                    output.channels[c][i] = (0.75f * wet[c] + 0.25f * wet[1 - c]) * scene.at (1, i);
            }

            return output;
        },
        3e-4);
}

TEST (ReverbModule, takesEachBandFromItsReverb)
{
    PlayedReverb plugin;
    plugin.splitIntoThree();
    plugin.modrix.split.highSlope.setIndex (2);
    for (const auto band : { 0, 1 })
        setFlatWave (plugin.getSection (band, 1).lfo.wave, 0);
    // A response of one sample passes the sound on unchanged. With the volume of the lower bands
    // at 0, the tone at 240 Hz must vanish and the one at 12 kHz remain.
    plugin.loadWith (impulse (1));

    EXPECT_LT (getRms (plugin.play (tone (4000, 0.005)), 2000), 1e-3);
    EXPECT_NEAR (getRms (plugin.play (tone (4000, 0.25)), 2000), 0.35, 0.01);
}

TEST (ReverbModule, keepsTheChainAwakeForWhatWaitsInPreDelayAndResponse)
{
    auto response = steady (33001, 0);
    response.channels[0].back() = response.channels[1].back() = 1;

    PlayedReverb plugin (22050, 1);
    plugin.band.delaySync.setValue (Defs::ReverbDelaySync::Quarter);
    plugin.tempo = 40;
    plugin.loadWith (response);

    // A quarter note at a tempo of 40 lasts 1.5 s, or 33075 samples, and the only tap comes 33000
    // later. The chain has to stay awake through all that silence.
    EXPECT_NEAR (plugin.playAligned (impulse (70000)).channels[0][33075 + 33000], 1, 1e-4);

    plugin.play (steady (50000, 0));
    EXPECT_NE (plugin.instance.audioState.autoSuspendLevel.value, Defs::AutoSuspendLevel::Awake);
}

TEST (ReverbModule, clearsItsTailWhereTheVolumeReachesZero)
{
    for (const auto clears : { true, false })
    {
        PlayedReverb plugin;
        setSquareWave (plugin.band.volume.lfo.wave, 1, 0);
        plugin.band.volume.lfo.length.setIndex (4); // 6000 samples
        plugin.band.clearTailAtZeroOutput.setValue (clears);
        plugin.loadWith (steady (20000, 0.5f));
        plugin.beats = 0.01;

        auto input = impulse (12000);
        input.channels[0][7000] = input.channels[1][7000] = 0.5f;
        const auto output = plugin.playAligned (input).channels[0];

        // The impulse holds the output at 0.5 while the volume is 1. It is 0 from about sample
        // 2760 to 5760, and by 6500 it is back: only a tail that was not cleared still sounds. The
        // second impulse adds 0.5 * 0.5 = 0.25.
        EXPECT_NEAR (output[2000], 0.5, 1e-4);
        EXPECT_NEAR (output[6500], clears ? 0 : 0.5, 1e-4);
        EXPECT_NEAR (output[8000], clears ? 0.25 : 0.75, 1e-4);
    }
}

TEST (ReverbModule, showsTheSoundOnItsWayThroughTheResponse)
{
    PlayedReverb plugin;
    plugin.splitIntoThree(); // the other bands must leave the picture alone
    plugin.holdSection (0, 0.5f);
    plugin.holdSection (1, 0.75f);
    plugin.loadWith (steady (10190, 0.001f));
    auto& shared = plugin.instance.sharedObjects;
    const auto& columns = shared.impulseResponseLayer.channels[1];

    plugin.play (steady (1000));
    EXPECT_EQ (shared.impulseResponseLayer.writeEnd, 0);

    plugin.show();
    plugin.play (steady (5000));
    // Ten samples share a column, and the 1000 played before show() do not count.
    EXPECT_NEAR (shared.impulseResponseLayer.writeEnd, 500, 1);
    EXPECT_EQ (columns[10].max, 0.5f);
    EXPECT_EQ (shared.impulseResponseVolume.take(), 0.75f);

    // Twice as long: the picture is squeezed before the new response comes
    plugin.live.reverb.bands[Defs::Band::Mid].stretchFactor.setValue (1);
    plugin.play (steady (1));
    // At half the width, the 500 columns fit between 250 and 500, so column 200 is empty and
    // column 300 is not.
    EXPECT_EQ (columns[200].max, 0);
    EXPECT_EQ (columns[300].max, 0.5f);
}
