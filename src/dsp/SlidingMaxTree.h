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

    // A binary tree, stored level by level from the leaves up. The leaves take the incoming values
    // in turn, and every parent holds its larger child.
    std::vector<float> nodes;
    int width = 1;
    int writePosition = 0;
};
