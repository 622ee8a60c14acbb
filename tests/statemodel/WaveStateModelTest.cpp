/*
 * Drives a wave through its public calls and compares the outcome either by value, with getValues,
 * or by the address of a point. The addresses matter because a wave holds its points by pointer,
 * and code that still uses older wave data relies on the points in it staying as they were. Saved
 * waves go through compress and load, which stand in for a file. Each test builds its own wave, so
 * the tests can run in any order.
 */
#include "statemodel/WaveStateModel.h"

#include "statemodel/WaveValues.h"

#include <gtest/gtest.h>

namespace
{
juce::MemoryBlock compress (const juce::ValueTree& tree)
{
    juce::MemoryBlock bytes;
    // False makes the stream start with an empty block instead of appending to what the block
    // holds.
    juce::MemoryOutputStream stream (bytes, false);
    juce::GZIPCompressorOutputStream compressor (stream);
    tree.writeToStream (compressor);
    return bytes;
}

bool load (WaveStateModel& wave, const juce::MemoryBlock& bytes)
{
    // False means no copy is made: the stream reads the caller's bytes, which outlive it because
    // loading ends within this call.
    juce::MemoryInputStream stream (bytes, false);
    return loadWaveStateModelFromStream (wave, stream);
}
} // namespace

TEST (WaveStateModel, keepsItsPointsInOrder)
{
    WaveStateModel wave;
    wave.setPoints ({ { 200, 0, 1 }, { 100, 0.1f, 1 }, { 0, 0, 1 } });
    // Points to the one at 200, which the sort has moved to the back. Adding points in front of it
    // must not recreate it.
    const auto* const last = wave.getPoints().back().get();

    wave.addPoint ({ 100, 0.2f, 1 }); // behind the one that is there
    wave.addPoint ({ 50, 0, 1 });
    EXPECT_EQ (getValues (wave),
               (std::vector<WavePoint> {
                   { 0, 0, 1 }, { 50, 0, 1 }, { 100, 0.1f, 1 }, { 100, 0.2f, 1 }, { 200, 0, 1 } }));
    EXPECT_EQ (wave.getPoints().back().get(), last);
}

TEST (WaveStateModel, replacesAPointThatChanges)
{
    WaveStateModel wave;
    const auto* const point = wave.addPoint ({ 100, 0.5f, 1 });
    int numChanges = 0;
    const StateListener listener { wave, [&] (auto, auto&) { ++numChanges; } };

    // Equal values give back the very same point.
    EXPECT_EQ (wave.changePoints ({ point }, { { 100, 0.5f, 1 } }).front(), point);
    // Starts again at zero, so the test does not depend on whether the call without a change
    // notifies.
    numChanges = 0;

    // Shares the data from before the change, so that it can be compared afterwards.
    const auto before = wave.data;
    const auto* const changed = wave.changePoints ({ point }, { { 100, 0.5f, 3 } }).front();
    EXPECT_EQ (numChanges, 1);
    EXPECT_EQ (changed, wave.getPoints().front().get());
    EXPECT_EQ (before->points.front().get(), point); // whoever plays the old wave still has it

    wave.clear();
    wave.clear();
    // One for the change and one for the first clear; clearing an empty wave tells nobody.
    EXPECT_EQ (numChanges, 2);
}

TEST (WaveStateModel, numbersTheSelectedPoints)
{
    WaveStateModel wave;
    wave.setPoints ({ { 0, 0, 1 }, { 1, 0, 1 }, { 2, 0, 1 }, { 3, 0, 1 } });
    const auto& points = wave.getPoints();

    WaveSelectionData selection;
    selection.numbers = { { points[0].get(), 3 }, { points[1].get(), 0 }, { points[2].get(), 1 } };
    selection.add (points[3].get());
    // 0, 1 and 3 are taken, so the new point fills the gap at 2 and gets neither the count, 3, nor
    // the highest number plus one, 4.
    EXPECT_EQ (selection.numbers[points[3].get()], 2);

    // The numbers 3, 0, 1, 2 become 0, 1, 2, 3, following the order of the points in the wave.
    selection.renumber (points);
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ (selection.numbers[points[size_t (i)].get()], i);
}

