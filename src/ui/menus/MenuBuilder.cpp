/*
 * Collects rows in a stack of levels, one for the menu and one for each sub-menu that is still
 * open. Each level remembers whether its rows are at a start, within a run or after a gap, and
 * from that openRun and closeRun decide whether a mark is due. Two plain items thus come out as a
 * gap of 8, the items and a gap of 7. build closes the run and takes the rows out, and endSubMenu
 * does so for the top level and hangs the result into the one below.
 */
#include "ui/menus/MenuBuilder.h"

MenuBuilder::Item& MenuBuilder::add (const juce::String& text, int id, MenuRow* row)
{
    // The item shares ownership of the row by reference count. A null row leaves the drawing to
    // the look and feel.
    return levels.back().items.emplace_back (text).setID (id).setCustomComponent (row);
}

void MenuBuilder::openRun()
{
    if (levels.back().position == Level::empty)
        addTopMark();

    // Set after the mark, since addGap leaves the position at afterGap.
    levels.back().position = Level::inRun;
}

void MenuBuilder::closeRun()
{
    if (levels.back().position == Level::inRun)
        addBottomMark();

    levels.back().position = Level::empty;
}

MenuBuilder::Item& MenuBuilder::addItem (const juce::String& text, int id, MenuIcon icon)
{
    openRun();
    return add (text, id, icon.picture ? new MenuItemWithIcon (text, std::move (icon)) : nullptr);
}

MenuBuilder::Item& MenuBuilder::addItemWithHint (const juce::String& text, int id,
                                                 const juce::String& hint)
{
    openRun();
    return add (text, id, new MenuItemWithHint (text, hint));
}

void MenuBuilder::addDescription (const juce::String& text, juce::Colour colour)
{
    openRun();

    // A row draws a single line, so each line of the text gets its own.
    for (const auto& line : juce::StringArray::fromTokens (text, "\n", {}))
        addDecoration (new MenuDescription (line, colour));

    addGap (3);
}

void MenuBuilder::addSeparator()
{
    openRun();

    // openRun has made sure that there is a last row. Separators in succession become one.
    if (! levels.back().items.back().isSeparator)
        add ({}, 0, nullptr).isSeparator = true;
}

void MenuBuilder::addGap (int height)
{
    addDecoration (new MenuGap (height));
    levels.back().position = Level::afterGap;
}

void MenuBuilder::addHeader (const juce::String& title, MenuIcon icon)
{
    addDecoration (new MenuHeader (title, std::move (icon)));
    levels.back().position = Level::inRun;
}

void MenuBuilder::addMenuHeader (const juce::String& title)
{
    // The position stays as it was, so the first item after this header still gets a top mark.
    addDecoration (new MenuHeader (title, {}));
}

void MenuBuilder::addSectionHeader (const juce::String& title)
{
    addDecoration (new BoxedMenuHeader (title, highlightsColumns));
    levels.back().position = Level::inRun;
}

void MenuBuilder::addColumnBreak()
{
    // The run is closed first, so that its bottom mark stays in the old column and the next item
    // opens with a top mark. In an empty menu there is nothing to break after.
    closeRun();

    if (auto& items = levels.back().items; ! items.empty())
        items.back().shouldBreakAfter = true;
}

void MenuBuilder::beginSubMenu (const juce::String& title) { levels.emplace_back().title = title; }

void MenuBuilder::endSubMenu()
{
    // Copied because build empties the level, title included. Only after the pop does addItem
    // write to the parent.
    const auto title = levels.back().title;
    auto subMenu = std::make_unique<juce::PopupMenu> (build());
    levels.pop_back();
    // JUCE accepts the id 0 here because the item has a sub-menu.
    addItem (title, 0).subMenu = std::move (subMenu);
}

juce::PopupMenu MenuBuilder::build()
{
    closeRun();
    return takeItems();
}

juce::PopupMenu MenuBuilder::takeItems()
{
    juce::PopupMenu menu;

    // The exchange leaves a fresh level behind, so the builder can be filled again.
    for (auto& item : std::exchange (levels.back(), {}).items)
        menu.addItem (std::move (item));

    return menu;
}
