/*
 * Adds the menu entries with which packs are created and edited. Choosing one opens a dialog, and
 * the dialog's callback passes the result to the database controller. The user interface and the
 * controller are captured by reference, so they have to outlive the menu entries and the dialogs.
 */
#include "presetbrowser/PackCommands.h"

#include "definitions/FixedTexts.h"
#include "library/DatabaseController.h"
#include "library/PresetManager.h"
#include "presetbrowser/EditPackDialog.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/menus/CallbackPopupMenu.h"

static void showAddPackDialog (UiContext& ui, DatabaseController& controller)
{
    auto& dialog = ui.dialogs.open<InputDialog> (
        DialogTexts { "Add New Pack",
                      "Enter a name for the new Pack",
                      "CAREFUL! It requires database editing to change Pack names or to remove "
                      "Packs.",
                      { "Cancel", "OK" } },
        InputDialog::Input { {}, 60, juce::String (searchCharacters) + "@" });

    dialog.onResult = [&ui, &controller, &dialog] (int button) {
        const auto name = dialog.getValue();

        // Button 1 is OK, the second in the list above. An empty name is dropped without a
        // message.
        if (button != 1 || name.isEmpty())
            return;

        // The names are fetched when the dialog is answered, so a pack added while it was open is
        // noticed.
        if (controller.getPackNames().contains (name))
            ui.events.send ({ EventId::Error, "Error\nThe Pack \"" + name + "\" already exists." });
        else
            controller.addPack (name);
    };
}

void addPackEntries (CallbackPopupMenu& menu, PresetManager& presets)
{
    auto& ui = menu.ui;
    auto& controller = presets.controller;

    menu.addItem ("Add New Pack", [&ui, &controller] { showAddPackDialog (ui, controller); });

    for (const auto& name : controller.getPackNames())
        menu.addItem ("Edit Pack: " + name, [&ui, &controller, &folder = presets.folder, name] {
            // The pack is read when the entry is chosen, not when the menu is built, so the dialog
            // starts from the present data. The name is captured by value because the loop
            // variable is gone by then.
            ui.dialogs.open<EditPackDialog> (controller.getPackInfo (name), folder).onSave =
                [&controller] (const PackInfo& pack) { controller.updatePack (pack); };
        });
}
