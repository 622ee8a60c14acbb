#pragma once

#include "core/Recycler.h"

#include <array>
#include <juce_core/juce_core.h>
#include <mutex>

/** What parts of an instance tell each other beside the state. */
enum class EventId {
    Tip,   // the text to show, or none
    Error, // the text to show
    UpdateAvailable,
    ShowNotification,   // the value says which
    RemoveNotification, // the value says which
    OpenMidiSettings
};

constexpr auto numEventIds = size_t (EventId::OpenMidiSettings) + 1;

struct Event
{
    Event (EventId eventId, int eventValue = 0) : id (eventId), value (eventValue) {}
    Event (EventId eventId, juce::String eventText) : id (eventId), text (std::move (eventText)) {}

    EventId id;
    int value = 0;
    juce::String text;
};

struct EventListener
{
    virtual ~EventListener() = default;
    virtual void respond (const Event&) = 0;
};

using EventResponder = AbstractBroadcaster<EventListener>::Listener;

/** Carries events from any thread to their responders on the message thread, when that drains its
    task queue. Errors wait while there is nobody to show them. */
struct EventFactory : Service, private AbstractBroadcaster<TaskQueueListener>::Listener
{
    /** Before, and after the queue has closed, errors are kept and other events dropped. */
    void attachTo (TaskQueue& taskQueue);

    /** Takes a lock: not for the audio thread. */
    void send (const Event&);

    /** Sends ShowNotification or RemoveNotification without a lock or memory. Of the calls for one
        kind between two drains only the last counts. */
    void setNotification (int kind, bool isShown);
    static constexpr int maxNotificationKinds = 8;

    /** Message thread. The responder leaves by itself when it is destroyed. */
    void addResponder (EventResponder&, EventId);

    /** Whoever shows errors calls stopCollecting() when ready, and startCollecting() at its end. */
    void startCollecting();
    void stopCollecting();

private:
    struct Dispatch : TaskQueue::Task
    {
        void run() override { factory->deliver (event); }
        void releaseContent() { event.text = {}; }

        EventFactory* factory = nullptr;
        Event event { EventId::Tip };
    };

    enum class Notice { Unchanged, Shown, Removed };

    void queueDrained() override;
    void queueCloses() override;
    void deliver (const Event&);
    void post (const Event&);

    std::mutex sending; // guards what follows; held only for a copy and a post
    TaskQueue* queue = nullptr;
    bool isCollecting = true;
    std::vector<Event> errors;
    Recycler<Dispatch> dispatches { 512 };

    std::array<std::atomic<Notice>, maxNotificationKinds> notices {}; // by their kind
    std::array<AbstractBroadcaster<EventListener>, numEventIds> responders;
};
