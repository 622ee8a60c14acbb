#pragma once

#include "ui/controls/ClickControl.h"
#include "ui/elements/TextElement.h"

/** A marked-up text whose regions of the kind "link" light up under the mouse and can be clicked.
    They need a style of their own: text.setKindStyle ("link", ...). */
struct RegionClickControl : ClickControl
{
    RegionClickControl (UiContext&, AttributeListSet textStyle);

    void mouseDown (const juce::MouseEvent&) override;
    void mouseMove (const juce::MouseEvent&) override;

    TextElement& text;
    std::function<void (juce::String)> onLink; // gets the first parameter of the region

protected:
    void clicked() override;
    void stateChanged() override;

private:
    void showLink (std::optional<size_t> region);
};
