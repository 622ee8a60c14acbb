/*
 * Moves a whole wave up or down. read turns its values into heights from 0 to range; moveBy and
 * moveAverageTo shift them, and getPoints gives them back as values from -1 to 1. The heights may
 * leave the range and are clipped only on the way out, so what was cut off returns when the wave
 * moves back. With steps, one unit of height is one step.
 */
#include "waveeditor/edits/WaveShifter.h"

#include <algorithm>
#include <cmath>

static float toNearestStep (float x) { return std::round (x); }
static float toStepAbove (float x) { return std::ceil (x); }
static float toStepBelow (float x) { return std::floor (x); }

WaveShifter::WaveShifter (std::optional<int> steps)
    : range (steps ? float (2 * *steps) : 1),
      tolerance (range * 0.0001f)
{
}

void WaveShifter::read (const WaveStateModel& wave)
{
    points.clear();
    residual = 0;

    // With 12 steps the range is 24, and a value of 0.5 lies at height 18.
    for (const auto& point : wave.getPoints())
        points.push_back ({ point->x, snapToHalf ((point->y + 1) * range / 2), point->factor });
}

std::vector<WavePoint> WaveShifter::getPoints() const
{
    auto result = points;

    for (auto& point : result)
        point.y = std::clamp (point.y * 2 / range - 1, -1.0f, 1.0f);

    return result;
}

/** Keeps errors of rounding from adding up. */
float WaveShifter::snapToHalf (float x) const
{
    const auto half = std::round (2 * x) / 2;
    // For a range of 24 the tolerance is 0.0024: 7.001 becomes 7, but 7.01 stays.
    return std::abs (half - x) <= tolerance ? half : x;
}

float WaveShifter::roundOffset (float offset, float (*rounding) (float)) const
{
    return range == 1 ? offset : fine ? snapToHalf (offset) : rounding (offset);
}

bool WaveShifter::shift (float offset)
{
    if (offset == 0)
        return false;

    for (auto& point : points)
        point.y = snapToHalf (point.y + offset);

    return true;
}

bool WaveShifter::moveBy (float distance, bool isFine)
{
    if (isEmpty())
        return false;

    if (std::exchange (fine, isFine) != isFine)
        residual = 0;

    const auto [lowest, highest] = std::minmax_element (
        points.begin(), points.end(), [] (const auto& a, const auto& b) { return a.y < b.y; });

    auto asked = distance * range + residual;
    auto rounding = toNearestStep;

    // No further than to where all of the wave lies flat along the edge
    if (lowest->y + asked >= range)
    {
        asked = range - lowest->y;
        // Rounding to the nearest could fall short: with the lowest at 3.7 of 24, 20.3 has to
        // become 21.
        rounding = toStepAbove;
    }
    else if (highest->y + asked <= 0)
    {
        asked = -highest->y;
        rounding = toStepBelow;
    }

    const auto offset = roundOffset (asked, rounding);
    // Small moves add up until they make a step: in a range of 24, three by 0.01 ask for 0.24,
    // 0.48 and 0.72, and the third moves by 1.
    residual = offset == 0 ? asked : 0;
    return shift (offset);
}

bool WaveShifter::moveAverageTo (float level, bool isFine)
{
    fine = isFine;
    residual = 0;

    if (! isEmpty())
        return shift (findOffsetFor (level * range));

    points.push_back ({ 0, roundOffset (level * range, toNearestStep), WavePoint::hard });
    return true;
}

WaveShifter::Average WaveShifter::getClippedAverage (float offset) const
{
    double sum = 0;
    int numInRange = 0;

    for (const auto& point : points)
    {
        const auto y = point.y + offset;
        sum += std::clamp (y, 0.0f, range);
        numInRange += y >= 0 && y <= range;
    }

    return { float (sum / double (points.size())), float (numInRange) / float (points.size()) };
}

float WaveShifter::findOffsetFor (float average) const
{
    double sum = 0;

    for (const auto& point : points)
        sum += point.y;

    const auto mean = float (sum / double (points.size()));
    auto offset = average - mean;

    // Points that are cut off don't follow, so the others have to go further
    for (size_t round = 0; round < points.size(); ++round)
    {
        // Points at 0.2 and 0.8 in a range of 1 start with an offset of 0.25 for an average of
        // 0.75, but give 0.725 with half of them in range. The missing 0.025 divided by 0.5 adds
        // 0.05, and 0.3 is right.
        const auto now = getClippedAverage (offset);
        const auto correction = now.shareInRange > 0 ? (average - now.value) / now.shareInRange : 0;

        if (std::abs (correction) <= 0.00001f)
            break;

        offset += correction;
    }

    const auto isFlat = std::all_of (points.begin(), points.end(), [&] (const auto& point) {
        return std::abs (point.y - mean) <= tolerance;
    });

    // A flat wave has no intervals to keep, so it may rest between steps.
    if (range == 1 || isFlat)
        return offset;

    // Whole steps keep the notes of a melody: the nearer of the two, or else the lower average
    const auto up = roundOffset (offset, toStepAbove), down = roundOffset (offset, toStepBelow);
    const auto above = getClippedAverage (up).value, below = getClippedAverage (down).value;
    const auto advantageOfUp = std::abs (average - below) - std::abs (average - above);

    // With nothing cut off, an offset of 2.5 has 2 and 3 equally near, and 2 is taken.
    return (std::abs (advantageOfUp) > tolerance ? advantageOfUp > 0 : below >= above) ? up : down;
}
