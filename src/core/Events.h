#pragma once

#include "core/Recycler.h"

#include <array>
#include <juce_core/juce_core.h>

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

    void send (const Event&);

    /** Message thread. The responder leaves by itself when it is destroyed. */
    void addResponder (EventResponder&, EventId);

    /** Whoever shows errors calls stopCollecting() when ready, and startCollecting() at its end. */
    void startCollecting();
    void stopCollecting();

private:
    struct Dispatch : TaskQueue::Task
    {
        void run() override { factory->deliver (event); }
        void releaseContent() { event.text = {}; } // now: its next user may be the audio thread

        EventFactory* factory = nullptr;
        Event event { EventId::Tip };
    };

    void queueCloses() override;
    void deliver (const Event&);
    void post (const Event&);

    std::mutex sending; // guards what follows; held only for a copy and a post
    TaskQueue* queue = nullptr;
    bool isCollecting = true;
    std::vector<Event> errors;

    std::array<AbstractBroadcaster<EventListener>, numEventIds> responders;
    Recycler<Dispatch> dispatches { 512 };
};
