#pragma once

#include "ui/ControlElement.h"

struct WaveStateModel;

/** A small picture of a wave, in the Style::colour of the state. It reads Style::thickness and
    borders. */
struct WaveElement : ControlElement
{
    using ControlElement::ControlElement;

    /** Null shows nothing. */
    void setWave (const WaveStateModel*);

    void paint (juce::Graphics&) override;
    void resized() override { configurationChanged(); }

private:
    void configurationChanged() override { outline.clear(); }

    juce::Path curve;   // from 0 to 1, left to right and top to bottom
    juce::Path outline; // of its stroke; empty until it is first painted
};
