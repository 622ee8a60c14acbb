#pragma once

#include <juce_graphics/juce_graphics.h>

/** The heights of the editor's texts. */
struct FontSize
{
    static constexpr float tiny = 10, caption = 11.4f, compact = 12.8f, normal = 13.8f,
                           large = 14.8f, title = 21;
};

/** The editor's typeface, with the style flags of juce::Font. */
juce::Font makeFont (float height, int styleFlags = juce::Font::plain);
