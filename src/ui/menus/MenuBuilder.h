#pragma once

#include "ui/menus/MenuRows.h"

/** Puts a popup menu together. Every run of items begins and ends with a little room, the marks,
    unless a header or a gap stands there. */
struct MenuBuilder
{
    using Item = juce::PopupMenu::Item;

    // The result is for setEnabled and setTicked, until the next row is added.
    Item& addItem (const juce::String& text, int id, MenuIcon icon = {});
    Item& addItemWithHint (const juce::String& text, int id, const juce::String& hint);

    /** An empty row that keeps those of neighbouring columns in line. */
    void addFiller() { addItem ({}, noId).setEnabled (false); }

    /** A remark of one or more lines, by default in the colour of disabled items. */
    void addDescription (const juce::String& text, juce::Colour colour = {});
    void addSeparator();
    void addGap (int height);

    /** A header in the accent colour, which opens a run of items. */
    void addHeader (const juce::String& title, MenuIcon icon = {});
    /** The same header, but the marks are written as if it weren't there. */
    void addMenuHeader (const juce::String& title);
    /** A header in a box, for the top of a column. */
    void addSectionHeader (const juce::String& title);

    void addTopMark() { addGap (8); }
    void addBottomMark() { addGap (7); }
    void addColumnBreak();

    void beginSubMenu (const juce::String& title);
    void endSubMenu();

    /** Ends the run of items and leaves the builder empty. */
    juce::PopupMenu build();

    /** Whether the boxed headers that follow light up while the mouse is in their column. */
    bool highlightsColumns = false;

protected:
    juce::PopupMenu takeItems();

private:
    static constexpr int noId = -1;

    struct Level
    {
        juce::String title;
        std::vector<Item> items;
        enum { empty, inRun, afterGap } position = empty;
    };

    Item& add (const juce::String& text, int id, MenuRow* row);
    void addDecoration (MenuRow* row) { add (row->text, noId, row).setEnabled (false); }
    void openRun();
    void closeRun();

    std::vector<Level> levels { 1 }; // the last one is being filled
};
