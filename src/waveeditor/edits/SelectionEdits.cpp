/*
 * Selects points of a wave and deforms the selection by its four corners. selectPoints keeps the
 * original values and bounds, and applySelection maps these originals into the current corners
 * each time, so the steps of a drag add up no error. SelectionDrag only works out corners: setGrip
 * chooses which of them move and within which limits, anchor fixes the start, and moveBy places
 * them by their distance from it. Corners count clockwise from the top left, and side n runs from
 * corner n to the next.
 */
#include "waveeditor/edits/SelectionEdits.h"

#include "waveeditor/edits/WaveEdits.h"
#include "waveeditor/edits/WaveSnapper.h"

#include <set>

void selectPoints (WaveStateModel& wave, const std::function<bool (const WavePoint&)>& accepts)
{
    auto selection = std::make_shared<WaveSelectionData>();
    WaveSelectionData::Corner low { WavePoint::maxX, 1 }, high { 0, -1 };

    for (const auto& point : wave.getPoints())
    {
        // Unselected points are numbered too, since the sort in applySelection compares them all.
        selection->numbers.emplace (point.get(), int (selection->numbers.size()));

        if (accepts (*point))
        {
            selection->selected.push_back (point.get());
            selection->bases.push_back (*point);
            low = { std::min (low[0], float (point->x)), std::min (low[1], point->y) };
            high = { std::max (high[0], float (point->x)), std::max (high[1], point->y) };
        }
    }

    selection->lowest = low;
    selection->highest = high;
    selection->corners = { { { low[0], high[1] }, high, { high[0], low[1] }, low } };
    wave.setSelection (selection->selected.empty() ? nullptr : selection);
}

std::vector<const WavePoint*> getChosenPoints (const WaveStateModel& wave)
{
    std::vector<const WavePoint*> chosen;

    for (const auto& point : wave.getPoints())
        if (wave.data->selection == nullptr || wave.data->selection->contains (point.get()))
            chosen.push_back (point.get());

    return chosen;
}

static WavePoint mapIntoCorners (const WavePoint& base, const WaveSelectionData& selection)
{
    const auto getShare = [&] (double value, size_t axis) {
        const double low = selection.lowest[axis], high = selection.highest[axis];
        // A selection without extent on an axis has share 0 there, which stands for its left or
        // lower edge.
        return high > low ? (value - low) / (high - low) : 0;
    };
    const auto u = getShare (base.x, 0), v = getShare (base.y, 1);

    // Blends the four corners by the shares. A point in the centre takes a quarter of each, so
    // raising one corner by 0.4 lifts it by 0.1.
    const auto map = [&] (size_t axis) {
        const auto& corners = selection.corners;
        return juce::jmap (v, juce::jmap<double> (u, corners[3][axis], corners[2][axis]),
                           juce::jmap<double> (u, corners[0][axis], corners[1][axis]));
    };

    return makeWavePoint (map (0), map (1), base.factor);
}

void applySelection (WaveStateModel& wave, WaveSelectionData selection)
{
    std::vector<WavePoint> values;

    for (const auto& base : selection.bases)
        values.push_back (mapIntoCorners (base, selection));

    const auto before = wave.data; // no new point gets the address of an old one
    const auto mapped = wave.changePoints (selection.selected, values);

    // The numbers must follow the points to their new addresses before the sort looks them up.
    for (size_t i = 0; i < mapped.size(); ++i)
        selection.replacePoint (selection.selected[i], mapped[i]);

    selection.selected = mapped;

    // Points at the same x keep the order they had when selected, so one dragged past others and
    // back returns to its old place.
    wave.sortPoints ([&numbers = selection.numbers] (const WavePoint& a, const WavePoint& b) {
        return a.x != b.x ? a.x < b.x : numbers[&a] < numbers[&b];
    });
    wave.setSelection (std::make_shared<const WaveSelectionData> (std::move (selection)));
}

SelectionDrag::SelectionDrag (const WaveSelectionData& selection)
    : hasExtent { selection.highest[0] > selection.lowest[0],
                  selection.highest[1] > selection.lowest[1] }
{
    std::set<std::pair<int, float>> distinct;

    for (size_t i = 0; i < selection.bases.size() && distinct.size() < 3; ++i)
        distinct.emplace (selection.bases[i].x, selection.bases[i].y);

    // With just two distinct points at different heights, Ctrl on a corner or side does nothing.
    // Three distinct points or a flat row allow it.
    canSkew = distinct.size() > 2 || ! hasExtent[1];

    std::copy (selection.corners.begin(), selection.corners.end(), places.begin());
    places[bottomLeft] = { 0, -1 };
    places[topRight] = { WavePoint::maxX, 1 };
    anchor (nullptr);
}

