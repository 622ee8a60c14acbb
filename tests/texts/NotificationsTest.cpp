/*
 * Sends show and remove events through a queue and follows which notification ends up at the back
 * of the current ones, which is the one on show. A listener counts the changes.
 */
#include "texts/Notifications.h"

#include <gtest/gtest.h>

namespace
{
struct Counter : AbstractBroadcaster<NotificationsListener>::Listener
{
    void notificationsChanged() override { ++count; }
    int count = 0;
};
} // namespace

TEST (Notifications, showTheMostImportantAndThenTheNewest)
{
    using Kind = NotificationKind;

    EventFactory events;
    TaskQueue queue;
    events.attachTo (queue);
    Notifications notifications (events);
    Counter counter;
    notifications.addListener (counter);

    const auto shownAfter = [&] (EventId id, Kind kind) {
        events.send ({ id, int (kind) });
        // Delivers the event; before this the notifications would still be the old ones.
        queue.drain();
        return notifications.current.back();
    };

    constexpr auto show = EventId::ShowNotification;
    constexpr auto remove = EventId::RemoveNotification;

    EXPECT_EQ (shownAfter (show, Kind::MissingNoise), Kind::MissingNoise);
    EXPECT_EQ (shownAfter (show, Kind::NoAudioTriggers), Kind::NoAudioTriggers);
    EXPECT_EQ (shownAfter (show, Kind::GlobalSidechainActive), Kind::NoAudioTriggers);
    EXPECT_EQ (notificationText (notifications.current.back()), "No audio triggers found");
    EXPECT_EQ (shownAfter (show, Kind::LatencyChanged), Kind::LatencyChanged);
    EXPECT_EQ (shownAfter (show, Kind::MissingNoise), Kind::LatencyChanged);
    // MissingNoise was sent twice but is listed once.
    EXPECT_EQ (notifications.current.size(), 4u);
    EXPECT_EQ (shownAfter (remove, Kind::LatencyChanged), Kind::NoAudioTriggers);
    EXPECT_EQ (shownAfter (remove, Kind::NoAudioTriggers), Kind::GlobalSidechainActive);
    // Five shows and two removals, including the repeated show.
    EXPECT_EQ (counter.count, 7);

    shownAfter (remove, Kind::LatencyChanged);
    // Removing what is no longer there notifies nobody.
    EXPECT_EQ (counter.count, 7);
}
