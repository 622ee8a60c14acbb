#pragma once

#include "core/TaskQueue.h"

#include <memory>

/** A pool of tasks of type T, which return to it when their queue has done with them. Nothing
    waits or frees; taking allocates only when more tasks than ever are on their way.

    T has a member function releaseContent(), which gives up what a task carries before it
    returns. The pool outlives its tasks. */
template <typename T>
struct Recycler
{
    explicit Recycler (int initialSize) { addTasks (initialSize); }

    /** A task as its last user left it. Belongs to one thread at a time. */
    T& take()
    {
        if (free == nullptr)
            free = returned.takeAll();
        if (free == nullptr)
            addTasks (64);

        auto* const task = free;
        free = task->next;
        return static_cast<T&> (*task);
    }

private:
    struct Element final : T
    {
        void dispose() override
        {
            T::releaseContent();
            pool->returned.add (*this);
        }

        Recycler* pool = nullptr;
    };

    /** Thousands of tasks belong to an instance: one by one they would take long to make. */
    void addTasks (int count)
    {
        slabs.push_back (std::make_unique<Element[]> (size_t (count)));

        for (auto i = count; --i >= 0;)
        {
            auto& element = slabs.back()[size_t (i)];
            element.pool = this;
            element.next = free;
            free = &element;
        }
    }

    TaskQueue::Task* free = nullptr;
    TaskQueue::Inbox returned;
    std::vector<std::unique_ptr<Element[]>> slabs;
};
