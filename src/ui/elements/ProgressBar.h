/*
 * Fills a share of its width from the left: a progress of 0.25 in 200 pixels gives 50, and a
 * negative one gives nothing.
 */
#pragma once

#include "ui/ControlElement.h"

/** Fills a part of its width with Style::colour. */
struct ProgressBar : ControlElement
{
    using ControlElement::ControlElement;

    void setProgress (float fraction)
    {
        progress = fraction;
        repaint();
    }

    void paint (juce::Graphics& g) override
    {
        g.setColour (getStateColour());
        g.fillRect (getLocalBounds().withWidth (std::max (0, int (float (getWidth()) * progress))));
    }

private:
    float progress = 0;
};
