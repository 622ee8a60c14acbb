#pragma once

#include "core/Events.h"
#include "definitions/Preferences.h"
#include "ui/TvComponent.h"
#include "ui/UiDomain.h"
#include "ui/UiDriver.h"

#include <gtest/gtest.h>

/** An empty window with all that components need, but no plug-in. Add what is tested to root. */
struct UiFixture : testing::Test, private EventResponder
{
    UiFixture()
    {
        events.attachTo (queue);
        events.addResponder (*this, EventId::Tip);

        window.setSize (1040, 635);
        root.addTo (window, window.getLocalBounds());
        domain.dialogs.initialise (window);
        window.addChildComponent (domain.menus);
        user.show (window);
    }

    /** What the components are bound to may be a member of a derived fixture. */
    void TearDown() override { root.deleteAllChildren(); }

    /** What the processor's timer does. */
    void tick()
    {
        queue.drain();
        ui.ticks.tick();
    }

    /** What a tip bar would show. */
    juce::String getTip()
    {
        queue.drain();
        return latestTip;
    }

    UiDriver user;
    EventFactory events;
    TaskQueue queue; // goes before the events, whose tasks it may still hold
    Preferences preferences;
    UiDomain domain { events, preferences, &user.pointer };
    UiContext& ui = domain.context;
    juce::Component window; // root, with the dialogs above it
    TvComponent root { ui };

private:
    void respond (const Event& event) override { latestTip = event.text; }

    juce::String latestTip;
};
