/*
 * Counts the heap calls of each thread by taking the place of malloc and its relatives under
 * glibc, or of operator new and delete elsewhere. Sanitizers bring their own malloc, so they get
 * the second way too.
 */
#include "core/AllocationCounter.h"

#include <cstdlib>
#include <new>

namespace
{
// Each thread has its own count, so other threads cannot disturb a measurement.
thread_local size_t heapCalls = 0;
}

size_t heapCallsOfThisThread() { return heapCalls; }

#if defined(__GLIBC__) && ! defined(__SANITIZE_ADDRESS__) && ! defined(__SANITIZE_THREAD__)

// Operator new ends here too.
extern "C" {
void* __libc_malloc (size_t);
void* __libc_calloc (size_t, size_t);
void* __libc_realloc (void*, size_t);
void* __libc_memalign (size_t, size_t);
void __libc_free (void*);

void* malloc (size_t size) noexcept
{
    ++heapCalls;
    return __libc_malloc (size);
}

void* calloc (size_t count, size_t size) noexcept
{
    ++heapCalls;
    return __libc_calloc (count, size);
}

void* realloc (void* block, size_t size) noexcept
{
    ++heapCalls;
    return __libc_realloc (block, size);
}

void* aligned_alloc (size_t alignment, size_t size) noexcept
{
    ++heapCalls;
    return __libc_memalign (alignment, size);
}

void free (void* block) noexcept
{
    // Freeing a null pointer does no work and is not counted.
    heapCalls += block != nullptr;
    __libc_free (block);
}
}

#else

// Elsewhere only what C++ allocates is seen.
void* operator new (size_t size)
{
    ++heapCalls;

    if (auto* block = std::malloc (size))
        return block;
    throw std::bad_alloc();
}

void* operator new (size_t size, const std::nothrow_t&) noexcept
{
    ++heapCalls;
    return std::malloc (size);
}

void operator delete (void* block) noexcept
{
    heapCalls += block != nullptr;
    std::free (block);
}

// This passes on to the plain delete, which counts, so that a block is counted once.
void operator delete (void* block, size_t) noexcept { operator delete (block); }

#endif
