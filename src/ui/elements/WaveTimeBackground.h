#pragma once

#include "ui/ControlElement.h"

/** Hatches the part of the Time module's wave area that lies below a line from its top left corner,
    with Style::pattern and Style::line. */
struct WaveTimeBackground : ControlElement
{
    explicit WaveTimeBackground (UiContext&, AttributeListSet style = {});

    /** How many heights the line falls over the width. Nothing is drawn unless that is above 0. */
    void setRatio (float);

    void paint (juce::Graphics&) override;

private:
    float ratio = -1;
};
