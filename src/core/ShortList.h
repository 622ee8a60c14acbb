#pragma once

#include <cstddef>
#include <initializer_list>

/** A list for tables that the compiler fills. One item too many doesn't compile. */
template <typename T, size_t capacity>
struct ShortList
{
    constexpr ShortList() = default;

    constexpr ShortList (std::initializer_list<T> list)
    {
        for (const auto& item : list)
            add (item);
    }

    constexpr void add (const T& item) { items[count++] = item; }

    constexpr const T* begin() const { return items; }
    constexpr const T* end() const { return items + count; }
    constexpr size_t size() const { return count; }

private:
    T items[capacity] {};
    size_t count = 0;
};
