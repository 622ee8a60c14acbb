#pragma once

#include "ui/ControlElement.h"

/** A bitmap at half its size, so that it stays sharp when the editor is zoomed. It reads
    Style::opacity and corners. */
struct PngBackgroundElement : ControlElement
{
    PngBackgroundElement (UiContext&, juce::Image, AttributeListSet style);

    std::optional<juce::Rectangle<int>> getPreferredBounds() override;
    void paint (juce::Graphics&) override;
    void resized() override { outline = createRoundedOutline(); }

private:
    const juce::Image image;
    juce::Path outline;
};

/** A line of one pixel just inside its Style::corners, in the Style::colour of the state. */
struct FrameElement : ControlElement
{
    using ControlElement::ControlElement;

    void paint (juce::Graphics&) override;
    void resized() override;

private:
    juce::Path outline;
};
