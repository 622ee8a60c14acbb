#pragma once

#include "core/Broadcaster.h"
#include "core/Service.h"

#include <atomic>

struct TaskQueueListener
{
    virtual ~TaskQueueListener() = default;
    virtual void queueDrained() {}
    virtual void queueCloses() {}
};

/** The way by which work reaches the thread that owns a state tree: any thread posts tasks, the
    owner drains the queue and runs them there, in the order in which they were posted. Neither
    waits for the other, and neither allocates: the tasks themselves form the list. */
struct TaskQueue : Service
{
    struct Task
    {
        Task() = default;
        Task (const Task&) = delete;
        Task& operator= (const Task&) = delete;
        virtual ~Task() = default;

        virtual void run() = 0;

        /** Called when the task has run or was discarded; a pooled one returns to its pool. */
        virtual void dispose() { delete this; }

        Task* next = nullptr; // belongs to the list that holds the task
    };

    /** Tasks that any thread leaves and one thread takes. */
    struct Inbox
    {
        void add (Task& task);

        /** All of them, the last added first. */
        Task* takeAll() { return last.exchange (nullptr, std::memory_order_acquire); }

        std::atomic<Task*> last { nullptr };
    };

    /** Discards what is left. */
    ~TaskQueue() override;

    void post (Task& task) { inbox.add (task); }

    /** Runs what was posted, also by the tasks themselves. Belongs to one thread at a time. */
    void drain();

    AbstractBroadcaster<TaskQueueListener> listeners;

private:
    Task* takeNext();

    Inbox inbox;
    Task* oldest = nullptr; // taken from the inbox and put in order
};
