#pragma once

/** How many values an enumeration has, counted from 0. It is specialised beside each enumeration
    that is kept in the state:
        template <>
        inline constexpr int numValues<Defs::Band> = 3; */
template <typename E>
inline constexpr int numValues = 0;
