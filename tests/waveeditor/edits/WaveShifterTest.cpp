/*
 * Tests moving a whole wave up and down. A WaveShifter reads the points once and then works out
 * shifted ones, cut off at 1 and -1, while it remembers the shape it has read. Distances count in
 * whole heights: 1 is the way from -1 to 1, so moveBy (0.2f) adds 0.4 to a y.
 */
#include "waveeditor/edits/WaveShifter.h"

#include <gtest/gtest.h>

namespace
{
WaveShifter shifterOf (const std::vector<float>& values, std::optional<int> steps = {})
{
    // The wave ends with this function, so the shifter has to go on from what it has read.
    WaveStateModel wave;

    for (const auto y : values)
        wave.addPoint ({ 100 * int (wave.getPoints().size()), y });

    WaveShifter shifter (steps);
    shifter.read (wave);
    return shifter;
}

void expectValues (const WaveShifter& shifter, const std::vector<float>& expected)
{
    const auto points = shifter.getPoints();
    // The loop reads both lists by the same index, so a different size has to end the check here.
    ASSERT_EQ (points.size(), expected.size());

    for (size_t i = 0; i < points.size(); ++i)
        EXPECT_NEAR (points[i].y, expected[i], 1e-4) << "point " << i;
}
} // namespace

TEST (WaveShifter, restoresTheShapeOnTheWayBackFromEitherEdge)
{
    for (const auto up : { 1.0f, -1.0f })
    {
        auto shifter = shifterOf ({ 0.8f * up, -0.2f * up });
        // 0.8 + 0.4 is cut off at 1, and -0.2 becomes 0.2.
        shifter.moveBy (0.2f * up, false);
        expectValues (shifter, { up, 0.2f * up });

        // It stops where it is flat, so the way back begins at once
        shifter.moveBy (0.9f * up, false);
        expectValues (shifter, { up, up });
        EXPECT_FALSE (shifter.moveBy (0.1f * up, false));

        shifter.moveBy (-0.6f * up, false);
        expectValues (shifter, { 0.8f * up, -0.2f * up });
    }
}

TEST (WaveShifter, collectsSmallMovesIntoWholeStepsUnlessTheyAreFine)
{
    auto shifter = shifterOf ({ 0 }, 24);
    // A step is 1/24 in y and so 1/48 of the height. 0.4 of a step is kept but not yet shown; with
    // 0.3 more it rounds to a whole one.
    EXPECT_FALSE (shifter.moveBy (0.4f / 48, false));
    EXPECT_TRUE (shifter.moveBy (0.3f / 48, false));
    expectValues (shifter, { 1 / 24.0f });

    // What was left over doesn't go into a fine move
    EXPECT_FALSE (shifter.moveBy (0.4f / 48, false));
    // 0.7 + 0.4 steps still round to 1. The fine move starts from that step and drops the 0.1 left
    // over, which gives 1.25.
    EXPECT_TRUE (shifter.moveBy (0.25f / 48, true));
    expectValues (shifter, { 1.25f / 24 });

    // Off the steps, the top can still be reached
    shifter.moveBy (1, false);
    expectValues (shifter, { 1 });
}

TEST (WaveShifter, centresTheAverageOfWhatIsHeard)
{
    const struct
    {
        std::vector<float> before, after;
        std::optional<int> steps = {};
    } cases[] = {
        { { 0.8f, 0.4f }, { 0.2f, -0.2f } },
        { { 1, 1, 1, -1 }, { 1 / 3.0f, 1 / 3.0f, 1 / 3.0f, -1 } },
        { { 1, -1, -1, -1 }, { 1, -1 / 3.0f, -1 / 3.0f, -1 / 3.0f } },
        { { 0.25f, 0.25f, 0.75f }, { -0.25f, -0.25f, 0.25f }, 4 },
        { { 0.5f, 0.5f, 0.75f }, { 0, 0, 0.25f }, 4 },
        { { 0.5f, 0.75f }, { -0.25f, 0 }, 4 }, // both steps are as near: the lower
        { { 0.3f, 0.3f }, { 0, 0 }, 4 },       // a detuned flat wave has no melody to keep
        { {}, { 0 } },
    };

    for (const auto& [before, after, steps] : cases)
    {
        SCOPED_TRACE (testing::PrintToString (before));
        auto shifter = shifterOf (before, steps);
        EXPECT_TRUE (shifter.moveAverageTo (0.5f, false));
        expectValues (shifter, after);
    }
}