// Alt keeps the body to the vertical axis, or with Ctrl to the horizontal one. On a corner or side
// it moves the opposite one as well, with sense -1. False means that nothing can move.
bool SelectionDrag::setGrip (int grip, bool withCtrl, bool withAlt)
{
    targets.clear();

    if (grip == SelectionGrip::body)
    {
        for (size_t corner = 0; corner < 4; ++corner)
            for (const size_t axis : { 0u, 1u })
                if (! withAlt || axis == (withCtrl ? 0u : 1u))
                    targets.push_back ({ corner, axis, bottomLeft, topRight, 1 });
    }
    else if (canSkew || ! withCtrl)
    {
        const auto add = grip < SelectionGrip::firstSide ? &SelectionDrag::addCornerTargets
                                                         : &SelectionDrag::addSideTargets;
        (this->*add) (size_t (grip) % 4, withCtrl, withAlt, 1);

        if (withAlt)
            (this->*add) (size_t (grip + 2) % 4, withCtrl, true, -1);
    }

    return ! targets.empty();
}

void SelectionDrag::addCornerTargets (size_t corner, bool withCtrl, bool toMiddle, float sense)
{
    const auto previous = (corner + 3) % 4, next = (corner + 1) % 4;

    if (withCtrl)
    {
        if (hasExtent[0]) // alone, along its upright side
            addTarget (corner, corner % 2 == 1 ? corner : previous, false, sense);
    }
    else if (toMiddle || (hasExtent[0] && hasExtent[1]))
    {
        // The top right corner, for one, moves along the top and the right side, while the top
        // left one follows in y and the bottom right one in x, so a rectangle stays a rectangle.
        addTarget (corner, previous, toMiddle, sense);
        addTarget (corner, corner, toMiddle, sense);
        addTarget (previous, (previous + 3) % 4, toMiddle, sense);
        addTarget (next, next, toMiddle, sense);
    }
}

void SelectionDrag::addSideTargets (size_t side, bool withCtrl, bool toMiddle, float sense)
{
    const auto first = side, second = (side + 1) % 4;
    addTarget (first, (side + 3) % 4, toMiddle, sense);
    addTarget (second, second, toMiddle, sense);

    // Both ends of an upright side also move vertically, which shears the selection. This goes
    // past addTarget, which refuses an axis without extent and so a flat row.
    if (withCtrl && side % 2 == 1 && hasExtent[0])
        for (const auto corner : { first, second })
            targets.push_back ({ corner, 1, bottomLeft, topRight, sense });
}

// A corner may go outwards to the end of the wave's range, and inwards to the side's other end or,
// with toMiddle, to its middle. The top right corner on the top side thus has the top left corner
// and maxX as limits.
void SelectionDrag::addTarget (size_t corner, size_t alongSide, bool toMiddle, float sense)
{
    constexpr size_t lowerEnds[] = { 0, 2, 3, 3 }, upperEnds[] = { 1, 1, 2, 0 };
    const auto axis = alongSide % 2;

    if (! hasExtent[axis])
        return;

    const auto getLimit = [&] (size_t end, size_t outermost) {
        return corner == end ? outermost : toMiddle ? firstMiddle + alongSide : end;
    };

    targets.push_back ({ corner, axis, getLimit (lowerEnds[alongSide], bottomLeft),
                         getLimit (upperEnds[alongSide], topRight), sense });
}

void SelectionDrag::snap (size_t first, size_t end, const WaveSnapper* snapper)
{
    if (snapper != nullptr)
        for (auto i = first; i < end; ++i)
            places[i] = { float (snapper->snapX (juce::roundToInt (places[i][0]))),
                          snapper->snapY (places[i][1]) };
}

// The middles are taken from corners already snapped, then snapped too. moveBy leaves them alone,
// so the limits of an Alt drag stay fixed until the next call.
void SelectionDrag::anchor (const WaveSnapper* snapper)
{
    snap (0, firstMiddle, snapper);

    for (size_t side = 0; side < 4; ++side)
        for (const size_t axis : { 0u, 1u })
            places[firstMiddle + side][axis] =
                (places[side][axis] + places[(side + 1) % 4][axis]) / 2;

    snap (firstMiddle, bottomLeft, snapper);
    anchored = places;
}

// The distance counts from the last anchor, not from the last call. What is returned is limited
// but not yet snapped.
juce::Point<float> SelectionDrag::moveBy (juce::Point<float> distance, const WaveSnapper* snapper)
{
    WaveSelectionData::Corner delta { distance.x, distance.y };

    // The tightest target limits the distance for all, so they move together: a right edge 50
    // short of maxX turns 80 into 50. The first sense gives a mirrored target its own direction,
    // the second turns the result back into the pointer's.
    for (const auto& target : targets)
    {
        const auto axis = target.axis;
        const auto start = anchored[target.corner][axis];
        const auto allowed =
            target.sense * std::max (places[target.lowerLimit][axis] - start,
                                     std::min (places[target.upperLimit][axis] - start,
                                               target.sense * delta[axis]));

        if (std::abs (allowed) < std::abs (delta[axis]))
            delta[axis] = allowed;
    }

    const juce::Point<float> withinLimits { delta[0], delta[1] };

    if (snapper != nullptr)
        delta = { float (snapper->snapX (juce::roundToInt (delta[0]))), snapper->snapY (delta[1]) };

    for (const auto& target : targets)
        places[target.corner][target.axis] =
            anchored[target.corner][target.axis] + target.sense * delta[target.axis];

    snap (0, firstMiddle, snapper);
    return withinLimits;
}

WaveSelectionData::Corners SelectionDrag::getCorners() const
{
    return { places[0], places[1], places[2], places[3] };
}
