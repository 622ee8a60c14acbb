/*
 * Exercises the Delay, Limiter and Shift processors, which the plug-in itself doesn't run.
 * LoneBand joins a client to a hand-made mid band and plays through it without the plug-in's
 * chain; Shift is called on its own. Settings may change between two plays, because each play
 * prepares and resets the band first.
 */
#include "audio/BandSplitter.h"
#include "modrixes/clients/DelayModrixModulation.h"
#include "modrixes/clients/LimiterModrixModulation.h"
#include "modrixes/clients/PlayedModule.h"
#include "modrixes/clients/ShiftModrixModulation.h"

namespace
{
/** The mid band of a module that the plug-in makes no processor for. Its waves stay at their tops.
 */
template <typename Client, typename State>
struct LoneBand
{
    explicit LoneBand (State PluginState::*member) : modrix (plugin.instance.audioState.*member)
    {
        band.client = std::make_unique<Client> (band, state);

        for (auto* section : state.sections)
            setFlatWave (section->lfo.wave, 1);
    }

    StereoSignal play (const StereoSignal& input)
    {
        split.prepare (48000);
        band.prepare (48000);
        band.reset();

        return processInBlocks (input, 500, [&] (StereoPort& audio, int, int n) {
            band.beginRange (0);
            band.process (audio, n);
            band.endRange (n, false);
        });
    }

    // The order matters: members are built from top to bottom, and the later ones refer to the
    // earlier. state is a reference, since decltype of a subscript gives one, so the tests edit
    // the very state that the client reads.
    PlayedPlugin plugin;
    State& modrix;
    decltype (modrix.bands[Defs::Band::Mid]) state = modrix.bands[Defs::Band::Mid];
    BandSplitControls split { modrix.split };
    ModrixBand band { plugin.instance.modrixContext, modrix, Defs::Band::Mid, split };
};
} // namespace

TEST (UnofferedModules, haveNoProcessor)
{
    PlayedPlugin plugin;

    for (const auto& config : getModrixConfigs())
        EXPECT_EQ (plugin.instance.chain.modrixes[size_t (config.modrixId)] != nullptr,
                   config.available);
}

TEST (UnofferedModules, delayEchoesAtItsNoteLength)
{
    LoneBand<DelayModrixModulation, DelayModrixState> delay (&PluginState::delay);
    delay.state.delayTimeCenter.setIndex (4); // 6000 samples
    delay.state.feedback.setValue (0);
    delay.state.modulationIntensity.setValue (0.5f);
    delay.state.stereoOffset.setValue (1);

    auto expected = steady (20000, 0);
    // The modulation and the stereo offset together put the echoes at 1.5 and 3 times the 6000
    // samples.
    expected.channels[0][9000] = expected.channels[1][18000] = 1;
    EXPECT_TRUE (delay.play (impulse (20000)) == expected);

    // Each echo changes sides, and passes both filters: 6 dB off at their cutoff, 659 Hz
    delay.state.modulationIntensity.setValue (0);
    delay.state.stereoOffset.setValue (0.5f);
    delay.state.pingPong.setValue (true);
    delay.state.feedback.setValue (0.5f);
    delay.state.feedbackLp.setValue (0.5f);
    delay.state.feedbackHp.setValue (0.5f);

    const auto echoes = delay.play (impulse (17000));
    const auto omega = juce::MathConstants<double>::twoPi * 659.255 / 48000;
    // The signal ends before a third echo at 18000. The first, on the right, keeps 0.5 at the
    // cutoff; the second, on the left, is halved by the feedback and once more by the filters: 0.5
    // * 0.5 * 0.5 = 0.125.
    EXPECT_NEAR (std::abs (responseAt (echoes.channels[1], omega)), 0.5, 1e-3);
    EXPECT_NEAR (std::abs (responseAt (echoes.channels[0], omega)), 0.125, 1e-3);
}

TEST (UnofferedModules, limiterKeepsWithinItsThreshold)
{
    LoneBand<LimiterModrixModulation, LimiterModrixState> limiter (&PluginState::limiter);
    limiter.state.threshold.setValue (0.9f);
    const auto quiet = limiter.play (tone (9000, 0.01, 0.1f));
    const auto loud = limiter.play (tone (9000, 0.01, 4));

    // Measured from sample 4000 on, to leave out the start. A threshold of 0.9 means a peak of 0.5
    // here, so the quiet tone has to keep its level.
    EXPECT_NEAR (getPeak (quiet, 4000), 0.1, 1e-3);
    EXPECT_NEAR (getPeak (loud, 4000), 0.5, 0.01);
}

TEST (UnofferedModules, shiftRestartsAllItsShiftersOnlyIfItSyncs)
{
    PlayedPlugin plugin;
    auto& state = plugin.document.shift.bands[Defs::Band::Mid];
    ShiftModrixModulation shift (state);
    shift.prepare (96000);

    auto& longest = shift.shifters.back();
    EXPECT_EQ (longest.networks[0].size(), 256u);
    EXPECT_EQ (longest.rings[1].samples.size(), 524288u);

    for (const auto syncs : { false, true })
    {
        // Uses the second channel of the last shifter, so that a restart which stops short of it
        // is noticed.
        longest.phases[1] = 0.5f;
        state.syncOnTrigger.setValue (syncs);
        shift.onTrigger();
        EXPECT_EQ (longest.phases[1], syncs ? 0 : 0.5f);
    }
}
