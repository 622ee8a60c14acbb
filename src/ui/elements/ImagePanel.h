#pragma once

#include "ui/TvComponent.h"

struct BinaryObject;

/** Shows an embedded picture, an SVG image or a bitmap, behind its children. */
struct ImagePanel : TvComponent
{
    enum class BitmapScale { Full, Half };

    using TvComponent::TvComponent;

    /** The panel takes the size of the picture; none if that can't be read. */
    void setBackground (const BinaryObject& picture, BitmapScale = BitmapScale::Full);

    void paint (juce::Graphics&) override;

private:
    const juce::Drawable* svg = nullptr;
    juce::Image bitmap;
    float bitmapScale = 1;
};
