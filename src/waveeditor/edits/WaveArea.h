#pragma once

#include <juce_graphics/juce_graphics.h>

struct WavePoint;

/** The pixels of a component on which one cycle of a wave lies, with the value 1 at the top. */
struct WaveArea
{
    juce::Point<float> toPosition (const WavePoint&) const;
    juce::Point<int> toPixel (const WavePoint&) const;

    /** These two stay within what a point can have, also where the area is empty. */
    int xFromPixel (int x) const;
    float yFromPixel (int y) const;

    juce::Rectangle<int> bounds;
};
