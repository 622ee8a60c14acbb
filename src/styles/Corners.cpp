/*
 * Works out which corners of a rectangle are round and turns the result into a radius or an
 * outline.
 */
#include "styles/Corners.h"

Corners Corners::of (Target target, float radius)
{
    const Corners byTarget[] = { top (radius),
                                 bottom (radius),
                                 left (radius),
                                 right (radius),
                                 { radius, false, false, false, false },
                                 { radius } };
    // Target is the index, so the table must keep the order of the enum. None keeps its radius but
    // clears all four flags, while { radius } leaves them at their default of true.
    return byTarget[int (target)];
}

Corners Corners::limitedTo (Target target) const
{
    // Corners::bottom (3) limited to Left keeps only the bottom left corner round.
    const auto kept = of (target, radius);
    return { radius, topLeft && kept.topLeft, topRight && kept.topRight,
             bottomRight && kept.bottomRight, bottomLeft && kept.bottomLeft };
}

float Corners::getRadius (juce::Rectangle<float> area) const
{
    // fullyRound is a marker, not a length: an area of 40 by 10 gets radius 5.
    return radius == fullyRound ? std::min (area.getWidth(), area.getHeight()) / 2 : radius;
}

juce::Path Corners::createPath (juce::Rectangle<float> area) const
{
    const auto r = getRadius (area);

    juce::Path path;
    // JUCE takes the bottom left flag before the bottom right one, unlike the members of Corners.
    path.addRoundedRectangle (area.getX(), area.getY(), area.getWidth(), area.getHeight(), r, r,
                              topLeft, topRight, bottomLeft, bottomRight);
    return path;
}
