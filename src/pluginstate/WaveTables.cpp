/*
 * Turns the points of a wave into sampled values and then into cubic pieces, one from each
 * position to the next around the cycle. The values come first, since the pieces are computed from
 * them. If hard corners are wanted, vertical steps are then looked up and the pieces that reach
 * across one are overwritten. Indices wrap by a mask, which needs a size that is a power of two.
 */
#include "pluginstate/WaveTables.h"

#include "statemodel/WaveStateModel.h"

namespace
{
constexpr auto size = WaveTables::size;
// A point at maxX falls on the start of the cycle: 8192 % 8192 is position 0.
static_assert (size == WavePoint::maxX);

/** Goes from the second sample to the third, with the slopes that their neighbours suggest. */
WaveTables::Segment interpolate (float before, float from, float to, float after)
{
    const auto rise = to - from;
    // The slope at a sample is half the difference of its neighbours, so adjoining pieces meet
    // smoothly. The samples 0, 0, 1, 1 give a = -1, b = 1.5 and c = 0.5, so the curve is at 0.5
    // for f = 0.5 and at 1 for f = 1.
    const auto a = ((from - before) + (after - to)) / 2 - rise;
    const auto c = (to - before) / 2;
    return { a, rise - a - c, c, from };
}

void renderSegments (WaveTables& tables)
{
    const auto* const values = tables.values;

    for (int i = 1; i < size - 2; ++i)
        tables.segments[i] = interpolate (values[i - 1], values[i], values[i + 1], values[i + 2]);

    // These pieces have a neighbour beyond an end of the array: position 0 reads 8191 before it.
    for (const int i : { size - 2, size - 1, 0 })
        tables.segments[i] =
            interpolate (values[(i - 1) & (size - 1)], values[i], values[(i + 1) & (size - 1)],
                         values[(i + 2) & (size - 1)]);
}

/** A jump is where two sharp corners stand side by side. */
void findJumps (const WaveStateModel::Points& points, std::vector<int>& jumps)
{
    const WavePoint *first = nullptr, *last = nullptr;
    const auto addJump = [&] (const WavePoint& from, const WavePoint& to, int distance) {
        if (distance < 2 && from.y != to.y)
            jumps.push_back (to.x % size);
    };

    // A point adds one jump at most, so the list stays within the space that the constructor
    // reserves.
    for (size_t i = 0; i < std::min (points.size(), size_t (WaveStateModel::maxPoints)); ++i)
    {
        const auto* const point = points[i].get();

        if (point->factor != WavePoint::maxFactor)
            continue;
        if (first == nullptr)
            first = point;
        else
            addJump (*last, *point, point->x - last->x);
        last = point;
    }

    // The step from the end of the cycle to its start. With fewer than two sharp corners the
    // pointers are equal, perhaps null, and must not be read.
    if (first != last)
        addJump (*last, *first, first->x + size - last->x);

    // The binary search in cutAtJumps needs ascending order, and the step around the end can add a
    // 0 last or a second time.
    std::sort (jumps.begin(), jumps.end());
    jumps.erase (std::unique (jumps.begin(), jumps.end()), jumps.end());
}

/** Makes the curve hold its value up to a jump and start afresh behind it. */
void cutAtJumps (WaveTables& tables)
{
    const auto& jumps = tables.jumpList;
    const auto isJump = [&] (int i) {
        return std::binary_search (jumps.begin(), jumps.end(), i & (size - 1));
    };
    const auto getValue = [&] (int i) { return tables.values[i & (size - 1)]; };

    // For a jump at 100 these are pieces 98, 99 and 100, which would read samples from both sides.
    // Piece 99 now ends on its own start value instead of sliding to that of 100.
    for (const auto jump : jumps)
        for (int i = jump - 2; i <= jump; ++i)
        {
            const auto from = getValue (i);
            const auto to = isJump (i + 1) ? from : getValue (i + 1);
            tables.segments[i & (size - 1)] =
                interpolate (isJump (i) ? from : getValue (i - 1), from, to,
                             isJump (i + 1) || isJump (i + 2) ? to : getValue (i + 2));
        }
}
} // namespace

WaveTables::WaveTables()
{
    jumpList.reserve (WaveStateModel::maxPoints);
    floorList.reserve (WaveStateModel::maxPoints);
}

void WaveTables::render (const WaveStateModel& wave)
{
    hasTables = wave.isNotFlat();
    jumpList.clear();
    floorList.clear();

    if (hasTables)
    {
        renderWaveTable (wave.renderBreakpoints(), values, size);
        renderSegments (*this);

        if (hardCorners)
        {
            findJumps (wave.getPoints(), jumpList);
            cutAtJumps (*this);
        }

        if (floorPoints)
            wave.collectFloorPoints (floorList);
    }
}
