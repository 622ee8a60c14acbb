/*
 * Counts how deep the owning thread has locked a recursive mutex, so that the outermost unlock()
 * can run the waiting calls once the mutex is free.
 */
#include "statemodel/StateLock.h"

void StateLock::lock()
{
    mutex.lock();
    ++depth;
}

bool StateLock::try_lock()
{
    if (! mutex.try_lock())
        return false;

    ++depth;
    return true;
}

void StateLock::unlock()
{
    decltype (waitingCalls) calls;

    // Taken out while the mutex is still held, as other threads may add calls right after.
    if (--depth == 0)
        calls.swap (waitingCalls);
    mutex.unlock();

    for (const auto& call : calls)
        call();
}

void StateLock::callUnlocked (std::function<void()> call)
{
    // If this thread held no lock before, the guard's own unlock() runs the call as this function
    // returns.
    const std::lock_guard hold (*this);
    waitingCalls.push_back (std::move (call));
}
