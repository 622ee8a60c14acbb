#pragma once

#include "ui/ControlElement.h"

/** Pictures an LFO's smoothing: a fall that the control's value rounds off. */
struct SmoothingCurveElement : ControlElement
{
    using ControlElement::ControlElement;

    void paint (juce::Graphics&) override;
};
