/*
 * Passes events through a task queue to the responders for their id. Errors are kept back, up to a
 * limit, while collecting or without a queue, and stopCollecting posts them. Notifications go
 * another way: a flag for each kind, turned into an event when the queue has drained.
 */
#include "core/Events.h"

void EventFactory::attachTo (TaskQueue& taskQueue)
{
    taskQueue.listeners.addListener (*this);
    const std::lock_guard<std::mutex> lock (sending);
    queue = &taskQueue;
}

void EventFactory::queueCloses()
{
    const std::lock_guard<std::mutex> lock (sending);
    queue = nullptr;
}

void EventFactory::send (const Event& event)
{
    const std::lock_guard<std::mutex> lock (sending);
    post (event);
}

void EventFactory::setNotification (int kind, bool isShown)
{
    // Takes no lock. The last call before a drain wins: shown and then removed delivers just the
    // removal.
    notices[size_t (kind)] = isShown ? Notice::Shown : Notice::Removed;
}

void EventFactory::queueDrained()
{
    for (int kind = 0; kind < maxNotificationKinds; ++kind)
        if (const auto notice = notices[size_t (kind)].exchange (Notice::Unchanged);
            notice != Notice::Unchanged)
            deliver (
                { notice == Notice::Shown ? EventId::ShowNotification : EventId::RemoveNotification,
                  kind });
}

// The caller holds the mutex. Without a queue, events other than errors are dropped.
void EventFactory::post (const Event& event)
{
    constexpr size_t maxErrors = 100;

    if (event.id == EventId::Error && (isCollecting || queue == nullptr))
    {
        if (errors.size() < maxErrors)
            errors.push_back (event);
    }
    else if (queue != nullptr)
    {
        auto& dispatch = dispatches.take();
        dispatch.factory = this;
        dispatch.event = event;
        queue->post (dispatch);
    }
}

void EventFactory::deliver (const Event& event)
{
    if (event.id == EventId::Error)
    {
        const std::lock_guard<std::mutex> lock (sending);

        // Sent before whoever shows errors went away
        if (isCollecting)
            return post (event);
    }

    // The lock is released by now, so a responder may send events itself.
    responders[size_t (event.id)].broadcast ([&] (auto& responder) { responder.respond (event); });
}

void EventFactory::addResponder (EventResponder& responder, EventId id)
{
    responders[size_t (id)].addListener (responder);
}

void EventFactory::startCollecting()
{
    const std::lock_guard<std::mutex> lock (sending);
    isCollecting = true;
}

void EventFactory::stopCollecting()
{
    const std::lock_guard<std::mutex> lock (sending);
    isCollecting = false;

    // The list is emptied first, since post may add to it again when there is no queue.
    for (const auto& error : std::exchange (errors, {}))
        post (error);
}
