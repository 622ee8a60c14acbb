#pragma once

#include "definitions/Defs.h"
#include "ui/Visibilities.h"
#include "ui/elements/Box.h"

#include <map>

struct ClickControl;
struct EditorContext;
struct ModrixButton;
struct ModrixScreen;
struct PluginState;

/** The chain as a row of buttons, and behind them one that opens the module screen. It gives way to
    the trigger panel. */
struct ModrixLine : Box
{
    ModrixLine (UiContext&, EditorContext&, ModrixScreen&);

    /** The line stays while that view is visible, and closes it when a module is chosen. */
    void attachLibrary (Component& view);

    void paintOverChildren (juce::Graphics&) override;

    std::map<ModrixId, ModrixButton*> buttons;
    ClickControl& addButton;

private:
    void addModrixButton (ModrixId);
    void updateButtons();
    void updateVisibility();
    void closeLibrary();
    void show (ModrixId);
    void moveToButton (ModrixId);
    void remove (ModrixId);

    EditorContext& context;
    PluginState& state;
    ModrixScreen& screen;
    SafePointer<Component> library;
    std::optional<Visibilities> visibilities;
};
