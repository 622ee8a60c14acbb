#pragma once

#include "audio/lfo/LfoRate.h"
#include "ui/ConfigurableElement.h"

/** A position from 0 to 1 within a note length, on a grid of so many divisions: "3/16", "2 Bars".
 */
juce::String barsText (BeatFraction length, int numDivisions, float position, int numDecimals);

/** The labels of a wave's time axis, evenly spread between the style's borders. */
struct WaveXLabels : ConfigurableElement
{
    explicit WaveXLabels (UiContext&);

    void setLabels (const juce::StringArray&);
    const juce::StringArray& getLabels() const { return labels; }

    void paint (juce::Graphics&) override;

private:
    void configurationChanged() override;

    juce::StringArray labels;
    int firstHalfWidth = 0, lastHalfWidth = 0;
};
