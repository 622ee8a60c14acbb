#pragma once

#include <vector>

/** The maximum of a stream's newest values, for any window up to a longest one, at a cost that
    grows with the window's logarithm. */
struct SlidingMaxTree
{
    explicit SlidingMaxTree (int longestWindow = 1) { resize (longestWindow); }

    void resize (int longestWindow);
    void clear();

    /** Negative values and NaN count as 0. */
    void push (float value);

    /** The maximum of the newest n values; 0 where fewer have been pushed. */
    float getMax (int n) const;

    // Level 0 is a ring of the newest values; each node of a higher level is the maximum of two
    // below it. The levels follow each other.
    std::vector<float> nodes;
    int width = 1;
    int writePosition = 0;
};