TEST (WaveStateModel, loadsFromACompressedTree)
{
    using Node = juce::ValueTree;
    // y is a double here so that a tree can hold 1e300, which no float can.
    const auto makePoint = [] (int x, double y, int factor) {
        return Node ("Point", {},
                     { Node ("int", { { "id", "x" }, { "value", x } }),
                       Node ("float", { { "id", "y" }, { "value", y } }),
                       Node ("int", { { "id", "factor" }, { "value", factor } }) });
    };
    const Node tree {
        "WaveStateModel",
        {},
        { Node ("enumeration", { { "id", "points" } },
                { makePoint (9000, 0.5, 2), makePoint (7, 1e300, 5000), makePoint (-5, -3, 0) }) }
    };

    const auto sound = compress (tree);
    WaveStateModel wave;
    ASSERT_TRUE (load (wave, sound));
    // Loading sorts and limits: x -5 and 9000 end at 0 and 8192, y -3 at -1, and the factors 0 and
    // 5000 at 1 and 3. The y that is too large for a float becomes 0, not 1.
    const std::vector<WavePoint> expected { { 0, -1, 1 }, { 7, 0, 3 }, { 8192, 0.5f, 2 } };
    EXPECT_EQ (getValues (wave), expected);

    auto shortened = sound;
    shortened.setSize (sound.getSize() / 2);
    // Cut off halfway, empty, a root of the wrong type, and the right root without any points.
    for (const auto& damaged : { shortened, juce::MemoryBlock(), compress (Node ("Point")),
                                 compress (Node ("WaveStateModel")) })
    {
        EXPECT_FALSE (load (wave, damaged));
        // A failed load leaves the wave as it was.
        EXPECT_EQ (getValues (wave), expected);
    }
}

TEST (WaveStateModel, scalesIntoARange)
{
    WaveStateModel wave;
    EXPECT_EQ (wave.createScaled (0, 1), nullptr);

    wave.setPoints ({ { 0, -1, 3 }, { 100, 0.5f, 2 }, { 200, 1, 1 } });
    EXPECT_EQ (wave.createScaled (-1, 1), nullptr);
    EXPECT_EQ (wave.createScaled (0.3f, 0.3f), nullptr);

    // The lowest y, -1, goes to 0 and the highest, 1, stays at 1, so 0.5 becomes (0.5 + 1) / 2 =
    // 0.75. Positions and factors stay.
    EXPECT_EQ (getValues (*wave.createScaled (0, 1)),
               (std::vector<WavePoint> { { 0, 0, 3 }, { 100, 0.75f, 2 }, { 200, 1, 1 } }));
}

// The floor is y = -1. In these cases each run of floor points gives its last point with factor 3,
// and a run goes on from the end of the wave to its start: in the fourth case 4000, 8192 and 0 are
// one run, which gives 0. In the third, 300 has factor 1, so 200 is taken. A wave that is all
// floor gives nothing.
TEST (WaveStateModel, findsWhereItLeavesTheFloor)
{
    const struct
    {
        std::vector<WavePoint> points;
        std::vector<int> positions;
    } cases[] = {
        { {}, {} },
        { { { 0, -1, 3 }, { 100, -1, 3 } }, {} },
        { { { 0, 1, 3 }, { 100, -1, 3 }, { 200, -1, 3 }, { 300, -1, 1 }, { 400, 1, 3 } }, { 200 } },
        { { { 0, -1, 3 }, { 4000, 1, 3 }, { 4000, -1, 3 }, { 8192, -1, 3 } }, { 0 } },
        { { { 0, 1, 3 }, { 8192, -1, 3 } }, { 8192 } },
        { { { 0, -1, 1 }, { 10, 0, 1 }, { 20, -1, 3 }, { 30, 0, 1 }, { 8000, -1, 3 } },
          { 20, 8000 } },
    };

    for (const auto& [points, expected] : cases)
    {
        WaveStateModel wave;
        wave.setPoints (points);
        // The 7 must be gone afterwards, even for an empty wave: the call replaces what the vector
        // holds.
        std::vector<int> positions { 7 };
        wave.collectFloorPoints (positions);
        EXPECT_EQ (positions, expected);
    }
}
