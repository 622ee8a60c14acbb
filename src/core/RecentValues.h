#pragma once

#include <cstddef>

/** The newest values of a stream, counted from the oldest. When it is full, the oldest one goes. */
template <typename T, int capacity>
struct RecentValues
{
    void push (const T& value)
    {
        if (count == capacity)
            dropOldest (1);
        values[(first + count++) % capacity] = value;
    }

    void dropOldest (int n)
    {
        first = (first + n) % capacity;
        count -= n;
    }

    void clear() { count = 0; }

    T& operator[] (int i) { return values[(first + i) % capacity]; }
    const T& operator[] (int i) const { return values[(first + i) % capacity]; }
    T& newest() { return (*this)[count - 1]; }

    int count = 0, first = 0;
    T values[size_t (capacity)] = {};
};
