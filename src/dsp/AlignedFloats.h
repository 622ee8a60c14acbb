#pragma once

#include <cstddef>
#include <new>
#include <vector>

/** Begins every array on a cache line, so that no wide register is loaded from two. */
template <typename T>
struct CacheLineAllocator
{
    using value_type = T;

    CacheLineAllocator() = default;
    template <typename U>
    CacheLineAllocator (const CacheLineAllocator<U>&)
    {
    }

    T* allocate (size_t n)
    {
        return static_cast<T*> (::operator new (n * sizeof (T), std::align_val_t (64)));
    }
    void deallocate (T* p, size_t) { ::operator delete (p, std::align_val_t (64)); }

    bool operator== (const CacheLineAllocator&) const { return true; }
    bool operator!= (const CacheLineAllocator&) const { return false; }
};

using AlignedFloats = std::vector<float, CacheLineAllocator<float>>;
