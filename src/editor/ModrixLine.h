#pragma once

#include "editor/ModrixScreen.h"
#include "ui/Visibilities.h"
#include "ui/elements/Box.h"

#include <map>

struct ClickControl;
struct EditorContext;
struct ModrixButton;
struct PluginState;

/** The chain as a row of buttons, and behind them one that opens the module screen. It gives way to
    the trigger panel, unless the library is shown. */
struct ModrixLine : Box
{
    ModrixLine (UiContext&, EditorContext&, ModrixScreen&, Component& libraryView);

    void paintOverChildren (juce::Graphics&) override;

    std::map<ModrixId, ModrixButton*> buttons;
    ClickControl& addButton;

private:
    void addModrixButton (ModrixId);
    void updateButtons();
    void updateVisibility();
    void show (ModrixId);
    void moveToButton (ModrixId);
    void remove (ModrixId);

    EditorContext& context;
    PluginState& state;
    ModrixScreen& screen;
    Component& library;
    Visibilities visibilities { { &library, &screen }, [this] { updateVisibility(); } };
};
