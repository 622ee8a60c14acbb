#pragma once

#include "ui/elements/ImagePanel.h"

struct CallbackPopupMenu;
struct EditorContext;
struct MainScreen;
struct PresetBrowserControl;
struct PresetManager;

/** The screen with the preset browser, which takes the place of the main screen while it is
    visible. It also puts the library's controls into the header, and its entries into the menu. */
struct LibraryView : ImagePanel
{
    LibraryView (EditorContext&, MainScreen&);

    PresetBrowserControl* browser = nullptr; // made when it is first shown: the editor opens sooner

private:
    void addChooser();
    void addSyncControls();
    void addMenuEntries();
    void addLegacyEntry (CallbackPopupMenu&);
    void loadInitPreset();
    void visibilityChanged() override;

    EditorContext& context;
    MainScreen& mainScreen;
    PresetManager& presets;
    bool isTriggerSetupOpen = false;
};
