#pragma once

#include <juce_graphics/juce_graphics.h>

#include <optional>

/** Where a component goes, as far as the caller knows it: { x, y, width, height }, or an anchor as
    in Placement::topRight (200, 10).withHeight (20). What is left open, the component keeps. */
struct Placement
{
    Placement() = default;
    Placement (juce::Rectangle<int> bounds);
    Placement (int x, int y, int width, int height);

    static Placement topLeft (int left, int top);
    static Placement topRight (int right, int top);
    static Placement topCentre (int centreX, int top);

    [[nodiscard]] Placement withWidth (int) const;
    [[nodiscard]] Placement withHeight (int) const;

    /** The new bounds of a component that has these. */
    juce::Rectangle<int> appliedTo (juce::Rectangle<int> bounds) const;

private:
    Placement (juce::Point<int> point, juce::Justification::Flags);

    std::optional<juce::Point<int>> position;
    juce::Justification anchor = juce::Justification::topLeft; // what lies on the position
    std::optional<int> width, height;
};
