#pragma once

#include "definitions/Defs.h"
#include "styles/TimerSlaves.h"
#include "ui/ConfigurableElement.h"

struct DriveModrixBandState;
struct SharedObjects;

/** A band's output level over its input level, with the part that the signal reaches in colour.
    While the drive moves quickly it shows all between its lowest and its highest curve. */
struct DriveTransferCurveDisplay : ConfigurableElement, private TimerSlave
{
    DriveTransferCurveDisplay (UiContext&, const DriveModrixBandState&, SharedObjects&,
                               AttributeListSet style);

    void paint (juce::Graphics&) override;
    void resized() override { makeShapes(); }

    bool isActive = true; // otherwise the signal passes the curves by, and a straight line is shown

private:
    /** All that the picture depends on. */
    struct Picture
    {
        auto tie() const
        {
            return std::tie (isActive, style, grip, push, accent, drive, reachedColumns);
        }

        bool isActive = false;
        Defs::DriveStyle style {};
        float grip = 0, push = 0, accent = 0;
        juce::Range<float> drive; // empty for a single curve
        juce::Range<int> reachedColumns;
    };

    struct Shape
    {
        juce::Path lines, areaBetween;
    };

    void tick() override;
    juce::Range<int> toColumns (float lowLevel, float highLevel) const;
    std::vector<float> getCurve (float drive) const;
    void makeShapes();

    const DriveModrixBandState& state;
    SharedObjects& shared;

    float inputLow = 0, inputHigh = 0; // they hold a peak, and sink slowly
    Picture shown;
    Shape whole, reached;
};
