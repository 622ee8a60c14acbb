/*
 * Chooses the time grid for a note length and rounds positions to grid lines. getTimeDivisions()
 * gives the wide, medium and narrow cells; snapX() works on their product and snapY() on the
 * number of rows. Neither snapping method changes the grid.
 */
#include "waveeditor/edits/WaveSnapper.h"

#include "statemodel/WaveStateModel.h"

GridDivisions getTimeDivisions (std::optional<BeatFraction> length, bool triplets)
{
    if (! length || length->denominator % 3 == 0)
        return { triplets ? 3 : 4, 4, 4 };

    const auto isDotted = length->numerator % 3 == 0;

    if (! triplets)
        return { isDotted ? 3 : 4, 4, 4 };

    constexpr std::pair<BeatFraction, GridDivisions> tripletGrids[] = {
        { { 3, 2 }, { 6, 3, 2 } }, { { 3, 1 }, { 3, 4, 3 } }, { { 1, 2 }, { 6, 2, 4 } },
        { { 1, 1 }, { 4, 3, 4 } }, { { 2, 1 }, { 8, 3, 2 } },
    };

    for (const auto& [fraction, divisions] : tripletGrids)
        if (fraction.numerator == length->numerator && fraction.denominator == length->denominator)
            return divisions;

    if (isDotted)
        return { 3, 3, 4 };
    if (2 * length->numerator < length->denominator)
        return { 3, 4, 4 };

    return { 4, 4, 3 };
}

int WaveSnapper::snapX (int x, const std::vector<int>& neighbours) const
{
    const auto numCells = time.getNumNarrow();
    // floor() puts a negative distance in the cell below zero: with 64 cells, x = -1 gives cell
    // -1, where a plain cast would give 0.
    const auto cell = int (std::floor (float (numCells) * float (x) / WavePoint::maxX));
    const auto start = cell * WavePoint::maxX / numCells;
    const auto end = (cell + 1) * WavePoint::maxX / numCells;

    std::vector<int> candidates;

    for (const auto neighbour : neighbours)
        if (neighbour >= start && neighbour < end)
            candidates.push_back (neighbour);

    candidates.insert (candidates.end(), { start, end });
    // On a tie the first candidate wins, so a neighbour comes before a line.
    return *std::min_element (candidates.begin(), candidates.end(),
                              [x] (int a, int b) { return std::abs (a - x) < std::abs (b - x); });
}

float WaveSnapper::snapY (float y) const
{
    const auto half = float (numRows) / 2;
    // A row is 2 / numRows high. With 16 rows, y = 0.3 gives row 2, between 0.25 and 0.375, and
    // snaps to 0.25.
    const auto row = std::floor (half * y);
    const auto lower = row / half, upper = (row + 1) / half;
    return upper - y < y - lower ? upper : lower;
}
