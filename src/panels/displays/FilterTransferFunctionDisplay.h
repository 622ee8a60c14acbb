#pragma once

#include "filters/FilterDesign.h"
#include "styles/TimerSlaves.h"
#include "ui/ConfigurableElement.h"

struct FilterModrixBandState;
struct SharedObjects;

/** The gain of an ideal filter of that design at a frequency in Hertz. Cutoff and resonance are
    control values from 0 to 1. */
double getFilterMagnitude (FilterDesign, float cutoff, float resonance, double frequency);

/** The response of a band's filter as it is playing: 20 Hz to 22 kHz, and 30 dB up and down. */
struct FilterTransferFunctionDisplay : ConfigurableElement, private TimerSlave
{
    FilterTransferFunctionDisplay (UiContext&, const FilterModrixBandState&, SharedObjects&,
                                   AttributeListSet style);

    void paint (juce::Graphics&) override;
    void resized() override;

private:
    void tick() override;
    void makeCurve();

    const FilterModrixBandState& state;
    SharedObjects& shared;

    std::tuple<FilterWrapperType, float, float> shown; // type, cutoff and resonance
    juce::Path outline, curve;
};
