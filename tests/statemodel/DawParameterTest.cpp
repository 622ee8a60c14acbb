#include "statemodel/DawParameter.h"
#include "ListeningHost.h"
#include "ToyState.h"

#include <gtest/gtest.h>

namespace
{
struct DawParameters : testing::Test
{
    DawParameters()
    {
        juce::Time::getMillisecondCounter();
        gain.connectWith (ParameterQuantification::cubase, state.bands[0].gain);
        shape.connectWith (ParameterQuantification::cubase, state.bands[0].shape);
        gain.addListener (&host);
        shape.addListener (&host);
    }

    static void waitForHold()
    {
        juce::Thread::sleep (1250);
        juce::Time::getMillisecondCounter();
    }

    ToyState state;
    TaskQueue queue;
    DawParameterUpdateFactory updates { queue, 2 };
    ParameterOwner owner;
    DawParameter &gain = owner.add ("Gain", updates), &shape = owner.add ("Shape", updates);
    ListeningHost host;
};
} // namespace

TEST_F (DawParameters, writeTheHostsLatestValueAtTheNextDrain)
{
    for (int i = 0; i < 20; ++i)
        gain.setValue (float (i) / 20);
    shape.setValue (0.76f);

    EXPECT_EQ (state.bands[0].gain.value, 0.5f);
    queue.drain();
    EXPECT_EQ (state.bands[0].gain.value, 0.95f);
    EXPECT_EQ (state.bands[0].shape.value, ToyShape::Square);
    EXPECT_EQ (host.takeHeard(), ""); // nothing that it does not know

    gain.setValue (7);
    queue.drain();
    EXPECT_EQ (state.bands[0].gain.value, 1);
}

TEST_F (DawParameters, reportEditsInsideGestures)
{
    auto& value = state.bands[0].gain;

    value.setValue (0.25f, { Zone::User });
    EXPECT_EQ (host.takeHeard(), "( 0.25 )");

    value.beginGesture();
    value.setValue (0.5f, { Zone::User });
    value.setValue (0.75f, { Zone::User });
    value.endGesture();
    EXPECT_EQ (host.takeHeard(), "( 0.5 0.75 )");

    value.applyValue (1, { Zone::Load });
    EXPECT_EQ (host.takeHeard(), "1");
}

TEST_F (DawParameters, holdAnEditAgainstOldAutomation)
{
    auto& value = state.bands[0].gain;
    value.setValue (0.25f, { Zone::User });
    gain.setValue (0.1f);
    gain.setValue (0.125f);
    queue.drain();
    EXPECT_EQ (value.value, 0.25f);
    EXPECT_TRUE (gain.isReady (juce::Time::getMillisecondCounter() + 25u * 24 * 3600 * 1000));

    waitForHold();
    queue.drain();
    EXPECT_EQ (value.value, 0.125f);
}

TEST_F (DawParameters, disabledOnesKeepTheirPeace)
{
    gain.enabled = false;
    gain.setValue (0.1f);
    queue.drain();
    EXPECT_EQ (state.bands[0].gain.value, 0.5f);

    state.bands[0].gain.setValue (0.9f, { Zone::User });
    EXPECT_EQ (host.takeHeard(), "");
    EXPECT_EQ (gain.getBoundValue(), 0.9f); // what the host has to be told afterwards

    state.bands[0].gain.applyValue (0.5f, { Zone::Load });
    EXPECT_EQ (host.takeHeard(), "0.5");
}

TEST_F (DawParameters, canBeDisabledAtAnyTime)
{
    auto& value = state.bands[0].gain;
    value.beginGesture();
    gain.setValue (0.1f); // held until the user has finished
    queue.drain();
    gain.enabled = false;
    value.endGesture();
    EXPECT_EQ (host.takeHeard(), "( )"); // a gesture without an end would block the host's playback

    waitForHold();
    queue.drain();
    EXPECT_EQ (value.value, 0.5f);
}

TEST (ParameterQuantification, mapsStepsAsEitherHostExpects)
{
    struct Case
    {
        const ParameterQuantification& quantification;
        float value;
        int index;
        float back;
    };
    const Case cases[] = {
        { ParameterQuantification::cubase, 0.74f, 1, 0.5f },
        { ParameterQuantification::cubase, 0.76f, 2, 1 },
        { ParameterQuantification::legacy, 0.66f, 1, 1 / 3.0f },
        { ParameterQuantification::legacy, 0.67f, 2, 1 },
        { ParameterQuantification::legacy, 5, 2, 1 },
        { ParameterQuantification::cubase, -5, 0, 0 },
    };

    for (const auto& c : cases)
    {
        EXPECT_EQ (c.quantification.toIndex (c.value, 3), c.index) << c.value;
        EXPECT_EQ (c.quantification.toNormalised (c.index, 3), c.back) << c.value;
    }
}
