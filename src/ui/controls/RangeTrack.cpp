/*
 * Converts between the two values and the pixels of their handles. The minimum distance is taken
 * out of the value scale and shown as a fixed minimum middle, so both handles travel the same
 * length.
 */
#include "ui/controls/RangeTrack.h"

#include <algorithm>

RangeTrack::Values RangeTrack::limit (Values values) const
{
    // The low value wins: 0.5 and 0.52 at a minimum distance of 0.1 become 0.5 and 0.6.
    const auto low = std::clamp (values.low, 0.0f, 1 - minimumDistance);
    return { low, std::min (1.0f, std::max (values.high, low + minimumDistance)) };
}

int RangeTrack::getLowPosition (float low) const
{
    // Low values end at 1 - minimumDistance, which must be above 0. With left 0, handles of 10,
    // length 100 and a distance of 0.5, a low of 0.25 lies at 5 + 50 = 55.
    return left + handleSize / 2 + int (float (length) * low / (1 - minimumDistance));
}

int RangeTrack::getHighPosition (float high) const
{
    // With those numbers and a minimum middle of 4, a high of 0.75 lies at 55 + 14 = 69.
    return getLowPosition (high - minimumDistance) + handleSize + minimumMiddleSize;
}

RangePart RangeTrack::getPartAt (int x, Values values) const
{
    if (x < getLowPosition (values.low) + handleSize / 2)
        return RangePart::Low;

    return x < getHighPosition (values.high) - handleSize / 2 ? RangePart::Centre : RangePart::High;
}

/** The first value that lands on a pixel, from a guess that rounding may have put beside it. */
template <typename ToPosition>
static float findFirstValueAt (int pixel, float guess, ToPosition toPosition)
{
    constexpr auto step = 0.000001f;

    // Steps below the pixel first, then up to the first value that reaches it. The position must
    // rise with the value, and the guess be close, as the steps are tiny.
    while (toPosition (guess) >= pixel)
        guess -= step;
    while (toPosition (guess) < pixel)
        guess += step;

    return guess;
}

RangeTrack::Values RangeTrack::move (Values values, float low) const
{
    if (length <= 0)
        return values;

    const auto toLowPosition = [this] (float value) { return getLowPosition (value); };
    const auto toHighPosition = [this] (float value) { return getHighPosition (value); };
    const auto valuePerPixel = (1 - minimumDistance) / float (length);

    const auto lowPixel = getLowPosition (low);
    const auto highPixel = lowPixel + getHighPosition (values.high) - getLowPosition (values.low);
    const auto lowGuess = float (lowPixel - getLowPosition (0)) * valuePerPixel;
    const auto highGuess =
        float (highPixel - getHighPosition (minimumDistance)) * valuePerPixel + minimumDistance;

    // The clamps do the squeezing: at length 100 and distance 0.5, the range 0 to 0.75 moved to
    // 0.5 asks for a high of 1.25 and gets 1.
    return { std::clamp (findFirstValueAt (lowPixel, lowGuess, toLowPosition), 0.0f,
                         1 - minimumDistance),
             std::clamp (findFirstValueAt (highPixel, highGuess, toHighPosition), minimumDistance,
                         1.0f) };
}
