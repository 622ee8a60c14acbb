/*
 * Declares the rows that a popup menu shows through JUCE's custom components. MenuRow takes JUCE's
 * calls for size and painting, and each concrete row only answers measure and draw, with a look
 * that is known to be there. Icons are small values copied into the rows that show them. The rows
 * hold no actions: ids, enabling and ticks stay with the menu item.
 */
#pragma once

#include "ui/menus/TvLookAndFeel.h"

struct AttributeList;
struct UiContext;

// The rows of a menu that JUCE's own items can't be. MenuBuilder makes them.

/** A picture in the room to the right of a row's text. */
struct MenuIcon
{
    MenuIcon() = default;

    /** It reads Style::iconNormal, borders and justification. */
    MenuIcon (UiContext&, const BinaryObject& svg, const AttributeList& style);

    // The picture must not be null, which drawText checks before it calls.
    void draw (juce::Graphics&, juce::Rectangle<int> room) const;

    // Not owned: it points at a drawing from ui.svgs, which has to outlive the icon.
    const juce::Drawable* picture = nullptr; // null for none
    juce::Rectangle<int> size;               // with the borders
    // From the corner of the bordered area to that of the picture, so the left and top borders.
    juce::Point<float> offset;
    juce::Justification justification = juce::Justification::centredRight;
};

// Final overrides keep the check for the look in one place, and a new kind of row needs just
// measure and draw.
struct MenuRow : juce::PopupMenu::CustomComponent
{
    explicit MenuRow (const juce::String& rowText) : text (rowText) {}

    void getIdealSize (int& width, int& height) final;
    void paint (juce::Graphics&) final;

    // Also given to the menu item by MenuBuilder's decorations. It can't change, so a measured
    // width stays right.
    const juce::String text;

protected:
    virtual juce::Point<int> measure (const TvLookAndFeel&) const = 0;
    virtual void draw (juce::Graphics&, const TvLookAndFeel&) const = 0;

    // Reads the menu item, so it is for use while a menu shows the row.
    TvLookAndFeel::ItemState getState() const;
    void drawText (juce::Graphics&, const TvLookAndFeel::TextStyle&, const MenuIcon& = {}) const;
};

struct MenuGap : MenuRow
{
    explicit MenuGap (int gapHeight) : MenuRow ({}), height (gapHeight) {}

    // The width is only a minimum, since a menu stretches its rows to the width of the column.
    juce::Point<int> measure (const TvLookAndFeel&) const override { return { 50, height }; }
    void draw (juce::Graphics&, const TvLookAndFeel&) const override {}

    const int height;
};

struct MenuHeader : MenuRow
{
    // Blanks around the title would shift it and widen the row, so they are trimmed.
    MenuHeader (const juce::String& title, MenuIcon menuIcon)
        : MenuRow (title.trim()),
          icon (std::move (menuIcon))
    {
    }

    juce::Point<int> measure (const TvLookAndFeel&) const override;
    void draw (juce::Graphics&, const TvLookAndFeel&) const override;

    const MenuIcon icon;
};

/** Heads a column. It can light up while the mouse is in that. */
struct BoxedMenuHeader : MenuRow, private juce::Timer
{
    BoxedMenuHeader (const juce::String& title, bool shouldFollowMouse)
        : MenuRow (title.trim()),
          followsMouse (shouldFollowMouse)
    {
    }

    // Undoes the registration with the desktop that parentHierarchyChanged may have made.
    ~BoxedMenuHeader() override;

    juce::Point<int> measure (const TvLookAndFeel&) const override;
    void draw (juce::Graphics&, const TvLookAndFeel&) const override;

    void followMouse (juce::Point<int> screenPosition);

    // Constant, so that the listener is removed under the same condition as it was added.
    const bool followsMouse;
    bool isLit = false;

private:
    // Called on entering a window as well as on leaving one, and so the place to start and stop
    // listening.
    void parentHierarchyChanged() override;
    // As a global listener it hears of moves over other components too, so only the screen
    // position means the same for all of them.
    void mouseMove (const juce::MouseEvent& e) override { followMouse (e.getScreenPosition()); }
    void timerCallback() override { followMouse (juce::Desktop::getMousePosition()); }
};

/** One line of a remark between the items. */
struct MenuDescription : MenuRow
{
    MenuDescription (const juce::String& line, juce::Colour textColour)
        : MenuRow (line),
          colour (textColour)
    {
    }

    juce::Point<int> measure (const TvLookAndFeel&) const override;
    void draw (juce::Graphics&, const TvLookAndFeel&) const override;

    // A default Colour means that of disabled items, looked up when drawing.
    const juce::Colour colour;
};

struct MenuItemWithIcon : MenuRow
{
    // The icon must have a picture to show. MenuBuilder makes a plain item otherwise.
    MenuItemWithIcon (const juce::String& title, MenuIcon menuIcon)
        : MenuRow (title),
          icon (std::move (menuIcon))
    {
    }

    juce::Point<int> measure (const TvLookAndFeel&) const override;
    void draw (juce::Graphics&, const TvLookAndFeel&) const override;

    const MenuIcon icon;
};

/** An item with a second, dimmer line. */
struct MenuItemWithHint : MenuRow
{
    MenuItemWithHint (const juce::String& title, const juce::String& secondLine)
        : MenuRow (title),
          hint (secondLine)
    {
    }

    juce::Point<int> measure (const TvLookAndFeel&) const override;
    void draw (juce::Graphics&, const TvLookAndFeel&) const override;

    // Drawn in the lower half of the row. It counts for the width, but isn't part of the item's
    // text.
    const juce::String hint;
};
