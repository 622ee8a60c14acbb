#pragma once

#include <juce_gui_basics/juce_gui_basics.h>

struct BinaryObject;
struct SvgCache;
struct UiCache;

/** The look of the popup menus. Rows that are no plain items are in MenuRows.h. */
struct TvLookAndFeel : juce::LookAndFeel_V1
{
    enum ColourIds {
        outlineColourId = 100,
        separatorColourId,
        menuBackColourId,
        boxTextColourId,
        boxColourId,
        highlightedBoxColourId,
        tickedTextColourId,
        disabledTextColourId
    };

    struct TextStyle
    {
        int getRowWidth (const juce::String& text) const;
        int getRowHeight() const;
        juce::Rectangle<int> getTextArea (juce::Rectangle<int> row) const;

        juce::Font font;
        juce::BorderSize<int> padding;
    };

    struct ItemState
    {
        bool isEnabled, isTicked, isHighlighted;
    };

    /** Begins with the product's own accent. */
    TvLookAndFeel (UiCache&, SvgCache&);

    /** The accent is the colour of headers, ticks and the highlight. */
    void setColourScheme (juce::Colour accent);

    /** Draws what an item has beside its text, and chooses the font and colour for that. */
    void beginItem (juce::Graphics&, juce::Rectangle<int> row, ItemState) const;

    void drawPopupMenuBackground (juce::Graphics&, int width, int height) override;
    void drawPopupMenuItemWithOptions (juce::Graphics&, const juce::Rectangle<int>& row,
                                       bool isHighlighted, const juce::PopupMenu::Item&,
                                       const juce::PopupMenu::Options&) override;
    void drawPopupMenuColumnSeparatorWithOptions (juce::Graphics&, const juce::Rectangle<int>&,
                                                  const juce::PopupMenu::Options&) override;
    void getIdealPopupMenuItemSize (const juce::String& text, bool isSeparator, int, int& width,
                                    int& height) override;
    juce::Font getPopupMenuFont() override { return itemStyle.font; }
    int getPopupMenuBorderSize() override { return 0; }

    /** Neighbouring columns share one line. */
    int getPopupMenuColumnSeparatorWidthWithOptions (const juce::PopupMenu::Options&) override
    {
        return -1;
    }

    const TextStyle itemStyle, headerStyle, boxedHeaderStyle;

private:
    void drawIcon (juce::Graphics&, const BinaryObject& svg, juce::Colour, int x,
                   int centreY) const;

    UiCache& cache;
    SvgCache& svgs;
};
