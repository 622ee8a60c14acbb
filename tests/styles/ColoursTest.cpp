/*
 * Compares colours of the two palettes with fixed values, then checks how the chosen mode is
 * stored in the preferences and read back.
 */
#include "styles/Colours.h"

#include "definitions/Preferences.h"

#include <gtest/gtest.h>

TEST (Colours, followTheContrastCurveInHighContrastOnly)
{
    // Pointers to members let one row check the same colour in both palettes. The texts are alpha,
    // red, green and blue in hex. Alpha can change too: the last row goes from dc to e6, while the
    // overlay keeps b2.
    const std::tuple<juce::Colour Colours::*, const char*, const char*> cases[] = {
        { &Colours::background, "ff141418", "ff141418" }, // just below the curve
        { &Colours::displayBackgroundDown, "ff1a1a1e", "ff131316" },
        { &Colours::mutedText, "ff7e7e82", "ffcdcdd4" },
        { &Colours::accent, "ffec7913", "ffff8214" },
        { &Colours::dangerOver, "ffff4040", "ffff4040" },
        { &Colours::tabTextDisabled, "ff7e7e82", "ffcdcdd4" },
        { &Colours::inactiveOverlay, "b22e2e32", "b2313136" },
        { &Colours::addButtonTint, "33727274", "336e6e70" },
        { &Colours::paleGreyBlueTinted, "dcb5c4cc", "e6cce4ee" },
    };
    const Colours usual (ColourMode::Default), contrasting (ColourMode::HighContrast);

    for (const auto& [colour, inUsual, inContrasting] : cases)
    {
        EXPECT_EQ ((usual.*colour).toString(), inUsual);
        EXPECT_EQ ((contrasting.*colour).toString(), inContrasting);
    }
}

TEST (Colours, takeHighContrastForItsExactNameOnly)
{
    const Preferences preferences ("Test colours");

    setColourMode (preferences, ColourMode::HighContrast);
    EXPECT_EQ (preferences.getValue (Preferences::colourMode), "highContrast");
    EXPECT_EQ (getColourMode (preferences), ColourMode::HighContrast);

    // Another capital, a trailing space or an empty text is enough to get the default mode.
    for (const auto* other : { "default", "HighContrast", "highContrast ", "" })
    {
        preferences.setValue (Preferences::colourMode, other);
        EXPECT_EQ (getColourMode (preferences), ColourMode::Default) << other;
    }
}
