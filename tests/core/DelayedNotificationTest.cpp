/*
 * Checks when a notification is shown and removed, by advancing it in blocks of 64 against a limit
 * of 100 and draining the queue that carries its events to the display.
 */
#include "core/DelayedNotification.h"

#include "core/Events.h"

#include <gtest/gtest.h>

TEST (DelayedNotification, appearsWhenNothingHappensForTooLong)
{
    struct Display : EventResponder
    {
        void respond (const Event& event) override
        {
            log << (event.id == EventId::ShowNotification ? "show " : "remove ") << event.value;
        }

        juce::String log;
    };

    TaskQueue queue;
    EventFactory events;
    Display display;
    events.attachTo (queue);
    events.addResponder (display, EventId::ShowNotification);
    events.addResponder (display, EventId::RemoveNotification);
    DelayedNotification notification (events, 1);

    const auto play = [&] (int numBlocks, bool isEnabled = true, bool isPlaying = true) {
        for (int i = 0; i < numBlocks; ++i)
            notification.advance (64, isEnabled, isPlaying, 100);
        queue.drain();
        return std::exchange (display.log, {});
    };

    // Two blocks are not yet enough, and the third brings the notification. It is shown once,
    // however long it goes on.
    EXPECT_EQ (play (2), "");
    EXPECT_EQ (play (1, true, false), ""); // a pause starts the time again
    EXPECT_EQ (play (2), "");
    EXPECT_EQ (play (10), "show 1");

    notification.silence();
    EXPECT_EQ (play (10), "remove 1");
    // A silenced notification stays away until it has been disabled for a while, or until
    // restart() is called.
    EXPECT_EQ (play (1, false), "");
    EXPECT_EQ (play (3), "show 1");
    EXPECT_EQ (play (2, false), "remove 1");

    notification.silence();
    notification.restart();
    EXPECT_EQ (play (3), "show 1");
}
