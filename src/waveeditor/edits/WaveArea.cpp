/*
 * Converts between wave points and pixels, with the value 0 halfway down and -1 on the bottom
 * edge.
 */
#include "waveeditor/edits/WaveArea.h"

#include "statemodel/WaveStateModel.h"

juce::Point<float> WaveArea::toPosition (const WavePoint& point) const
{
    return bounds.toFloat().getRelativePoint (float (point.x) / WavePoint::maxX,
                                              0.5f - 0.5f * point.y);
}

juce::Point<int> WaveArea::toPixel (const WavePoint& point) const
{
    return toPosition (point).roundToInt();
}

int WaveArea::xFromPixel (int x) const
{
    // An empty area counts as one pixel wide, so there is no division by zero.
    const auto width = std::max (1, bounds.getWidth());
    return std::clamp (x - bounds.getX(), 0, width) * WavePoint::maxX / width;
}

float WaveArea::yFromPixel (int y) const
{
    const auto halfHeight = float (std::max (1, bounds.getHeight())) / 2;
    return std::clamp (float (bounds.getY() - y) / halfHeight + 1, -1.0f, 1.0f);
}
