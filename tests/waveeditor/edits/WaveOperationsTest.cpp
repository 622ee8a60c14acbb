/*
 * Tests the operations on a whole wave or on its selected points: move, multiply, snap, flip,
 * delete, randomise and paste. start() sets the wave and the selection, and a listener counts the
 * changes that follow. An operation should notify once however many points it touches, and not at
 * all if the wave would come out the same or it refuses.
 */
#include "waveeditor/edits/WaveOperations.h"

#include "statemodel/WaveValues.h"
#include "waveeditor/edits/SelectionEdits.h"

#include <gtest/gtest.h>

namespace
{
struct WaveOperations : testing::Test
{
    /** Selects from one x to another. */
    void start (const WaveValues& values, int from = 0, int to = -1)
    {
        wave.setPoints (values);
        selectPoints (wave, [=] (auto& point) { return point.x >= from && point.x <= to; });
        // Setting the points and the selection counts as changes too, so the counter starts after
        // them.
        numChanges = 0;
    }

    WaveStateModel wave;
    int numChanges = 0;
    // Declared last, because it uses the wave and the counter and has to go before them.
    StateListener listener { wave, [this] (auto, auto&) { ++numChanges; } };
};
} // namespace

TEST_F (WaveOperations, changeTheWaveOnce)
{
    struct Case
    {
        std::function<void (WaveStateModel&)> operation;
        WaveValues before, after;
        int from = 0, to = -1;
    };

    const auto move = [] (int by) { return [by] (auto& w) { moveWave (w, by); }; };
    const auto times = [] (int n) { return [n] (auto& w) { multiplyPattern (w, n); }; };
    const auto snap = [] (auto& w) { snapWave (w, {}); };
    const WaveValues four { { 0, 1, 3 }, { 1000, 0, 1 }, { 1600, 0.5f, 2 }, { 8000, -1, 3 } };
    const WaveValues step { { 1000, 0, 1 }, { 2000, 1, 2 }, { 2000, -0.5f, 3 } };

    // A whole wave wraps round: 7680 + 512 arrives at 0. A selection stops at the edge instead:
    // its last point at 8000 has 192 units left, so all three move by 192. Two copies of the
    // selection from 1000 to 1600 get 300 units each. Flipping a selection mirrors it within its
    // own corners, so between -0.5 and 1 a y of 0 becomes 0.5.
    const Case cases[] = {
        { move (512), { { 0, 0, 1 }, { 7680, 1, 1 } }, { { 0, 1, 1 }, { 512, 0, 1 } } },
        { move (-512), { { 0, 0, 1 }, { 4096, 1, 1 } }, { { 3584, 1, 1 }, { 7680, 0, 1 } } },
        { move (32), { { 0, 1, 3 }, { 8192, -1, 3 } }, { { 32, -1, 3 }, { 32, 1, 3 } } },
        { move (512),
          four,
          { four[0], { 1192, 0, 1 }, { 1792, 0.5f, 2 }, { 8192, -1, 3 } },
          1,
          8192 },
        { times (2),
          { { 0, 1, 3 }, { 8192, -1, 3 } },
          { { 0, 1, 3 }, { 4096, -1, 3 }, { 4096, 1, 3 }, { 8192, -1, 3 } } },
        { times (2),
          four,
          { four[0], four[1], { 1300, 0.5f, 2 }, { 1300, 0, 1 }, four[2], four[3] },
          1,
          2000 },
        { snap, four, { four[0], { 1024, 0, 1 }, four[2], four[3] }, 1, 1000 },
        { flipHorizontally, step, { { 6192, -0.5f, 3 }, { 6192, 1, 2 }, { 7192, 0, 1 } } },
        { flipHorizontally, step, { { 1000, -0.5f, 3 }, { 1000, 1, 2 }, { 2000, 0, 1 } }, 0, 8192 },
        { flipVertically, step, { { 1000, 0, 1 }, { 2000, -1, 2 }, { 2000, 0.5f, 3 } } },
        { flipVertically,
          step,
          { { 1000, 0.5f, 1 }, { 2000, -0.5f, 2 }, { 2000, 1, 3 } },
          0,
          8192 },
        { deleteSelectedPoints, four, { four[0], four[3] }, 1, 2000 },
    };

    for (const auto& one : cases)
    {
        SCOPED_TRACE (&one - cases);
        start (one.before, one.from, one.to);
        one.operation (wave);
        EXPECT_EQ (getValues (wave), one.after);
        EXPECT_EQ (numChanges, 1);
    }

    EXPECT_EQ (wave.data->selection, nullptr);
}

