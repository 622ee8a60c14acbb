#pragma once

#include "core/Events.h"
#include "styles/TimerSlaves.h"
#include "ui/ControlElement.h"

struct BackgroundElement;
struct GradientElement;
struct TextElement;

/** How a tip that is too wide moves: it waits, blends its left edge in, scrolls to its end, blends
    its right edge out, waits and starts again. */
struct TipScrolling
{
    struct Position
    {
        int offset = 0, leftBlend = 0, rightBlend = 0; // in pixels
    };

    Position getPosition (juce::uint32 milliseconds) const;

    int overflow = 0; // by how much the text is wider than the view
    int blendWidth = 15, millisecondsPerPixel = 17, delayMilliseconds = 1500;
};

/** The tip bar: shows the text of the latest tip event on one line, from the next tick on. An
    event with a value keeps the bar for so many ticks. */
struct TipView : ControlElement, private EventResponder, private TimerSlave, private juce::Timer
{
    explicit TipView (UiContext&);

    void resized() override;

    BackgroundElement& back;
    TextElement& text;

private:
    void configurationChanged() override { resized(); }
    void respond (const Event&) override;
    void tick() override;
    void timerCallback() override;
    void placeParts (TipScrolling::Position);

    GradientElement &leftEdge, &rightEdge;
    juce::String latestTip, announcement, shownTip;
    int announcementTicks = 0;
    juce::Rectangle<int> textBounds;
    TipScrolling scrolling;
    juce::uint32 startMilliseconds = 0;
};
