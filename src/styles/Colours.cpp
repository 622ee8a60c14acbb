/*
 * Stores the colour mode as a name in the preferences and adapts colours to it, brightening them
 * for high contrast.
 */
#include "styles/Colours.h"

#include "definitions/Preferences.h"

constexpr auto highContrastName = "highContrast";

ColourMode getColourMode (const Preferences& preferences)
{
    const auto name = preferences.getValue (Preferences::colourMode);
    // An unknown name means the default mode.
    return name == highContrastName ? ColourMode::HighContrast : ColourMode::Default;
}

void setColourMode (const Preferences& preferences, ColourMode mode)
{
    preferences.setValue (Preferences::colourMode,
                          mode == ColourMode::HighContrast ? highContrastName : "default");
}

Colours::Colours (ColourMode colourMode) : mode (colourMode) {}

juce::Colour Colours::adapt (juce::uint32 argb) const
{
    const juce::Colour colour (argb);
    const auto brightness = colour.getBrightness();

    if (mode == ColourMode::Default || brightness < 0.1f)
        return colour;

    // Lifts middle tones and flattens out below 1: brightness 0.5 becomes about 0.82. At the low
    // end the curve darkens instead, 0.1 giving about 0.06, so darker colours are returned
    // unchanged above.
    return colour.withBrightness (std::tanh (4 * std::pow (brightness, 1.8f)));
}

juce::Colour Colours::tintBlue (juce::Colour colour, juce::uint8 alpha,
                                juce::uint8 highContrastAlpha) const
{
    const auto strength = mode == ColourMode::HighContrast ? highContrastAlpha : alpha;
    return colour.overlaidWith (juce::Colours::lightblue.withAlpha (strength));
}
