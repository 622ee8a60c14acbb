/*
 * Measures and draws the custom rows of a popup menu. JUCE asks a row for its size and to paint
 * itself, MenuRow finds the TvLookAndFeel and passes it on to measure and draw of the concrete
 * row, and most of these share measureText and drawText. BoxedMenuHeader also keeps an eye on the
 * mouse: while it sits in a window, mouse moves and a timer both end in followMouse, which decides
 * whether it is lit.
 */
#include "ui/menus/MenuRows.h"

#include "styles/UiCache.h"
#include "ui/SvgCache.h"
#include "ui/UiContext.h"

namespace
{
constexpr auto centredLeft = juce::Justification::centredLeft;

juce::Point<int> measureText (const TvLookAndFeel::TextStyle& style, const juce::String& text)
{
    return { style.getRowWidth (text), style.getRowHeight() };
}
} // namespace

MenuIcon::MenuIcon (UiContext& ui, const BinaryObject& svg, const AttributeList& style)
    : picture (&ui.svgs.get (svg, style.get (Style::iconNormal))),
      justification (style.get (Style::justification, juce::Justification::centredRight))
{
    const auto borders = style.get (Style::borders);
    // With borders of 2 on every side, a picture of 10 by 10 takes up 14 by 14 and is drawn 2 to
    // the right of and below that area's corner.
    size = borders.addedTo (ui.cache.get (svg).bounds.toFloat()).toNearestInt();
    offset = { borders.getLeft(), borders.getTop() };
}

void MenuIcon::draw (juce::Graphics& g, juce::Rectangle<int> room) const
{
    // Only the width and height of size matter here, as the justification finds the position
    // within the room.
    const auto at = justification.appliedToRectangle (size, room).getPosition().toFloat() + offset;
    picture->drawAt (g, at.x, at.y, 1);
}

// A menu that is dismissed with its editor has lost its look, a moment before it goes.
void MenuRow::getIdealSize (int& width, int& height)
{
    // Without the look, width and height keep the values the caller passed in.
    if (const auto* look = dynamic_cast<TvLookAndFeel*> (&getLookAndFeel()))
    {
        const auto size = measure (*look);
        width = size.x;
        height = size.y;
    }
}

void MenuRow::paint (juce::Graphics& g)
{
    if (const auto* look = dynamic_cast<TvLookAndFeel*> (&getLookAndFeel()))
        draw (g, *look);
}

TvLookAndFeel::ItemState MenuRow::getState() const
{
    return { getItem()->isEnabled, getItem()->isTicked, isItemHighlighted() };
}

// The font is set here, but the colour is the caller's to set beforehand.
void MenuRow::drawText (juce::Graphics& g, const TvLookAndFeel::TextStyle& style,
                        const MenuIcon& icon) const
{
    const auto area = style.getTextArea (getLocalBounds());
    g.setFont (style.font);
    g.drawText (text, area, centredLeft);

    // The room for the picture begins after the text, without its right padding, and ends a pixel
    // before the row does. In a row of 200, a text width of 80 with a padding of 10 leaves 70 to
    // 199.
    if (icon.picture != nullptr)
        icon.draw (g, area.withRight (getWidth() - 1)
                          .withLeft (style.getRowWidth (text) - style.padding.getRight()));
}

juce::Point<int> MenuHeader::measure (const TvLookAndFeel& look) const
{
    return measureText (look.headerStyle, text);
}

void MenuHeader::draw (juce::Graphics& g, const TvLookAndFeel& look) const
{
    g.setColour (look.findColour (juce::PopupMenu::headerTextColourId));
    drawText (g, look.headerStyle, icon);
}

BoxedMenuHeader::~BoxedMenuHeader()
{
    // The row may be deleted while it is still in a window, and the desktop would keep a dangling
    // pointer.
    if (followsMouse)
        juce::Desktop::getInstance().removeGlobalMouseListener (this);
}

juce::Point<int> BoxedMenuHeader::measure (const TvLookAndFeel& look) const
{
    return measureText (look.boxedHeaderStyle, text);
}

