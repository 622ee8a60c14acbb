#pragma once

#include "ui/ControlElement.h"
#include "ui/elements/Regions.h"

#include <map>

/** A paragraph of marked-up text that wraps at words. It reads Style::font, colour.normal,
    justification and borders; Style::maxTextWidth limits its preferred width. */
struct TextElement : ControlElement
{
    using ControlElement::ControlElement;

    void setText (const juce::String& markedUp);

    /** The text as it is shown. */
    juce::String getText() const;
    const std::vector<Region>& getRegions() const { return regions; }

    /** Style::kindFont and kindColour for the regions of a kind. A second look is that of the
        active region. */
    void setKindStyle (const juce::String& kind, AttributeListSet);

    /** The index of the region of that kind that is drawn there. */
    std::optional<size_t> findRegionAt (juce::Point<int>, const juce::String& kind);

    void setActiveRegion (std::optional<size_t>);
    std::optional<size_t> getActiveRegion() const { return activeRegion; }

    /** At the present width; -1 if there are fewer lines. */
    int getLineHeight (int line);

    std::optional<juce::Rectangle<int>> getPreferredBounds() override;
    void paint (juce::Graphics&) override;
    void resized() override { layout.reset(); }

protected:
    void configurationChanged() override { layout.reset(); }

private:
    juce::TextLayout createLayout (float width, juce::Justification);
    const juce::TextLayout& getLayout();
    void contentChanged();

    std::vector<Region> regions;
    std::vector<juce::Range<int>> laidOutRanges; // of the regions, with the breaks in long words
    std::map<juce::String, AttributeListSet> kinds;
    std::optional<size_t> activeRegion;
    std::optional<juce::TextLayout> layout; // made when it is needed
};
