#pragma once

#include "styles/TimerSlaves.h"
#include "ui/ConfigurableElement.h"

struct SharedObjects;

/** Shows over one cycle of the Time module's input how far back it reaches: a line for the present,
    and one for the place that is played. Lines that are too fast to follow leave a blurred trail.
 */
struct WaveTimeOffset : ConfigurableElement, private TimerSlave
{
    WaveTimeOffset (UiContext&, const SharedObjects&);

    void paint (juce::Graphics&) override;

    /** The length of a cycle divided by the longest offset. Unless it is above 0, only the present
        is shown. */
    float cycleOverMaxOffset = -1;

private:
    void tick() override { repaint(); }

    void drawInput (juce::Graphics&, juce::Rectangle<int>) const;
    void drawLines (juce::Graphics&, juce::Rectangle<float>) const;
    void drawTrail (juce::Graphics&, juce::Rectangle<int>, float rate);

    const SharedObjects& shared;
    juce::Image trail, blurredTrail; // one row of the display's pixels: all rows are alike
};
