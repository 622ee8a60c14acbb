#pragma once

#include <juce_graphics/juce_graphics.h>

#include <limits>

/** Which corners of a rectangle are round, and how round. Corners { 3 } rounds all four. */
struct Corners
{
    enum class Target { Top, Bottom, Left, Right, None, All };

    /** As a radius: half the shorter side of whatever is painted. */
    static constexpr float fullyRound = std::numeric_limits<float>::lowest();

    static constexpr Corners top (float r) { return { r, true, true, false, false }; }
    static constexpr Corners bottom (float r) { return { r, false, false, true, true }; }
    static constexpr Corners left (float r) { return { r, true, false, false, true }; }
    static constexpr Corners right (float r) { return { r, false, true, true, false }; }
    static Corners of (Target, float radius);

    /** With only those corners round that the target has too. */
    Corners limitedTo (Target) const;

    bool isRound() const
    {
        return radius != 0 && (topLeft || topRight || bottomRight || bottomLeft);
    }
    float getRadius (juce::Rectangle<float> area) const;

    /** The outline of the area with these corners. */
    juce::Path createPath (juce::Rectangle<float> area) const;

    float radius = 0;
    bool topLeft = true, topRight = true, bottomRight = true, bottomLeft = true;
};
