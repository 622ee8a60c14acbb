#pragma once

#include "ui/ControlElement.h"

struct RangeSliderControl;

/** The track of a range slider, in three segments of which the one under the mouse lights up. It
    reads Style::colour, corners, borders, lowOffset and highOffset. */
struct RangeSliderBackElement : ControlElement
{
    RangeSliderBackElement (UiContext&, const RangeSliderControl&, AttributeListSet style = {});

    void paint (juce::Graphics&) override;

    const RangeSliderControl& slider;
};

/** The range in Style::colour, between two handles in Style::handle with Style::handleCorners. */
struct RangeSliderElement : ControlElement
{
    RangeSliderElement (UiContext&, const RangeSliderControl&, AttributeListSet style = {});

    void paint (juce::Graphics&) override;

    const RangeSliderControl& slider;
};
