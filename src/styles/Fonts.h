#pragma once

#include <juce_graphics/juce_graphics.h>

/** The heights of the editor's texts. */
struct FontSize
{
    static constexpr float tiny = 10, caption = 11.4f, note = 12, compact = 12.8f, normal = 13.8f,
                           large = 14.8f, heading = 18.8f, title = 21, banner = 31.8f;
};

/** The editor's typeface, with the style flags of juce::Font. */
juce::Font makeFont (float height, int styleFlags = juce::Font::plain);
