#pragma once

#include "ui/ConfigurableElement.h"

struct WaveControl;

/** A strip under a wave, with a dot wherever the wave restarts something by leaving its floor. It
    belongs beside the wave's control, in front of it, and is as wide. */
struct ZeroBreakpointMarkerLine : ConfigurableElement
{
    ZeroBreakpointMarkerLine (UiContext&, WaveControl&);

    void paint (juce::Graphics&) override;

private:
    const WaveControl& control;
    std::vector<int> positions;
};
