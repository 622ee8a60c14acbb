#pragma once

#include "ui/ConfigurableElement.h"

/** The labels of a wave's value axis. */
struct WaveYLabels : ConfigurableElement
{
    explicit WaveYLabels (UiContext&);

    /** From the top down; a label may have several lines. They are spread evenly unless each has a
        position, from 0 at the top to 1. */
    void setLabels (const juce::StringArray&, std::vector<float> labelPositions = {});
    const juce::StringArray& getLabels() const { return labels; }

    void paint (juce::Graphics&) override;

private:
    juce::StringArray labels;
    std::vector<float> positions;
};
