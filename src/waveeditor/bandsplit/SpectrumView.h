#pragma once

#include "styles/TimerSlaves.h"
#include "ui/ConfigurableElement.h"

struct SharedObjects;

/** The spectrum of the selected module's output: ten octaves wide, and from 0 down to -72 dB. */
struct SpectrumView : ConfigurableElement, private TimerSlave
{
    static constexpr int numOctaves = 10, rangeDecibels = 72;

    SpectrumView (UiContext&, const SharedObjects&);

    void paint (juce::Graphics&) override;
    void resized() override;

private:
    /** In the bass one bin over several columns, in the treble one column of several bins. */
    struct Segment
    {
        int firstBin, endBin, numColumns;
        float decibels = 0;
    };

    void tick() override;
    void mapBins();
    /** Whether any has changed. */
    bool readLevels();
    void buildCurve();

    const SharedObjects& shared;
    double sampleRate = 0;       // that the bins are mapped for
    std::vector<float> binUnder; // each column
    std::vector<Segment> segments;
    juce::Path curve, stroke;
};
