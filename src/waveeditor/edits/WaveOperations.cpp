/*
 * Carries out operations on a selection or a whole wave. Those that give each point a new value go
 * through changeEachPoint; moving and flipping a selection go through changeSelection, which
 * alters its corners or bases and lets applySelection work out the points. A whole wave is moved
 * or flipped horizontally by rebuilding its list. New selections are made from the addresses of
 * the points that a change yields.
 */
#include "waveeditor/edits/WaveOperations.h"

#include "waveeditor/edits/SelectionEdits.h"
#include "waveeditor/edits/WaveEdits.h"

#include <set>

namespace
{
void selectJust (WaveStateModel& wave, const std::vector<const WavePoint*>& points)
{
    const std::set<const WavePoint*> all (points.begin(), points.end());
    selectPoints (wave, [&] (const WavePoint& point) { return all.count (&point) > 0; });
}

/** A selection gets a new box around the new points. */
void changeEachPoint (WaveStateModel& wave,
                      const std::function<WavePoint (const WavePoint&)>& change)
{
    modifyWave (wave, [&] (WaveStateModel& copy) {
        const auto chosen = getChosenPoints (copy);
        std::vector<WavePoint> values;

        for (const auto* point : chosen)
            values.push_back (change (*point).limited());

        // The old pointers may no longer stand for points of the copy after this, so the selection
        // is made from those returned.
        const auto changed = copy.changePoints (chosen, values);

        if (copy.data->selection != nullptr)
            selectJust (copy, changed);
    });
}

/** False if there is no selection. */
bool changeSelection (WaveStateModel& wave, const std::function<void (WaveSelectionData&)>& change)
{
    if (wave.data->selection == nullptr)
        return false;

    auto selection = *wave.data->selection;
    change (selection);
    modifyWave (wave, [&] (WaveStateModel& copy) { applySelection (copy, std::move (selection)); });
    return true;
}

// Empty if there is no selection, since all points then count as chosen: multiplyPattern relies on
// this to replace the whole wave.
WaveStateModel::Points getUnselectedPoints (const WaveStateModel& wave)
{
    WaveStateModel::Points rest;

    for (const auto& point : wave.getPoints())
        if (wave.data->selection != nullptr && ! wave.data->selection->contains (point.get()))
            rest.push_back (point);

    return rest;
}

/** From 0 to 1, both included. */
float drawShare (juce::Random& random) { return float (random.nextInt (32768)) / 32767; }

int drawUpTo (juce::Random& random, int most)
{
    // A share of 1 would give most + 1, hence the limit. With most at 3, a share of 0.5 gives 2.
    return std::min (most, int (drawShare (random) * float (most + 1)));
}

float drawValue (juce::Random& random, const WaveSnapper* snapper)
{
    const auto y = drawShare (random) * 2 - 1;
    return snapper != nullptr ? snapper->snapY (y) : y;
}
} // namespace

void moveWave (WaveStateModel& wave, int distance)
{
    const auto moveCorners = [distance] (WaveSelectionData& selection) {
        SelectionDrag drag (selection);
        drag.setGrip (SelectionGrip::body, false, false);
        drag.moveBy ({ float (distance), 0 }, nullptr);
        selection.corners = drag.getCorners();
    };

    if (changeSelection (wave, moveCorners) || wave.getPoints().empty())
        return;

    // The points that come to lie at the front have to be listed first. For a distance of 10, one
    // at maxX - 4 gets x 6 in the first pass, and one at 20 gets 30 in the second.
    const auto edge = distance < 0 ? 0 : WavePoint::maxX;
    std::vector<WavePoint> turned;

    for (const auto comesFirst : { true, false })
        for (const auto& point : wave.getPoints())
            if (const auto x = point->x + distance - edge; (x > 0) == comesFirst)
                turned.push_back ({ x > 0 ? x : x + WavePoint::maxX, point->y, point->factor });

    // The end of a cycle is the start of the next. Of several points there only the last goes to
    // 0, so a step across the seam keeps a point at either end.
    if (turned.back().x == WavePoint::maxX)
        turned.back().x = 0;

    rebuildWave (wave, turned);
}

