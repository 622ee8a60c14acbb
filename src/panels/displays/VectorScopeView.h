#pragma once

#include "styles/TimerSlaves.h"
#include "ui/ConfigurableElement.h"

struct VectorScopeImage;

/** The stereo image of a module's output: a half disc on which each sample glows for a moment. */
struct VectorScopeView : ConfigurableElement, private TimerSlave
{
    static constexpr int margin = 12;

    /** The width at which the half disc has its margin on all sides. */
    static constexpr int getWidthFor (int height) { return 2 * (height - margin); }

    VectorScopeView (UiContext&, VectorScopeImage&, AttributeListSet style);

    void paint (juce::Graphics&) override;
    void resized() override;

private:
    void tick() override;

    VectorScopeImage& source;
    juce::Image image;
    juce::Rectangle<float> disc;
    juce::Path rim;
};
