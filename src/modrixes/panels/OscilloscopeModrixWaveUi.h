#pragma once

#include "panels/ModrixWaveUi.h"

/** The Oscilloscope module's display, with a scale of levels and a row of controls below it. */
struct OscilloscopeModrixWaveUi : ModrixWaveUi
{
    explicit OscilloscopeModrixWaveUi (ModrixUi& panel);

private:
    void addControls();
    void setUpLayers();
    void thawWhenTheSignalChanges();
    void showViewSettings();
    void makeScale (float gainDecibels);
    void paintGrid (const WaveGrid&, juce::Graphics&) const;

    const bool sharesPanel; // with the trigger's setup above it

    // In fractions of the display's height, from the top
    std::vector<float> channelCentres, gridLines;
    float channelHalfHeight = 0;
};
