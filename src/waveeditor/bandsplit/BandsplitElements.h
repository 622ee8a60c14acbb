#pragma once

#include "ui/controls/CompositeControl.h"

struct BandId;
struct SvgElement;

/** The shape of a band's response. */
struct BandsplitSlope : ConfigurableElement
{
    BandsplitSlope (UiContext&, BandId);

    /** Covers the band and its flanks, which reach the bottom so many pixels beside it. */
    void setShape (juce::Rectangle<int> band, int leftFlank, int rightFlank);

    void paint (juce::Graphics&) override;

private:
    juce::Path shape;
};

/** The area of a band, with its name. */
struct BandsplitBand : ReactiveControl
{
    /** The value is that of the crossover which the band moves; null for the mid band. */
    BandsplitBand (UiContext&, BandId, ValueAdapter* value);

    void setSelected (bool);
    bool isSelected() const { return selected; }

    void paint (juce::Graphics&) override;

private:
    bool selected = false;
};

/** A crossover: a dashed line, and a grip below it. */
struct BandsplitHandle : CompositeControl
{
    static constexpr int width = 32;

    BandsplitHandle (UiContext&, ValueAdapter& frequency);

    void layoutParts() override;
    bool hitTest (int x, int y) override;
    void paint (juce::Graphics&) override;

    const BandsplitHandle* sibling = this;

private:
    /** What reacts to the mouse above the grip. It leaves a little of each band to be clicked. */
    juce::Rectangle<int> getHoverArea() const;

    SvgElement& grip;
};

/** Moves none, one or two spans, the left one first, off each other and into the width. */
void spreadLabelSpans (std::vector<juce::Range<int>>& spans, int width);