void BoxedMenuHeader::draw (juce::Graphics& g, const TvLookAndFeel& look) const
{
    g.setColour (look.findColour (isLit ? TvLookAndFeel::highlightedBoxColourId
                                        : TvLookAndFeel::boxColourId));
    g.fillRect (getLocalBounds().reduced (3));
    g.setColour (look.findColour (TvLookAndFeel::boxTextColourId));
    drawText (g, look.boxedHeaderStyle);
}

// The row outlives its window in the menu that a control keeps
void BoxedMenuHeader::parentHierarchyChanged()
{
    if (! followsMouse)
        return;

    // A row that is shown again must not start out lit from the last time.
    isLit = false;

    if (getParentComponent() != nullptr)
    {
        juce::Desktop::getInstance().addGlobalMouseListener (this);
        // The timer also notices a pointer whose moves no component here reports, such as one that
        // has left the window.
        startTimer (50);
    }
    else
    {
        juce::Desktop::getInstance().removeGlobalMouseListener (this);
        stopTimer();
    }
}

void BoxedMenuHeader::followMouse (juce::Point<int> screenPosition)
{
    const auto* window = getTopLevelComponent();

    if (! followsMouse || window != getCurrentlyModalComponent()) // else a sub-menu is open
        return;

    // Both go into the window's coordinates, because the column is compared with the window's
    // edges below.
    const auto mouse = window->getLocalPoint (nullptr, screenPosition);
    const auto column = window->getLocalArea (this, getLocalBounds());
    const auto isInWindow = window->getLocalBounds().contains (mouse);
    // On a line between two columns the state stays as it is, while the window's outer edges count
    // as part of their column. For a column from 0 to 100 in a window of 200, x 99 changes nothing
    // and x 0 lights the header.
    const auto isOnSharedLine =
        (mouse.x == column.getX() && mouse.x > 0) ||
        (mouse.x == column.getRight() - 1 && mouse.x < window->getWidth() - 1);

    if (isInWindow && isOnSharedLine)
        return;

    // The height doesn't matter, so the header is lit from anywhere in its column.
    const auto isInColumn = isInWindow && column.getHorizontalRange().contains (mouse.x);

    if (std::exchange (isLit, isInColumn) != isInColumn)
        repaint();
}

juce::Point<int> MenuDescription::measure (const TvLookAndFeel& look) const
{
    // The height is fixed at 13, whatever the style's row height.
    return measureText (look.itemStyle, text).withY (13);
}

void MenuDescription::draw (juce::Graphics& g, const TvLookAndFeel& look) const
{
    // The default colour, transparent black, stands for no choice.
    g.setColour (colour == juce::Colour() ? look.findColour (TvLookAndFeel::disabledTextColourId)
                                          : colour);
    drawText (g, look.itemStyle);
}

juce::Point<int> MenuItemWithIcon::measure (const TvLookAndFeel& look) const
{
    // The icon's width is added here, unlike in a header: a text of 80 with an icon of 14 asks for
    // 94.
    return measureText (look.itemStyle, text).translated (icon.size.getWidth(), 0);
}

void MenuItemWithIcon::draw (juce::Graphics& g, const TvLookAndFeel& look) const
{
    look.beginItem (g, getLocalBounds(), getState());
    drawText (g, look.itemStyle, icon);
}

juce::Point<int> MenuItemWithHint::measure (const TvLookAndFeel& look) const
{
    const auto& style = look.itemStyle;
    // As wide as the longer line. A row height of 20 gives 48.
    return { std::max (style.getRowWidth (text), style.getRowWidth (hint)),
             2 * style.getRowHeight() + 8 };
}

void MenuItemWithHint::draw (juce::Graphics& g, const TvLookAndFeel& look) const
{
    auto area = look.itemStyle.getTextArea (getLocalBounds()).reduced (0, 2);

    // This has to precede the title, which is drawn with the font and colour that g has
    // afterwards.
    look.beginItem (g, getLocalBounds(), getState());
    g.drawText (text, area.removeFromTop (area.getHeight() / 2), centredLeft);

    g.setColour (isItemHighlighted()
                     ? look.findColour (juce::PopupMenu::highlightedTextColourId).withAlpha (0.6f)
                     : look.findColour (TvLookAndFeel::disabledTextColourId));
    // removeFromTop has left the lower half in area.
    g.drawText (hint, area, centredLeft);
}
