#pragma once

#include <cstddef>
#include <cstdlib>

// Elsewhere the system's function can't be replaced, or a sanitizer has done so already
#if defined(__GLIBC__) && ! defined(__SANITIZE_ADDRESS__) && ! defined(__SANITIZE_THREAD__)
#define CAN_COUNT_LOCKS

/** How often this thread has locked a mutex since it started, JUCE's critical sections included. */
size_t locksOfThisThread();

#endif
