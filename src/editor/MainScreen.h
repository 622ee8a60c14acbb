#pragma once

#include "core/Events.h"
#include "ui/elements/ImagePanel.h"

struct EditorContext;
struct MainMenu;

/** The background of the window, and the layer with what stays in front of all screens: the header
    and the tip bar. */
struct MainScreen : ImagePanel, private EventResponder
{
    /** The parent gets the screen and, in front of it, the layer. */
    MainScreen (UiContext&, EditorContext&, TvComponent& parent);

    void showHelp();

    TvComponent& overlayLayer;
    MainMenu& mainMenu;

private:
    void addLogos();
    void addMasterMix();
    void addBypassSwitch();
    void addHelpButton();
    void addNotifications();
    void reportTextErrors();

    void respond (const Event& updateAvailable) override;

    EditorContext& context;
};

/** Adds the preset library beside the main screen, hidden, and its controls to the header. Showing
    it hides the main screen, and hiding it brings that back. Defined in presetbrowser/. */
TvComponent& createLibraryView (EditorContext&, MainScreen&);
