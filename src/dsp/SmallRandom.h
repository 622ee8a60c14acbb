#pragma once

#include <cstdint>

/** Random numbers that are cheap enough for every sample, and the same from the same state. */
struct SmallRandom
{
    int32_t nextInt() { return int32_t (state = state * 214013 + 2531011); }

    /** From -1 to 1. */
    float nextFloat() { return float (nextInt()) * 0x1p-31f; }

    uint32_t state = 0;
};
