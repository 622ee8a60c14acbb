/*
 * Tests how a selection is dragged and how its points follow, without an editor. SelectionDrag
 * takes a selection, is told the grip and the keys, and turns a distance into four new corners.
 * The wave doesn't change until applySelection() gets a selection with these corners and maps the
 * points into them.
 */
#include "waveeditor/edits/SelectionEdits.h"

#include "statemodel/WaveValues.h"
#include "waveeditor/edits/WaveSnapper.h"

#include <gtest/gtest.h>

namespace
{
const WaveValues peak { { 2000, -0.5f, 3 }, { 3000, 0.5f, 1 }, { 4000, -0.5f, 2 } };
// The order is that of the grip numbers, clockwise for the corners and then for the edges, because
// these values go straight into setGrip().
enum { topLeft, topRight, bottomRight, bottomLeft, top, right, bottom, left };
// Bits: ctrl | alt is 3, and each key is found again with &.
enum { plain, ctrl, alt };

// Returns a copy, so a test can change its corners while the wave keeps its own selection.
WaveSelectionData selectAll (WaveStateModel& wave, const WaveValues& values)
{
    wave.setPoints (values);
    selectPoints (wave, [] (auto&) { return true; });
    return *wave.data->selection;
}
} // namespace

TEST (SelectionDrag, movesScalesAndSkewsWithinItsLimits)
{
    struct Case
    {
        int grip, keys;
        juce::Point<float> distance;
        std::array<int, 3> x;
        std::array<float, 3> y;
    };

    constexpr auto body = SelectionGrip::body;
    // The peak spans 2000 to 4000 and -0.5 to 0.5. Pulled by -9000 and -3, the body gets as far as
    // the edges allow, -2000 and -0.5. On a handle, alt moves the opposite side the other way:
    // bottomRight pulled by 3000 stops at 2000, where the left side reaches 0. Ctrl skews: the
    // right edge goes up by 0.5 until its top is at 1, and the middle point goes up by half of
    // that, to 0.75.
    const Case cases[] = {
        { body, plain, { 100, 0.25f }, { 2100, 3100, 4100 }, { -0.25f, 0.75f, -0.25f } },
        { body, plain, { -9000, -3 }, { 0, 1000, 2000 }, { -1, 0, -1 } },
        { body, alt, { 100, 0.25f }, { 2000, 3000, 4000 }, { -0.25f, 0.75f, -0.25f } },
        { body, ctrl | alt, { 100, 0.25f }, { 2100, 3100, 4100 }, { -0.5f, 0.5f, -0.5f } },
        { topRight, plain, { 2000, 0.5f }, { 2000, 4000, 6000 }, { -0.5f, 1, -0.5f } },
        { topLeft, plain, { 5000, 0 }, { 4000, 4000, 4000 }, { -0.5f, 0.5f, -0.5f } },
        { topLeft, alt, { 5000, -0.25f }, { 3000, 3000, 3000 }, { -0.25f, 0.25f, -0.25f } },
        { bottomRight, alt, { 3000, 0 }, { 0, 3000, 6000 }, { -0.5f, 0.5f, -0.5f } },
        { bottomLeft, ctrl, { 500, 2 }, { 2000, 3000, 4000 }, { 0.5f, 0.5f, -0.5f } },
        { bottomLeft, ctrl | alt, { 0, 0.5f }, { 2000, 3000, 4000 }, { 0, 0.25f, -0.5f } },
        { top, plain, { 500, -0.5f }, { 2000, 3000, 4000 }, { -0.5f, 0, -0.5f } },
        { bottom, alt, { 0, -0.25f }, { 2000, 3000, 4000 }, { -0.75f, 0.75f, -0.75f } },
        { left, plain, { -1000, 1 }, { 1000, 2500, 4000 }, { -0.5f, 0.5f, -0.5f } },
        { right, ctrl, { 200, 2 }, { 2000, 3100, 4200 }, { -0.5f, 0.75f, 0 } },
        { right, ctrl | alt, { 0, 0.25f }, { 2000, 3000, 4000 }, { -0.75f, 0.5f, -0.25f } },
    };

    for (const auto& one : cases)
    {
        WaveStateModel wave;
        auto selection = selectAll (wave, peak);

        SelectionDrag drag (selection);
        drag.setGrip (one.grip, one.keys & ctrl, one.keys & alt);
        // Without a snapper the distance is limited but not rounded to a grid.
        drag.moveBy (one.distance, nullptr);
        selection.corners = drag.getCorners();
        applySelection (wave, selection);

        EXPECT_EQ (getValues (wave), (WaveValues { { one.x[0], one.y[0], 3 },
                                                   { one.x[1], one.y[1], 1 },
                                                   { one.x[2], one.y[2], 2 } }))
            << &one - cases;
    }
}

TEST (SelectionDrag, offersOnlyHandlesThatCanDoSomething)
{
    const WaveValues upright { { 9, 0, 1 }, { 9, 1, 1 }, { 9, -1, 1 } };
    const WaveValues level { { 0, 0, 1 }, { 9, 0, 1 } }, slope { { 0, 0, 1 }, { 9, 1, 1 } };

    // Points on one x leave only top and bottom to pull, points on one level only right and left,
    // and a single point nothing.
    const std::tuple<WaveValues, int, const char*> cases[] = {
        { peak, ctrl, "01234567" }, { upright, plain, "46" }, { level, plain, "57" },
        { level, ctrl, "57" },      { slope, ctrl, "" },      { { peak[0] }, alt, "" },
    };

    for (const auto& [values, keys, expected] : cases)
    {
        WaveStateModel wave;
        SelectionDrag drag (selectAll (wave, values));
        std::string useful;

        for (int grip = 0; grip < SelectionGrip::numHandles; ++grip)
            if (drag.setGrip (grip, keys & ctrl, keys & alt))
                useful += std::to_string (grip);

        EXPECT_EQ (useful, expected);
    }
}

TEST (SelectionDrag, keepsItsCornersOnAGridThatDoesNotDivideTheWave)
{
    const WaveSnapper triplets { { 4, 3, 4 }, 16 };
    WaveStateModel wave;
    SelectionDrag drag (selectAll (wave, peak));

    drag.setGrip (SelectionGrip::body, false, false);
    drag.anchor (&triplets);
    EXPECT_EQ (drag.moveBy ({ 9000, 0.1f }, &triplets), juce::Point (8192.0f - 3925, 0.1f));
    EXPECT_EQ (drag.getCorners()[1], (WaveSelectionData::Corner { 8192, 0.625f }));
    EXPECT_EQ (drag.getCorners()[3], (WaveSelectionData::Corner { 6314, -0.375f }));
}

TEST (SelectionEdits, pointsWithTheSameXGetTheirOldOrderBack)
{
    const WaveValues start { { 100, 1, 3 }, { 100, -1, 3 }, { 100, 0.5f, 3 }, { 200, 0, 3 } };
    WaveStateModel wave;
    wave.setPoints (start);
    selectPoints (wave, [] (auto& point) { return point.y == -1; });

    // The point goes behind the others, before them, and back between its two twins, so its place
    // among them can't be told from its x.
    for (const auto x : { 300.0f, 0.0f, 100.0f })
    {
        auto selection = *wave.data->selection;
        // The selection of a single point has no size, so its four corners are the same.
        selection.corners.fill ({ x, -1 });
        applySelection (wave, selection);
        EXPECT_EQ (getValues (wave)[x == 300 ? 3 : x == 0 ? 0 : 1], (WavePoint { int (x), -1, 3 }));
    }

    EXPECT_EQ (getValues (wave), start);
}
