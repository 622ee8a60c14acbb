/*
 * Checks that setting the resonance LFO speed of one filter band moves the other two while their
 * link is on, in the user's tree and in the audio tree, and that the host hears of it through the
 * right parameter. The fixture ties three host parameters to the speeds of the audio tree and runs
 * one BandLinking on each tree. The tests edit a tree, then drain the queues through getSpeeds()
 * or read what the listening hosts have noted.
 */
#include "pluginstate/BandLinking.h"

#include "TwoSides.h"
#include "core/AllocationCounter.h"
#include "statemodel/DawParameter.h"
#include "statemodel/ListeningHost.h"

namespace
{
struct BandLinkings : testing::Test
{
    BandLinkings()
    {
        juce::Time::getMillisecondCounter();

        for (int band = 0; band < 3; ++band)
        {
            parameters[band]->connectWith (ParameterQuantification::cubase,
                                           getLfo (sides.audio, band).speed, &sides.userUpdates);
            parameters[band]->addListener (&hosts[band]);
        }

        // Comes last, after the parameters are connected, whereas audioLinking already exists when
        // this body starts.
        userLinking.emplace (sides.user, &updates);
    }

    static ModrixLfoState& getLfo (PluginState& state, int band)
    {
        return state.filter.bands[Defs::Band (band)].resonance.lfo;
    }

    /** The speeds of all bands, when both sides agree. */
    std::array<float, 3> getSpeeds()
    {
        sides.exchange();
        std::array<float, 3> speeds;

        for (int band = 0; band < 3; ++band)
        {
            speeds[size_t (band)] = getLfo (sides.user, band).speed.value;
            EXPECT_EQ (getLfo (sides.audio, band).speed.value, speeds[size_t (band)]);
        }

        return speeds;
    }

    using Speeds = std::array<float, 3>;

    TwoSides sides;
    BoolState& link = sides.user.filter.linkLfosInSections[1];
    DawParameterUpdateFactory updates { sides.audioQueue, 3 };
    ParameterOwner owner;
    DawParameter* const parameters[3] { &owner.add ("Low", updates), &owner.add ("Mid", updates),
                                        &owner.add ("High", updates) };
    ListeningHost hosts[3];
    BandLinking audioLinking { sides.audio };
    std::optional<BandLinking> userLinking;
};
} // namespace

TEST_F (BandLinkings, copyWhatTheUserAndTheHostSet)
{
    getLfo (sides.user, 0).speed.setValue (0.25f);
    getLfo (sides.user, 0).smoothing.setValue (0.125f);
    EXPECT_EQ (getSpeeds(), (Speeds { 0.25f, 0.25f, 0.25f }));
    EXPECT_EQ (getLfo (sides.user, 1).smoothing.value, 0.4f); // goes with the band's wave

    // Whatever a host edit sets off on the audio tree during this call has to do without the heap.
    const auto heapCalls =
        countHeapCalls ([&] { getLfo (sides.audio, 1).speed.setValue (0.75f, { Zone::Host }); });
    EXPECT_EQ (heapCalls, 0u);
    EXPECT_EQ (getSpeeds(), (Speeds { 0.75f, 0.75f, 0.75f }));

    link.setValue (false);
    getLfo (sides.user, 2).speed.setValue (0.5f);
    EXPECT_EQ (getSpeeds(), (Speeds { 0.75f, 0.75f, 0.5f }));
}

TEST_F (BandLinkings, startFromTheBandThatIsSeen)
{
    // Unlinked first, or the speeds set below would be copied over each other and all bands would
    // end at 0.75.
    link.setValue (false);

    // With the split at 0.5 the selected low band counts, so all bands get 0.125; at 0 the mid
    // band's 0.75 wins.
    for (const auto lowSplit : { 0.5f, 0.0f }) // without a low band, the mid band is seen
    {
        sides.user.filter.split.lowFrequencyParameter.setValue (lowSplit);
        sides.user.filter.split.selectedBand.setValue (Defs::Band::Low);
        getLfo (sides.user, 0).speed.setValue (0.125f);
        getLfo (sides.user, 1).speed.setValue (0.75f);

        link.setValue (true);
        const auto expected = lowSplit > 0 ? 0.125f : 0.75f;
        EXPECT_EQ (getSpeeds(), (Speeds { expected, expected, expected }));
        link.setValue (false);
    }
}

TEST_F (BandLinkings, letTheHostAutomateTheMidBandAlone)
{
    // While linked, the low band's own parameter has no say: its 1 is dropped and the speeds keep
    // their 0.5.
    parameters[0]->setValue (1);
    EXPECT_EQ (getSpeeds(), (Speeds { 0.5f, 0.5f, 0.5f }));

    auto& speed = getLfo (sides.user, 0).speed;
    speed.beginGesture();
    speed.setValue (0.25f);
    speed.endGesture();
    EXPECT_EQ (hosts[0].takeHeard(), "");
    // A drag on the low band is reported as the mid band's: gesture start, value and end.
    EXPECT_EQ (hosts[1].takeHeard(), "( 0.25 )");

    // From now on the host plays what it believes: it has to know the speed
    link.setValue (false);
    EXPECT_EQ (hosts[0].takeHeard(), "( 0.25 )");
    EXPECT_EQ (hosts[1].takeHeard(), "");
    EXPECT_EQ (hosts[2].takeHeard(), "( 0.25 )");
}

TEST_F (BandLinkings, endADragThatALoadHasUnlinked)
{
    const auto loaded = std::make_shared<PluginState> (sides.preferences);
    loaded->filter.linkLfosInSections[1].setValue (false);

    auto& speed = getLfo (sides.user, 0).speed;
    speed.beginGesture();
    sides.userUpdates.load (loaded);
    speed.endGesture();
    // The drag began as a gesture of the mid parameter, so its end has to reach that parameter
    // even though the link went off in between; with no value set, the host hears just the two
    // brackets.
    EXPECT_EQ (hosts[1].takeHeard(), "( )");
}

TEST_F (BandLinkings, leaveLoadedBandsAsTheyAre)
{
    const auto loaded = std::make_shared<PluginState> (sides.preferences);
    loaded->filter.linkLfosInSections[1].setValue (false);
    getLfo (*loaded, 2).speed.setValue (1);

    sides.userUpdates.load (loaded);
    EXPECT_EQ (getSpeeds(), (Speeds { 0.5f, 0.5f, 1 }));
    EXPECT_EQ (hosts[0].takeHeard(), "");
    EXPECT_EQ (hosts[2].takeHeard(), "1"); // no gesture: nobody records a load
}
