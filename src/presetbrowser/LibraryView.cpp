/*
 * Puts the preset library into the editor: its screen, the chooser in the header, the sync
 * controls and the menu entries. The screen starts hidden, and its browser is built when it is
 * first shown. Showing or hiding the library goes through setVisible, and visibilityChanged then
 * gives the main screen the opposite state, so one of them takes the place of the other. When a
 * sync finishes, the filter is notified and the packs in the browser are updated.
 */
#include "presetbrowser/LibraryView.h"

#include "core/ServiceProvider.h"
#include "definitions/FixedTexts.h"
#include "editor/EditorContext.h"
#include "editor/MainScreen.h"
#include "library/PresetManager.h"
#include "library/StartupPreset.h"
#include "library/sync/SyncThread.h"
#include "presetbrowser/PackCommands.h"
#include "presetbrowser/PresetBrowserControl.h"
#include "presetbrowser/PresetChooser.h"
#include "presetbrowser/PresetCommands.h"
#include "presetbrowser/PresetPackFilterControl.h"
#include "presetbrowser/SyncControls.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "ui/menus/MainMenu.h"

// The constructor adds the view to the main screen's parent, so the caller needn't do so.
TvComponent& createLibraryView (EditorContext& context, MainScreen& mainScreen)
{
    return *new LibraryView (context, mainScreen);
}

// The PresetManager has to be registered before this runs, as its pointer is dereferenced at once.
// The main screen must already have a parent.
LibraryView::LibraryView (EditorContext& editorContext, MainScreen& screen)
    : ImagePanel (screen.ui),
      context (editorContext),
      mainScreen (screen),
      presets (*context.services.getService<PresetManager> (ServiceDomain::Base))
{
    setBackground (background_preset_browser_svg);
    // Moves the upper edge and keeps the lower one, which leaves the top 92 pixels to the header.
    setBounds (mainScreen.getBounds().withTop (92));

    auto& parent = *mainScreen.getParentComponent();
    // Adds the view without showing it, so the main screen is seen first.
    parent.addChildComponent (this);
    // The overlay layer has to stay in front, since it holds the chooser that opens and closes
    // this view.
    toBehind (&mainScreen.overlayLayer);

    // A click anywhere takes the keyboard from the search field
    parent.setWantsKeyboardFocus (true);
    setWantsKeyboardFocus (true);

    // The trigger panel opens behind the library. A preset that leaves it open doesn't count.
    follow (context.state.audioTriggering.setupIsVisible, [this] {
        const auto isOpen = context.state.audioTriggering.setupIsVisible.get();

        // The exchange stands first so that it records the state on each call. A change from
        // closed to open hides the library; a notification that finds the panel open as before
        // doesn't.
        if (! std::exchange (isTriggerSetupOpen, isOpen) && isOpen)
            setVisible (false);
    });

    addChooser();

    // Without a web service there is nothing to sync, so the header and the menu get no controls
    // for it.
    if (context.sync.web.hasService())
        addSyncControls();

    addMenuEntries();
}

void LibraryView::addChooser()
{
    auto& chooser = mainScreen.overlayLayer.add<PresetChooser> ({ 391, 7, 219, 30 }, presets,
                                                                context.state.metaData);
    chooser.nameButton.onClick = [this] { setVisible (! isVisible()); };
}

void LibraryView::addSyncControls()
{
    auto& controls =
        mainScreen.overlayLayer.add<SyncControls> ({ 0, 0, getWidth(), 44 }, context.sync);

    // The builder keeps a reference to the controls, so they must exist whenever it runs.
    mainScreen.mainMenu.addSectionBuilder (
        MainMenu::presetLibrary, [&controls] (auto& menu) { controls.addMenuEntry (menu); });

    listenTo (context.sync.status, [this] (auto) {
        if (context.sync.status.get().state != SyncStatus::finished)
            return;

        presets.filter.notify();

        // A sync can finish before the library was ever shown, and then there is no browser yet.
        if (browser != nullptr)
            browser->packFilter.updatePacks();
    });
}

void LibraryView::addMenuEntries()
{
    auto& mainMenu = mainScreen.mainMenu;

    mainMenu.addSectionBuilder (MainMenu::preset, [this] (CallbackPopupMenu& menu) {
        menu.addItem ("Init", [this] { loadInitPreset(); });
        PresetCommands { ui, presets }.addSaveEntries (menu, context.state.metaData);
    });
    mainMenu.addSectionBuilder (MainMenu::presetLibrary,
                                [this] (auto& menu) { addLegacyEntry (menu); });

    if (presets.isAdministrator)
        mainMenu.addSectionBuilder (MainMenu::packs,
                                    [this] (auto& menu) { addPackEntries (menu, presets); });
}

void LibraryView::addLegacyEntry (CallbackPopupMenu& menu)
{
    const auto isOn = ui.preferences.getValue (Preferences::showLegacyPresets) == "Yes";
    // Takes the state that the tick shows, so a click writes the opposite of what the user saw.
    // The tick is read from the preference while the filter holds its own value, so both have to
    // change together.
    const auto flip = [this, isOn] {
        ui.preferences.setValue (Preferences::showLegacyPresets, isOn ? "No" : "Yes");
        presets.filter.showLegacyPresets.setValue (! isOn);
    };

    menu.addItem ("Show Legacy Presets", flip).setTicked (isOn);
    menu.addDescription (Texts::getInstance().mainMenuShowLegacyPresetsHint.value());
}

void LibraryView::loadInitPreset()
{
    const auto& startup = *context.services.getService<StartupPreset> (ServiceDomain::Base);
    // Done before loading, so the main screen comes back even if the preset fails to load.
    setVisible (false);

    // After a failure the current preset stays the one it was.
    if (context.transmitter.applyResult (startup.load (context.transmitter)))
        presets.setCurrentPreset (defaultPresetHash, {});
}

void LibraryView::visibilityChanged()
{
    // The browser is made once and then kept, so later openings find it as it was left.
    if (isVisible() && browser == nullptr)
    {
        browser = &add<PresetBrowserControl> (Placement::topLeft (0, 3), presets);
        browser->closeButton.onClick = [this] { setVisible (false); };
    }

    // Runs for each change of visibility, whether it came from the chooser, the close button, the
    // trigger panel or the Init entry.
    mainScreen.setVisible (! isVisible());
}
