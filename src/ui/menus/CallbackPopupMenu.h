#pragma once

#include "ui/menus/MenuBuilder.h"

/** A menu whose items are functions. It is built, shown and dropped in one place. Its end gets no
    mark by itself. */
struct CallbackPopupMenu : MenuBuilder
{
    explicit CallbackPopupMenu (UiContext&);

    Item& addItem (const juce::String& text, std::function<void()> action, MenuIcon icon = {});

    /** The options need a target component. Nothing is called once that is gone. */
    void showMenuAsync (const juce::PopupMenu::Options&, std::function<void()> onClosed = {});

    UiContext& ui;
    juce::LookAndFeel* lookAndFeel; // the editor's, unless it is given a module's

private:
    std::vector<std::function<void()>> actions; // by the item's id, from 1
};
