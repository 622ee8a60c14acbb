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

/** The inbox of one thread, open to all others. Tasks run first come, first served, whenever that
    thread drains it. Nobody waits and nobody allocates: the tasks themselves form the list. */
struct TaskQueue : Service
{
    struct Task
    {
        Task() = default;
        Task (const Task&) = delete;
        Task& operator= (const Task&) = delete;
        virtual ~Task() = default;

        virtual void run() = 0;

        /** The end of every task, run or not. Pools override it to take theirs back. */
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
