/*
 * Pushes values into a SlidingMaxTree and compares its maximum over the last n values with a plain
 * search, for every n up to the longest window.
 */
#include "dsp/SlidingMaxTree.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

TEST (SlidingMaxTree, agreesWithASearch)
{
    for (int longest : { 1, 2, 5, 8, 100 })
    {
        SlidingMaxTree tree (longest);
        // These zeros let the search look back further than the first push.
        std::vector<float> values (size_t (longest), 0.0f); // a new tree holds zeros

        for (int i = 0; i < 300; ++i)
        {
            const auto value = float (std::abs (std::sin (i * i * 0.37)));
            tree.push (value);
            values.push_back (value);

            for (int n = 1; n <= longest; ++n)
                ASSERT_EQ (tree.getMax (n), *std::max_element (values.end() - n, values.end()))
                    << longest << " " << i << " " << n;
        }
        // An empty window has the maximum 0.
        EXPECT_EQ (tree.getMax (0), 0);
    }
}

TEST (SlidingMaxTree, takesNegativeValuesAndNanForZero)
{
    SlidingMaxTree tree (4);
    for (float value : { 0.5f, -1.0f, std::nanf (""), -0.0f })
        tree.push (value);

    // The last three values all count as 0; only a window of four reaches back to the 0.5.
    EXPECT_EQ (tree.getMax (3), 0);
    EXPECT_EQ (tree.getMax (4), 0.5f);
    tree.clear();
    EXPECT_EQ (tree.getMax (4), 0);
}
