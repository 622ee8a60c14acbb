/*
 * Builds edits on copies of the live wave. Adding, moving or removing a point goes through
 * exchangePoint, which brings the selection into line with the new list; broader edits go through
 * modifyWave. Points are immutable and known by address, so a move puts a new object in the old
 * one's place. For a drag, findPointMove works out the target, which moveWavePoint then carries
 * out.
 */
#include "waveeditor/edits/WaveEdits.h"

#include "waveeditor/edits/WaveArea.h"
#include "waveeditor/edits/WaveSnapper.h"

/** The points differ from the wave's in one that has come, gone or replaced another. Values aren't
    compared: a point that jumps over its twin changes nothing but their order. */
static void exchangePoint (WaveStateModel& wave, WaveStateModel::Points points,
                           const WavePoint* oldPoint, const WavePoint* newPoint)
{
    WaveStateModel copy (wave.data);
    copy.setPoints (std::move (points));

    if (wave.data->selection != nullptr)
    {
        // The live wave still refers to the old selection, so a copy of it is changed.
        auto selection = std::make_shared<WaveSelectionData> (*wave.data->selection);

        if (oldPoint != nullptr)
            selection->replacePoint (oldPoint, newPoint);
        else
            selection->add (newPoint);

        // Numbers depend on the order in the copy, so its points have to be set before this.
        selection->renumber (copy.getPoints());
        copy.setSelection (std::move (selection));
    }

    wave.setFrom (copy);
}

void modifyWave (WaveStateModel& wave, const std::function<void (WaveStateModel&)>& edit)
{
    WaveStateModel copy (wave.data);
    edit (copy);

    if (! wave.holds (copy.getUpdateValue()))
        wave.setFrom (copy);
}

void rebuildWave (WaveStateModel& wave, const std::vector<WavePoint>& points)
{
    modifyWave (wave, [&] (WaveStateModel& copy) {
        copy.clear();
        copy.setPoints (points);
    });
}

WavePoint makeWavePoint (double x, double y, int factor)
{
    // An x of 2.9999999 gives 3, but 2.9 gives 2. A y that is nearly 0 becomes exactly 0.
    return WavePoint { int (x + 1e-6), std::abs (y) < 1e-9 ? 0 : float (y), factor }.limited();
}

SharedWavePoint addWavePoint (WaveStateModel& wave, WavePoint value, const WaveSnapper* snapper)
{
    auto points = wave.getPoints();
    // The first greater x: a new point goes behind those that share its x.
    const auto right = std::find_if (points.begin(), points.end(),
                                     [&] (const auto& point) { return point->x > value.x; });

    if (snapper != nullptr)
    {
        // Points at the same x are passed over here, too. The place in the list is fixed before
        // snapping, so the snapped x must not pass these neighbours.
        const auto left = std::find_if (points.rbegin(), points.rend(),
                                        [&] (const auto& point) { return point->x < value.x; });
        std::vector<int> neighbours;

        if (left != points.rend())
            neighbours.push_back ((*left)->x);
        if (right != points.end())
            neighbours.push_back ((*right)->x);

        value = { snapper->snapX (value.x, neighbours), snapper->snapY (value.y), value.factor };
    }

    const auto added = *points.insert (right, std::make_shared<const WavePoint> (value.limited()));
    exchangePoint (wave, std::move (points), nullptr, added.get());
    return added;
}

SharedWavePoint moveWavePoint (WaveStateModel& wave, const SharedWavePoint& point,
                               const PointMove& move)
{
    if (move.jump == 0 && move.value == *point)
        return point;

    auto points = wave.getPoints();
    const auto place = std::find (points.begin(), points.end(), point);
    const auto moved = std::make_shared<const WavePoint> (move.value.limited());

    *place = moved;
    // With no jump this swaps the point with itself. A jump needs a neighbour on that side, as
    // findPointMove makes sure.
    std::iter_swap (place, place + move.jump);
    exchangePoint (wave, std::move (points), point.get(), moved.get());
    return moved;
}

void removeWavePoint (WaveStateModel& wave, const SharedWavePoint& point)
{
    auto points = wave.getPoints();
    points.erase (std::find (points.begin(), points.end(), point));
    exchangePoint (wave, std::move (points), point.get(), nullptr);
}

PointMove findPointMove (const WaveStateModel& wave, const SharedWavePoint& point,
                         const WaveArea& area, int pixelX, int pixelY, const WaveSnapper* snapper)
{
    const auto& points = wave.getPoints();
    const auto place = std::find (points.begin(), points.end(), point);
    const auto* previous = place != points.begin() ? place[-1].get() : nullptr;
    const auto* next = place + 1 != points.end() ? place[1].get() : nullptr;

    const auto freeY = area.yFromPixel (pixelY);
    const auto y = snapper != nullptr ? snapper->snapY (freeY) : freeY;
    std::vector<int> neighbours;

    for (const auto& [neighbour, direction] : { std::pair (next, 1), std::pair (previous, -1) })
    {
        if (neighbour == nullptr)
            continue;

        // With the next point at pixel 200, a drag to 230 takes over its x but stays before it,
        // and one to 250 jumps behind it.
        if (const auto beyond = direction * (pixelX - area.toPixel (*neighbour).x); beyond >= 0)
            return { { neighbour->x, y, point->factor }, beyond >= jumpDistance ? direction : 0 };

        // The next point comes first in the loop, so inserting at the front leaves the neighbours
        // in ascending order.
        neighbours.insert (neighbours.begin(), neighbour->x);
    }

    const auto freeX = area.xFromPixel (pixelX);
    return { { snapper != nullptr ? snapper->snapX (freeX, neighbours) : freeX, y,
               point->factor } };
}
