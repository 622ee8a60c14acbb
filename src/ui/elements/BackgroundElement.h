#pragma once

#include "ui/ControlElement.h"

/** Fills its area, inside Style::corners, with the Style::colour of the state. */
struct BackgroundElement : ControlElement
{
    using ControlElement::ControlElement;

    /** To be filled in place of the area. */
    void setShape (juce::Path);

    void paint (juce::Graphics&) override;
    void resized() override;

protected:
    void configurationChanged() override;

private:
    juce::Path shape, outline;
};
