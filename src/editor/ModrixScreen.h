#pragma once

#include "definitions/Defs.h"
#include "ui/elements/ImagePanel.h"

struct EditorContext;
struct PluginState;
struct QuickPresetDescriptor;

/** The screen that offers the modules, a tile for each. It can be left once the chain has one. */
struct ModrixScreen : ImagePanel
{
    ModrixScreen (UiContext&, EditorContext&);

    /** Goes back to the section of the module that was selected last. */
    void selectModrix (ModrixId);

    /** The screen counts as hidden at once. */
    void fadeOut();

    void mouseUp (const juce::MouseEvent&) override;
    void visibilityChanged() override;
    void paintOverChildren (juce::Graphics&) override;

private:
    void addCloseButton();
    void addTiles();
    void addTile (ModrixId, juce::Rectangle<int> bounds);
    void choose (const QuickPresetDescriptor&);
    void leaveIfPossible();

    EditorContext& context;
    PluginState& state;
    std::array<int, numOptions<ModrixId>> lastSections {};
};