bool multiplyPattern (WaveStateModel& wave, int times)
{
    const auto pattern = getChosenPoints (wave);

    // The copies replace the originals, so only times - 1 of them add to the count: 8 of 20 points
    // taken three times give 36.
    if (int (pattern.size()) * (times - 1) + int (wave.getPoints().size()) >=
        WaveStateModel::maxPoints)
        return false;

    if (pattern.empty())
        return true;

    const auto hasSelection = wave.data->selection != nullptr;
    const auto start = hasSelection ? pattern.front()->x : 0;
    const auto span = hasSelection ? pattern.back()->x - start : WavePoint::maxX;

    // With all points at one x there is no room to repeat them in.
    if (span == 0)
        return true;

    auto points = getUnselectedPoints (wave);
    std::vector<const WavePoint*> added;

    for (int i = 0; i < times; ++i)
    {
        for (const auto* point : pattern)
        {
            // With start 100, span 300 and three times, a point at 250 goes to 150, 250 and 350.
            const auto x = start + (point->x - start) / times + span * i / times;
            points.push_back (
                std::make_shared<const WavePoint> (WavePoint { x, point->y, point->factor }));
            // selectJust looks for these addresses, so the copy has to take over the very objects
            // made here.
            added.push_back (points.back().get());
        }
    }

    modifyWave (wave, [&] (WaveStateModel& copy) {
        copy.setPoints (std::move (points));

        if (hasSelection)
            selectJust (copy, added);
    });
    return true;
}

void randomiseWave (WaveStateModel& wave, juce::Random& random, const WaveSnapper* snapper)
{
    const auto chosen = getChosenPoints (wave);
    const WavePoint *first = nullptr, *last = nullptr;
    auto low = 0, high = WavePoint::maxX;

    if (wave.data->selection != nullptr && ! chosen.empty())
    {
        first = chosen.front();
        // The first of those at the highest x, not the last. Both ends are known by address below,
        // which needs the copy to share the wave's points.
        last = *std::max_element (chosen.begin(), chosen.end(),
                                  [] (const auto* a, const auto* b) { return a->x < b->x; });
        low = first->x;
        high = last->x;
    }

    changeEachPoint (wave, [&] (const WavePoint& point) {
        auto x = point.x;

        if (&point != first && &point != last)
        {
            x = low + drawUpTo (random, high - low);
            // A grid line may lie outside the selection: if 185 snaps to 200 and high is 190, x
            // becomes 190.
            x = snapper != nullptr ? std::clamp (snapper->snapX (x), low, high) : x;
        }

        const auto y = drawValue (random, snapper);
        return WavePoint { x, y, 1 + drawUpTo (random, WavePoint::maxFactor - 1) };
    });
}

void randomiseValues (WaveStateModel& wave, juce::Random& random, const WaveSnapper* snapper)
{
    changeEachPoint (wave, [&] (const WavePoint& point) {
        return WavePoint { point.x, drawValue (random, snapper), point.factor };
    });
}

void snapWave (WaveStateModel& wave, const WaveSnapper& snapper)
{
    changeEachPoint (wave, [&] (const WavePoint& point) {
        return WavePoint { snapper.snapX (point.x), snapper.snapY (point.y), point.factor };
    });
}

void flipHorizontally (WaveStateModel& wave)
{
    const auto mirror = [] (std::vector<WavePoint>& points, int twiceTheMiddle) {
        for (auto& point : points)
            point.x = twiceTheMiddle - point.x;

        // Mirroring turns ascending x into descending, so the order is reversed as well.
        std::reverse (points.begin(), points.end());
    };

    if (changeSelection (wave, [&] (WaveSelectionData& selection) {
            // In a box from 100 to 300, x 130 becomes 270. The corners stay, so the box does too.
            mirror (selection.bases, int (selection.lowest[0] + selection.highest[0]));
        }))
        return;

    std::vector<WavePoint> points;

    for (const auto& point : wave.getPoints())
        points.push_back (*point);

    mirror (points, WavePoint::maxX);
    rebuildWave (wave, points);
}

void flipVertically (WaveStateModel& wave)
{
    const auto mirror = [] (WaveSelectionData& selection) {
        for (auto& base : selection.bases)
            base.y = float (double (selection.lowest[1]) + selection.highest[1] - base.y);
    };

    if (! changeSelection (wave, mirror))
        changeEachPoint (wave, [] (const WavePoint& point) {
            // Subtracting from 0 keeps a value of 0 from becoming negative zero.
            return WavePoint { point.x, 0 - point.y, point.factor };
        });
}

void deleteSelectedPoints (WaveStateModel& wave)
{
    // Without a selection this would empty the wave.
    modifyWave (wave, [] (WaveStateModel& copy) {
        copy.setPoints (getUnselectedPoints (copy));
        copy.setSelection (nullptr);
    });
}

void pasteWave (WaveStateModel& wave, const WaveStateModel& source, bool inRange)
{
    // Where no scaled copy comes back, the source is taken as it is.
    const auto scaled = inRange ? source.createScaledLike (wave) : nullptr;
    modifyWave (wave, [&] (WaveStateModel& copy) { copy.setFrom (scaled ? *scaled : source); });
}
