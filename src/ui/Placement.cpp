/*
 * Turns a partly known place into full bounds. A rectangle settles position and size, an anchor
 * only a point, and appliedTo() fills the rest from the component's present bounds.
 */
#include "ui/Placement.h"

using juce::Justification;

Placement::Placement (juce::Rectangle<int> bounds)
    : position (bounds.getPosition()),
      width (bounds.getWidth()),
      height (bounds.getHeight())
{
}

Placement::Placement (int x, int y, int w, int h) : Placement (juce::Rectangle { x, y, w, h }) {}

Placement::Placement (juce::Point<int> point, Justification::Flags flags)
    : position (point),
      anchor (flags)
{
}

Placement Placement::topLeft (int x, int y) { return { { x, y }, Justification::topLeft }; }
Placement Placement::topRight (int x, int y) { return { { x, y }, Justification::topRight }; }
Placement Placement::topCentre (int x, int y) { return { { x, y }, Justification::centredTop }; }

Placement Placement::withWidth (int newWidth) const
{
    auto result = *this;
    result.width = newWidth;
    return result;
}

Placement Placement::withHeight (int newHeight) const
{
    auto result = *this;
    result.height = newHeight;
    return result;
}

juce::Rectangle<int> Placement::appliedTo (juce::Rectangle<int> bounds) const
{
    // The size comes first because the anchor needs it.
    bounds.setSize (width.value_or (bounds.getWidth()), height.value_or (bounds.getHeight()));
    // The target is an empty rectangle at the point: topRight (200, 10) puts a 50 x 20 component
    // at x = 150, y = 10.
    return position ? anchor.appliedToRectangle (bounds, { *position, *position }) : bounds;
}
