#pragma once

#include <cstddef>

/** How often this thread has allocated, resized or freed memory since it started. */
size_t heapCallsOfThisThread();

/** How often work does so: 0 is what the audio thread may run. */
template <typename Work>
size_t countHeapCalls (Work work)
{
    const auto before = heapCallsOfThisThread();
    work();
    return heapCallsOfThisThread() - before;
}
