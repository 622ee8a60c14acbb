#pragma once

#include "statemodel/WaveStateModel.h"
#include "styles/TimerSlaves.h"
#include "ui/ConfigurableElement.h"

struct SharedObjects;

/** The wave's values at the positions 0 to 8191. */
std::vector<float> sampleWave (const WaveStateModel&);

/** The outline of a curve's stroke, to be filled: one sample for each column of the area and the
    last value at its right edge, all stretched from its left edge. */
juce::Path createCurveOutline (const std::vector<float>& samples, float lastValue,
                               juce::Rectangle<int> area, float stretch = 1);

/** The bright stretch that follows an LFO along its curve. It may wrap around the cycle's end. */
struct RunningLight
{
    static RunningLight at (float phase, float rate);

    float start = 0, end = 0;
};

/** The curve of the wave that is edited, with the running light of the selected section's LFO. */
struct WaveCurve : ConfigurableElement, private TimerSlave
{
    WaveCurve (UiContext&, WaveStateModel&, const SharedObjects&, AttributeListSet style);

    /** Where the wave lies in this component. */
    void setArea (juce::Rectangle<int>);
    /** Whether the host has switched the processing off. */
    bool isBypassed() const { return bypassed; }

    void paint (juce::Graphics&) override;

private:
    void tick() override;
    juce::ColourGradient createGradient() const;

    const WaveStateModel& wave;
    const SharedObjects& shared;
    juce::Rectangle<int> area;
    RunningLight light;
    bool bypassed;

    juce::Path outline;
    bool isOutlineStale = true; // several changes between two paints make it once
};
