#pragma once

#include "ui/ControlElement.h"

struct BinaryObject;

/** An icon in its own size, recoloured with the Style::palette of the state and placed by
    Style::justification inside Style::borders. Outside a control it is a plain picture. */
struct SvgElement : ControlElement
{
    SvgElement (UiContext&, const BinaryObject& svg, AttributeListSet style = {});

    /** Shows another image while the control is on. */
    SvgElement (UiContext&, const BinaryObject& svg, const BinaryObject& svgWhenOn,
                AttributeListSet style = {});

    std::optional<juce::Rectangle<int>> getPreferredBounds() override;
    void paint (juce::Graphics&) override;

protected:
    void configurationChanged() override;

private:
    struct Image
    {
        const BinaryObject* svg = nullptr;
        const juce::Drawable* recoloured = nullptr; // from when it is first shown
    };

    std::array<Image, 7> images; // by state
};
