/*
 * Keeps the raised notifications sorted by rising priority, as events add and remove them, and
 * tells the listeners. Texts and priorities come from one table.
 */
#include "texts/Notifications.h"

#include "texts/Texts.h"

namespace
{
struct NotificationType
{
    int priority;
    TextEntry Texts::*text;
};

// Indexed by NotificationKind, so the rows must follow the order of the enum; the assertion below
// checks only their number.
constexpr NotificationType types[] = {
    { 2, &Texts::tremloxNotificationNoAudioTriggersMessage },
    { 1, &Texts::tremloxNotificationNoMidiTriggersMessage },
    { 0, &Texts::tremloxNotificationGlobalSidechainActive },
    { 0, &Texts::tremloxNotificationGlobalSidechainInactive },
    { 3, &Texts::tremloxNotificationLatencyChanged },
    { 0, &Texts::tremloxNotificationMissingNoiseMessage },
};
static_assert (std::size (types) == size_t (NotificationKind::MissingNoise) + 1);
static_assert (std::size (types) <= EventFactory::maxNotificationKinds);
} // namespace

juce::String notificationText (NotificationKind kind)
{
    return (Texts::getInstance().*types[size_t (kind)].text).value();
}

Notifications::Notifications (EventFactory& events)
{
    events.addResponder (*this, EventId::ShowNotification);
    events.addResponder (*this, EventId::RemoveNotification);
}

void Notifications::respond (const Event& event)
{
    const auto kind = NotificationKind (event.value);
    const auto found = std::find (current.begin(), current.end(), kind);

    if (event.id == EventId::RemoveNotification)
    {
        // Removing what is not there ends without a broadcast, whereas raising a kind again leaves
        // the list alone but still broadcasts.
        if (found == current.end())
            return;
        current.erase (found);
    }
    else if (found == current.end())
    {
        // Behind its equals: of these the newest is shown.
        const auto isMoreImportant = [kind] (NotificationKind other) {
            return types[size_t (other)].priority > types[size_t (kind)].priority;
        };
        // Among priorities 0, 1 and 3, a new 2 goes before the 3.
        current.insert (std::find_if (current.begin(), current.end(), isMoreImportant), kind);
    }

    broadcast ([] (auto& listener) { listener.notificationsChanged(); });
}
