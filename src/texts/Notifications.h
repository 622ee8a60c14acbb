#pragma once

#include "core/Events.h"

/** What the user is told in one line while it lasts, raised and cleared by events. */
enum class NotificationKind {
    NoAudioTriggers,
    NoMidiTriggers,
    GlobalSidechainActive,
    GlobalSidechainInactive,
    LatencyChanged,
    MissingNoise
};

juce::String notificationText (NotificationKind);

struct NotificationsListener
{
    virtual ~NotificationsListener() = default;
    virtual void notificationsChanged() = 0;
};

/** The notifications that hold, also those that were raised while there is no editor. */
struct Notifications : Service, AbstractBroadcaster<NotificationsListener>, private EventResponder
{
    explicit Notifications (EventFactory&);

    /** The last one is the most important, and the only one to show. */
    std::vector<NotificationKind> current;

private:
    void respond (const Event&) override;
};
