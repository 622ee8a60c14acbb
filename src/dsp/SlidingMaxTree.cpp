#include "dsp/SlidingMaxTree.h"

#include "dsp/PowerOfTwo.h"

#include <algorithm>

void SlidingMaxTree::resize (int longestWindow)
{
    width = powerOfTwoFrom (longestWindow);
    nodes.assign (size_t (2 * width), 0.0f);
    writePosition = 0;
}

void SlidingMaxTree::clear()
{
    std::fill (nodes.begin(), nodes.end(), 0.0f);
    writePosition = 0;
}

void SlidingMaxTree::push (float value)
{
    value = value > 0 ? value : 0;

    auto* level = nodes.data();
    auto column = writePosition;
    level[column] = value;

    // A parent is complete, and of use, when its second child has been written.
    for (auto levelWidth = width; column % 2 != 0; levelWidth /= 2)
    {
        value = std::max (value, level[column - 1]);
        level += levelWidth;
        column /= 2;
        level[column] = value;
    }

    writePosition = (writePosition + 1) & (width - 1);
}

float SlidingMaxTree::getMax (int n) const
{
    auto result = 0.0f;
    auto end = writePosition == 0 ? width : writePosition;

    // The longest block that ends here and isn't too long is always complete.
    while (n > 0)
    {
        const auto* level = nodes.data();
        auto levelWidth = width, size = 1;

        for (; end % (2 * size) == 0 && 2 * size <= n; size *= 2)
        {
            level += levelWidth;
            levelWidth /= 2;
        }

        result = std::max (result, level[end / size - 1]);
        n -= size;
        end = end == size ? width : end - size;
    }

    return result;
}
