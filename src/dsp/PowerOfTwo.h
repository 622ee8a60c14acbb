#pragma once

/** The smallest power of two that is not below n. */
constexpr int powerOfTwoFrom (int n)
{
    int power = 1;
    while (power < n)
        power *= 2;
    return power;
}
