/*
 * Tests the small steps under each edit of a point: converting between pixels and wave units,
 * snapping, and adding or moving a point among its neighbours. A wave runs from 0 to 8192 in x and
 * from 1 at the top to -1 in y. Points may share an x, so their order in the list counts as well.
 */
#include "waveeditor/edits/WaveEdits.h"

#include "statemodel/WaveValues.h"
#include "waveeditor/edits/WaveArea.h"
#include "waveeditor/edits/WaveSnapper.h"

#include <gtest/gtest.h>

TEST (WaveArea, mapsBothWaysAndSurvivesHavingNoRoom)
{
    const WaveArea area { { 12, 16, 1024, 200 } };
    EXPECT_EQ (area.toPixel ({ 4100, 0.5f }), juce::Point (524, 66));
    // A pixel covers 8 units here, so 4100 comes back as 4096.
    EXPECT_EQ (area.xFromPixel (524), 4096);
    EXPECT_EQ (area.yFromPixel (66), 0.5f);
    EXPECT_EQ (area.xFromPixel (1 << 30), 8192);
    EXPECT_EQ (area.yFromPixel (500), -1);

    // A component that is too small gives such an area. The answers are the left and top ends,
    // with no division by the missing size.
    const WaveArea none { { 12, 16, -25, 0 } };
    EXPECT_EQ (none.xFromPixel (12), 0);
    EXPECT_EQ (none.yFromPixel (16), 1);
}

TEST (WaveSnapper, dividesTheTimeByTheNoteLength)
{
    struct Case
    {
        std::optional<BeatFraction> length;
        GridDivisions straight, triplets;
    };

    // The three numbers multiply to the count of columns: { 4, 4, 4 } makes 64 of 128 units, { 3,
    // 4, 4 } makes 48. No length gives the same as 1/4.
    const Case cases[] = {
        { {}, { 4, 4, 4 }, { 3, 4, 4 } },           { { { 1, 6 } }, { 4, 4, 4 }, { 3, 4, 4 } },
        { { { 3, 2 } }, { 3, 4, 4 }, { 6, 3, 2 } }, { { { 3, 8 } }, { 3, 4, 4 }, { 3, 3, 4 } },
        { { { 1, 4 } }, { 4, 4, 4 }, { 3, 4, 4 } }, { { { 1, 1 } }, { 4, 4, 4 }, { 4, 3, 4 } },
        { { { 4, 1 } }, { 4, 4, 4 }, { 4, 4, 3 } },
    };

    for (const auto& one : cases)
    {
        EXPECT_TRUE (getTimeDivisions (one.length, false) == one.straight) << &one - cases;
        EXPECT_TRUE (getTimeDivisions (one.length, true) == one.triplets) << &one - cases;
    }
}

TEST (WaveSnapper, findsTheNearestLineOrNeighbour)
{
    // The plain grid has columns of 128 units and steps of 1/8, the triplets columns of 170 2/3
    // units and steps of 1/24.
    const WaveSnapper plain, triplets { { 4, 3, 4 }, 48 };

    EXPECT_EQ (plain.snapX (64), 0); // half way: the earlier
    EXPECT_EQ (plain.snapX (65), 128);
    EXPECT_EQ (plain.snapX (-100), -128);
    EXPECT_EQ (plain.snapX (8192), 8192);
    // The neighbour is 20 away and the line at 128 is 38 away.
    EXPECT_EQ (plain.snapX (90, { 70 }), 70);
    EXPECT_EQ (plain.snapX (126, { 129 }), 128); // it lies in the next cell
    EXPECT_EQ (triplets.snapX (300), 341);

    EXPECT_EQ (plain.snapY (0.0625f), 0);
    EXPECT_EQ (plain.snapY (-0.07f), -0.125f);
    EXPECT_EQ (plain.snapY (1), 1);
    EXPECT_EQ (triplets.snapY (0.3f), 7 / 24.0f);
}

TEST (WaveEdits, aPointThatSnapsToItsNeighbourStaysOnItsSide)
{
    const WaveSnapper grid;
    WaveStateModel wave;
    wave.setPoints ({ { 1090, 1, 3 } });

    // Both new points snap to x = 1090, but one came from the left and the other from the right,
    // and they are stored in that order.
    addWavePoint (wave, { 1080, 0.01f, 1 }, &grid);
    addWavePoint (wave, { 1100, -0.51f, 2 }, &grid);
    EXPECT_EQ (getValues (wave),
               (WaveValues { { 1090, 0, 1 }, { 1090, 1, 3 }, { 1090, -0.5f, 2 } }));
}

TEST (WaveEdits, aDraggedPointStopsAtItsNeighbourUntilItIsPushedThrough)
{
    const WaveArea area { { 1024, 200 } };
    WaveStateModel wave;
    wave.setPoints ({ { 800, 0, 3 }, { 1600, 0, 2 }, { 2400, 0, 3 } });

    // The neighbours are at pixels 100 and 300. At 349 the pointer is 49 pixels past the right one
    // and the point waits there; at 350 it jumps. Finding the move doesn't change the wave, so
    // each case starts from 1600.
    const std::array<int, 3> cases[] = {
        { 250, 2000, 0 }, { 349, 2400, 0 }, { 350, 2400, 1 }, { 51, 800, 0 }, { 50, 800, -1 }
    };

    for (const auto& [pixel, x, jump] : cases)
    {
        const auto move = findPointMove (wave, wave.getPoints()[1], area, pixel, 50, nullptr);
        EXPECT_EQ (move.value, (WavePoint { x, 0.5f, 2 }));
        EXPECT_EQ (move.jump, jump);
    }
}

TEST (WaveEdits, aPointJumpsOverItsTwin)
{
    WaveStateModel wave;
    wave.setPoints ({ { 800, 0, 3 }, { 800, 0, 3 } });

    const auto first = wave.getPoints()[0];
    const auto moved = moveWavePoint (wave, first, { *first, 1 });
    // The twins have equal values, so the returned point itself has to show which place it took.
    EXPECT_EQ (moved, wave.getPoints()[1]);
}
