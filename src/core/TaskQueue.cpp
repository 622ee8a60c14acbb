/*
 * Collects tasks from many threads in a lock-free stack, which the draining thread reverses to run
 * them in the order of posting.
 */
#include "core/TaskQueue.h"

void TaskQueue::Inbox::add (Task& task)
{
    task.next = last.load (std::memory_order_relaxed);

    // A failed exchange stores the current head in task.next, so the retry is linked already.
    while (! last.compare_exchange_weak (task.next, &task, std::memory_order_release,
                                         std::memory_order_relaxed))
        ;
}

TaskQueue::~TaskQueue()
{
    listeners.broadcast ([] (auto& listener) { listener.queueCloses(); });

    while (auto* task = takeNext())
        task->dispose();
}

void TaskQueue::drain()
{
    while (auto* task = takeNext())
    {
        task->run();
        task->dispose();
    }

    listeners.broadcast ([] (auto& listener) { listener.queueDrained(); });
}

TaskQueue::Task* TaskQueue::takeNext()
{
    // Refilled only when empty, so earlier tasks stay ahead. The inbox gives C, B, A; this leaves
    // A, B, C.
    if (oldest == nullptr)
    {
        for (auto* task = inbox.takeAll(); task != nullptr;)
        {
            auto* const earlier = task->next;
            task->next = oldest;
            oldest = task;
            task = earlier;
        }
    }

    auto* const task = oldest;

    if (task != nullptr)
        oldest = task->next;

    return task;
}