TEST_F (WaveOperations, leaveAWaveAloneThatWouldComeOutTheSame)
{
    // The wave is its own mirror image both ways and lies on the grid.
    start ({ { 0, 0, 3 }, { 4096, 0, 1 }, { 8192, 0, 3 } });
    flipHorizontally (wave);
    flipVertically (wave);
    snapWave (wave, {});
    pasteWave (wave, WaveStateModel (wave.data), false);
    EXPECT_EQ (numChanges, 0);

    // Mapping into the same corners must not round any point away
    auto awkward = createZigzag (499, 0.7f);
    awkward[7].y = 0;
    // The selection now ends at 8192, so the move below has no room to the right.
    awkward.push_back ({ 8192, 0.1f, 1 });
    start (awkward, 17, 8192);
    moveWave (wave, 512);
    EXPECT_EQ (numChanges, 0);
}

TEST_F (WaveOperations, multiplyOnlyBelowTheLimit)
{
    // Two copies would make 500 points, one more than a wave may get.
    start (createZigzag (250));
    EXPECT_FALSE (multiplyPattern (wave, 2));
    // The selection holds the points at 0 and 16. Three copies of them would make 501 points, two
    // make 499.
    start (createZigzag (497), 0, 20);
    EXPECT_FALSE (multiplyPattern (wave, 3));
    EXPECT_EQ (numChanges, 0);

    EXPECT_TRUE (multiplyPattern (wave, 2));
    EXPECT_EQ (wave.getPoints().size(), 499u);
    EXPECT_EQ (getChosenPoints (wave).size(), 4u);
}

TEST_F (WaveOperations, randomiseWithinTheSelection)
{
    const WaveSnapper grid;
    const auto before = createZigzag (100);
    juce::Random random (1);

    // The points are 81.92 units apart, so number 13 at 1064 is the first inside and number 36 at
    // 2949 the last.
    start (before, 1000, 3000);
    randomiseWave (wave, random, &grid);

    const auto chosen = getChosenPoints (wave);
    const auto low = before[13].x, high = before[36].x;
    ASSERT_EQ (chosen.size(), 24u);
    // The outermost points keep their x, so the selection stays as wide as it was, while those
    // between go to grid lines.
    EXPECT_EQ (chosen.front()->x, low);
    EXPECT_EQ (chosen.back()->x, high);
    EXPECT_NE (getValues (wave), before);
    EXPECT_EQ (getValues (wave)[12], before[12]);

    for (const auto* point : chosen)
    {
        EXPECT_TRUE (point->x % 128 == 0 || point->x == low || point->x == high);
        EXPECT_EQ (point->y, grid.snapY (point->y));
    }

    start (before);
    // This one changes the levels and leaves each x alone.
    randomiseValues (wave, random, nullptr);
    EXPECT_NE (getValues (wave)[50].y, before[50].y);
    EXPECT_EQ (getValues (wave)[50].x, before[50].x);
}

TEST_F (WaveOperations, pasteIntoTheRangeOfAWaveThatHasOne)
{
    WaveStateModel source;
    source.setPoints (createZigzag (4, 1));

    start (createZigzag (2, 0.5f));
    // The wave spans -0.5 to 0.5, so the pasted one is scaled from -1 to 1 down to that.
    pasteWave (wave, source, true);
    EXPECT_EQ (getValues (wave), createZigzag (4, 0.5f));

    // A single point has no range to keep, so the wave is pasted as it is.
    start ({ { 0, 0.5f, 1 } });
    pasteWave (wave, source, true);
    EXPECT_EQ (getValues (wave), createZigzag (4, 1));
}
