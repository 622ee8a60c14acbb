#pragma once

#include "ui/ControlElement.h"

/** Fills its area, inside Style::borders and corners, with a gradient that a function makes of the
    state's colours Style::a and Style::b. */
struct GradientElement : ControlElement
{
    using Function = std::function<juce::ColourGradient (float value, juce::Rectangle<float> area,
                                                         juce::Colour a, juce::Colour b)>;

    /** From a to b. */
    static Function toRight();
    static Function toLeft();

    GradientElement (UiContext&, Function, AttributeListSet style = {});

    void paint (juce::Graphics&) override;
    void resized() override;

protected:
    void configurationChanged() override;
    void stateChanged() override;
    void refresh() override;

private:
    void updateFill();

    Function createGradient;
    juce::FillType fill;
    juce::Path outline;
};
