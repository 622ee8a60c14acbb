/*
 * Measures and paints the rows, background and column lines of popup menus. The TextStyle that
 * gives a row its size also places the text in it, so a change of padding moves both together. The
 * constructor fills a table of colours, and the paint methods look them up at each call, so that a
 * new accent needs nothing but a repaint. Icons take their size from the UiCache and their
 * coloured drawing from the SvgCache; both are held by reference and must outlive this object.
 */
#include "ui/menus/TvLookAndFeel.h"

#include "resources/EmbeddedFiles.h"
#include "styles/Fonts.h"
#include "styles/UiCache.h"
#include "ui/SvgCache.h"

namespace
{
/** The last column of pixels belongs to the line at the row's right. */
juce::Rectangle<int> inside (juce::Rectangle<int> row) { return row.withTrimmedRight (1); }
} // namespace

int TvLookAndFeel::TextStyle::getRowWidth (const juce::String& text) const
{
    return padding.getLeftAndRight() + int (std::ceil (font.getStringWidthFloat (text)));
}

int TvLookAndFeel::TextStyle::getRowHeight() const
{
    // The extra pixel is the one that the highlight leaves free at the bottom of a row.
    return juce::roundToInt (font.getHeight()) + padding.getTopAndBottom() + 1;
}

juce::Rectangle<int> TvLookAndFeel::TextStyle::getTextArea (juce::Rectangle<int> row) const
{
    return padding.subtractedFrom (inside (row));
}

TvLookAndFeel::TvLookAndFeel (UiCache& uiCache, SvgCache& svgCache)
    : itemStyle { makeFont (FontSize::normal), { 1, 20, 3, 20 } },
      headerStyle { makeFont (FontSize::compact, juce::Font::bold), { 13, 20, 2, 20 } },
      boxedHeaderStyle { makeFont (FontSize::normal, juce::Font::bold), { 12, 20, 12, 20 } },
      cache (uiCache),
      svgs (svgCache)
{
    // The highest byte is the opacity. Two colours are absent, as setColourScheme sets them from
    // the accent.
    const std::pair<int, juce::uint32> scheme[] = {
        { outlineColourId, 0xff575759 },
        { separatorColourId, 0xff333335 },
        { menuBackColourId, 0xf2121214 },
        { boxTextColourId, 0xe6ffffff },
        { boxColourId, 0xff29292c },
        { highlightedBoxColourId, 0xff333335 },
        { tickedTextColourId, 0xffffffff },
        { disabledTextColourId, 0x4cffffff },
        { juce::PopupMenu::textColourId, 0xb2ffffff },
        { juce::PopupMenu::highlightedTextColourId, 0xff000000 },
        { juce::PopupMenu::backgroundColourId, 0 } // or JUCE makes the window opaque
    };

    for (const auto& [id, argb] : scheme)
        setColour (id, juce::Colour (argb));

    setColourScheme (juce::Colour (0xffec7811));
}

void TvLookAndFeel::setColourScheme (juce::Colour accent)
{
    // Ticks have no colour of their own: beginItem takes the highlight's for them.
    setColour (juce::PopupMenu::headerTextColourId, accent);
    setColour (juce::PopupMenu::highlightedBackgroundColourId, accent);
}

void TvLookAndFeel::drawIcon (juce::Graphics& g, const BinaryObject& svg, juce::Colour colour,
                              int x, int centreY) const
{
    const auto y = centreY - cache.get (svg).bounds.getHeight() / 2;
    svgs.getInColour (svg, colour).drawAt (g, float (x), float (y), 1);
}

void TvLookAndFeel::drawPopupMenuBackground (juce::Graphics& g, int width, int height)
{
    g.fillAll (findColour (menuBackColourId));
    g.setColour (findColour (outlineColourId));
    // Half a pixel thick and half a pixel in, the line stays within the outermost pixel of each
    // side.
    g.drawRect (0.5f, 0.5f, float (width - 1), float (height - 1), 0.5f);
}

void TvLookAndFeel::beginItem (juce::Graphics& g, juce::Rectangle<int> row, ItemState state) const
{
    const auto accent = findColour (juce::PopupMenu::highlightedBackgroundColourId);

    if (state.isHighlighted)
    {
        // The highlight comes first, since the tick and the caller's text go on top of it.
        g.setColour (accent);
        // A row from 0 to 100 is filled from 2 to 98.
        g.fillRect (juce::BorderSize (0, 2, 1, 1).subtractedFrom (inside (row)));
    }

    // On the highlight an accent-coloured tick would vanish, so it turns to translucent black
    // there.
    if (state.isTicked)
        drawIcon (g, menu_tick_svg, state.isHighlighted ? juce::Colour (0x80000000) : accent,
                  row.getX(), row.getCentreY());

    g.setFont (itemStyle.font);
    // The first match wins: a highlighted row looks the same whether it is enabled or not. The
    // casts give ids from two enums one type.
    g.setColour (findColour (state.isHighlighted ? int (juce::PopupMenu::highlightedTextColourId)
                             : ! state.isEnabled ? disabledTextColourId
                             : state.isTicked    ? tickedTextColourId
                                                 : int (juce::PopupMenu::textColourId)));
}

void TvLookAndFeel::drawPopupMenuItemWithOptions (juce::Graphics& g,
                                                  const juce::Rectangle<int>& row,
                                                  bool isHighlighted,
                                                  const juce::PopupMenu::Item& item,
                                                  const juce::PopupMenu::Options&)
{
    if (item.isSeparator)
    {
        g.setColour (findColour (separatorColourId));
        // The y is absolute, so the origin must be at the row's top. In a row 3 high this is the
        // middle line.
        g.fillRect (inside (row).reduced (1, 0).withY (1).withHeight (1));
        return;
    }

    beginItem (g, row, { item.isEnabled, item.isTicked, isHighlighted });
    g.drawText (item.text, itemStyle.getTextArea (row), juce::Justification::centredLeft, false);

    if (item.subMenu != nullptr)
    {
        const auto& caret = sub_menu_caret_svg;
        // The icon's box ends 3 pixels beyond the row: with a row that ends at 100 and an icon 16
        // wide, x is 87.
        const auto x = inside (row).getRight() + 4 - cache.get (caret).bounds.getWidth();
        drawIcon (g, caret, juce::Colour (isHighlighted ? 0xff000000 : 0xb2ffffff), x,
                  row.getCentreY());
    }
}

void TvLookAndFeel::drawPopupMenuColumnSeparatorWithOptions (juce::Graphics& g,
                                                             const juce::Rectangle<int>& bounds,
                                                             const juce::PopupMenu::Options&)
{
    g.setColour (findColour (outlineColourId));
    // Columns overlap by one pixel, and the line takes that pixel. Its ends leave room for the
    // outline.
    g.fillRect (bounds.getX() - 1, 1, 1, std::max (0, bounds.getHeight() - 2));
}

void TvLookAndFeel::getIdealPopupMenuItemSize (const juce::String& text, bool isSeparator, int,
                                               int& width, int& height)
{
    width = isSeparator ? 50 : itemStyle.getRowWidth (text);
    height = isSeparator ? 3 : itemStyle.getRowHeight();
}
