#pragma once

#include <functional>
#include <mutex>
#include <vector>

/** Guards the message side's tree: hosts save and restore it on any thread. Every change takes it,
    so that the message thread needs it only to keep a longer piece of work together.

    Hosts hold locks of their own while they wait for this one, so nobody calls a host with it. */
struct StateLock
{
    void lock();
    bool try_lock();
    void unlock();

    /** Calls at once, or when this thread lets go of the lock. */
    void callUnlocked (std::function<void()> call);

private:
    std::recursive_mutex mutex;
    int depth = 0;
    std::vector<std::function<void()>> waitingCalls;
};
