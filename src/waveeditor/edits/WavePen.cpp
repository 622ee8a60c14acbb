/*
 * Stamps a shape over a stretch of a wave. Moving or stretching a pen only sets its rectangle,
 * snapped to the grid; stamp then has stampShape build the new list and rebuilds the wave with it.
 * That places the shape's points, gathers what remains of the wave on either side, and adds steps
 * where the old curve doesn't meet the shape. The size of the last stamp feeds back into moveTo.
 */
#include "waveeditor/edits/WavePen.h"

#include "waveeditor/edits/WaveEdits.h"
#include "waveeditor/edits/WaveSnapper.h"

namespace
{
std::vector<WavePoint> createStamp (const PenShape& shape, const PenRectangle& rectangle)
{
    const auto hasWidth = rectangle.width != 0, hasHeight = rectangle.height != 0;
    std::vector<WavePoint> stamp;

    for (const auto& point : shape.points)
    {
        const auto isEnd = &point == &shape.points.back();

        // A rectangle that lacks width or height keeps just the first and last point, and one that
        // lacks both just the first.
        if (stamp.empty() || (isEnd ? hasWidth || hasHeight : hasWidth && hasHeight))
        {
            const auto place = rectangle.at (point.x, point.y);
            stamp.push_back (
                makeWavePoint (place.x * WavePoint::maxX, 1 - 2 * place.y, point.factor));
        }
    }

    // The points run leftwards here, but the list has to ascend.
    if (rectangle.width < 0)
        std::reverse (stamp.begin(), stamp.end());

    return stamp;
}

/** What stays of a wave on one side of a stamp, from the wave's end towards the stamp's. */
struct StampSide
{
    template <typename Iterator>
    StampSide (Iterator point, Iterator end, const WavePoint& stampEnd, int direction,
               bool keepsSoftPoints)
        : edge (stampEnd)
    {
        // The direction lets one loop serve both sides: the right one reads the wave backwards, so
        // its points come out in descending order.
        for (; point != end && direction * (*point)->x < direction * edge.x; ++point)
            points.push_back (**point);

        const auto isAtEdge = [&] { return point != end && (*point)->x == edge.x; };
        hasPointAtEdge = isAtEdge();

        for (; keepsSoftPoints && isAtEdge() && (*point)->factor == WavePoint::soft; ++point)
            points.push_back (**point);

        if (isAtEdge())
            cornerValue = (*point)->y;
    }

    /** The old curve keeps its value up to the stamp, and steps there. */
    void join (std::optional<float> oldValue)
    {
        if (oldValue && std::abs (*oldValue - edge.y) >= 0.01f)
            points.push_back ({ edge.x, *oldValue, WavePoint::hard });
    }

    std::optional<float> getOldValue (const WaveBreakpoints& curve) const
    {
        // No value, and so no step, if all points at the edge were kept. The remainder takes maxX
        // to 0, where the cycle starts anew.
        return hasPointAtEdge ? cornerValue : waveValueAt (curve, edge.x % WavePoint::maxX);
    }

    const WavePoint edge;
    std::vector<WavePoint> points;
    bool hasPointAtEdge;
    std::optional<float> cornerValue; // of the first point at the edge that the stamp replaces
};

// With 16 cells, 0.3 goes to 5 / 16.
double snapShare (double share, int numCells) { return std::round (share * numCells) / numCells; }

juce::Point<double> snapPosition (juce::Point<double> position, const WaveSnapper& grid)
{
    return { std::clamp (snapShare (position.x, grid.time.getNumNarrow()), 0.0, 1.0),
             std::clamp (snapShare (position.y, grid.numRows), 0.0, 1.0) };
}
} // namespace

std::vector<WavePoint> stampShape (const WaveStateModel& wave, const PenShape& shape,
                                   const PenRectangle& rectangle)
{
    const auto& old = wave.getPoints();
    const auto hasWidth = rectangle.width != 0;
    auto stamp = createStamp (shape, rectangle);

    StampSide left (old.begin(), old.end(), stamp.front(), 1, true);
    // Without width both edges share one x, and the left side has the soft points there already.
    StampSide right (old.rbegin(), old.rend(), stamp.back(), -1, hasWidth);

    if (hasWidth)
    {
        const auto curve = wave.renderBreakpoints();
        left.join (left.getOldValue (curve));
        right.join (right.getOldValue (curve));
    }
    else if (stamp.size() == 1)
    {
        // A single point steps from the corner it replaces, if there is one.
        left.join (left.cornerValue);
    }

    auto points = std::move (left.points);

    if (hasWidth && rectangle.height == 0) // a flat line needs no corner where it goes on
    {
        const auto goesOn = [level = stamp.front().y] (const WavePoint* point) {
            return point != nullptr && point->y == level && point->factor == WavePoint::hard;
        };
        // Where a side is empty, the cycle goes round: the line's right end is compared with the
        // first point, and its left end with the old last one.
        const auto* last = old.empty() ? nullptr : old.back().get();
        const auto* first = points.empty() ? nullptr : &points.front();

        if (goesOn (right.points.empty() ? first : &right.points.back()))
            stamp.pop_back();
        if (goesOn (points.empty() ? last : &points.back()))
            stamp.erase (stamp.begin());
    }

    points.insert (points.end(), stamp.begin(), stamp.end());
    points.insert (points.end(), right.points.rbegin(), right.points.rend());
    return points;
}

const PenShape& WavePen::getShape() const
{
    return shapes[size_t (std::clamp (number, 0, int (shapes.size()) - 1))];
}

bool WavePen::moveTo (juce::Point<double> position, const WaveSnapper& grid)
{
    const auto start = snapPosition (position, grid);
    auto width = stampedWidth = snapShare (stampedWidth, grid.time.getNumNarrow());
    auto height = stampedHeight;

    // A shape other than the one last stamped doesn't start without a size: zero becomes one
    // medium cell across, or a quarter of the height upwards. The same shape keeps its zero, as
    // for a flat line.
    if (number != stampedNumber)
    {
        width = width != 0 ? width : 1.0 / grid.time.getNumMedium();
        height = height != 0 ? height : -0.25;
    }

    // Both ends stay within the area: from 0.9, a width of 0.25 is cut to 0.1.
    return place ({ start.x, start.y, std::clamp (width, -start.x, 1 - start.x),
                    std::clamp (height, -start.y, 1 - start.y) },
                  grid);
}

bool WavePen::stretchTo (juce::Point<double> position, const WaveSnapper& grid)
{
    const auto end = snapPosition (position, grid);
    return place ({ rectangle.x, rectangle.y, end.x - rectangle.x, end.y - rectangle.y }, grid);
}

bool WavePen::place (PenRectangle wanted, const WaveSnapper& grid)
{
    // Only lines may be upright. Other shapes get one narrow cell, leftwards at the right edge,
    // where there is no room.
    if (wanted.width == 0 && ! getShape().isLine)
        wanted.width = (wanted.x == 1 ? -1.0 : 1.0) / grid.time.getNumNarrow();

    return ! (std::exchange (rectangle, wanted) == wanted);
}

bool WavePen::stamp (WaveStateModel& wave)
{
    // Remembered even if the stamp is then refused for too many points.
    stampedNumber = number;
    stampedWidth = rectangle.width;
    stampedHeight = rectangle.height;

    const auto points = stampShape (wave, getShape(), rectangle);

    if (points.size() > size_t (WaveStateModel::maxPoints))
        return false;

    rebuildWave (wave, points);
    return true;
}
