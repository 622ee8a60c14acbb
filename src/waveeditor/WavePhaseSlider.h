#pragma once

#include "ui/controls/MoveControl.h"

/** Where a one-shot ends: a line through the wave with a tab to drag it by. It shades the rest of
    the wave, and only the tab takes the mouse. */
struct WavePhaseSlider : MoveControl
{
    WavePhaseSlider (UiContext&, ValueAdapter& endPhase);

    juce::Rectangle<int> getTab() const;

    bool hitTest (int x, int y) override { return getTab().contains (x, y); }
    void paint (juce::Graphics&) override;
    void resized() override;

private:
    int tabXAtPress = 0;
};
