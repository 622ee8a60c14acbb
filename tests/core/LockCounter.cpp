/*
 * Counts the mutex locks of each thread by stepping in front of pthread_mutex_lock and passing
 * every call on.
 */
#include "core/LockCounter.h"

#ifdef CAN_COUNT_LOCKS

#include <dlfcn.h>
#include <pthread.h>

namespace
{
thread_local size_t locks = 0;
}

size_t locksOfThisThread() { return locks; }

extern "C" int pthread_mutex_lock (pthread_mutex_t* mutex) noexcept
{
    static auto* const next = dlsym (RTLD_NEXT, "pthread_mutex_lock");
    ++locks;
    return reinterpret_cast<int (*) (pthread_mutex_t*)> (next) (mutex);
}

#endif
