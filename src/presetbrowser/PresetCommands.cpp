/*
 * Fills popup menus with entries that save, rename, delete, credit and sort presets into packs. An
 * entry runs after the method that added it has returned, and a dialog's answer comes later still,
 * so the actions copy the preset or its hash and hold references only to long-lived objects such
 * as the manager. Most paths end alike: the controller changes the library, then
 * presets.filter.notify() tells the listeners. Saving and overwriting go through the manager
 * instead and give a SaveResult, which decides whether the dialog stays open.
 */
#include "presetbrowser/PresetCommands.h"

#include "definitions/FixedTexts.h"
#include "library/DatabaseController.h"
#include "library/PresetManager.h"
#include "presetbrowser/PresetNames.h"
#include "texts/Texts.h"
#include "ui/controls/EditorControl.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/elements/Regions.h"
#include "ui/menus/CallbackPopupMenu.h"

#include <numeric>

namespace
{
using NameReceiver = std::function<void (const juce::String&)>;

// Each name is held to 60 characters and three dots, so the whole is at most 63 + 4 + 63 = 130
// characters long.
juce::String getHeadline (const Preset& preset)
{
    return shortenName (preset.name) + " by " + shortenName (preset.author);
}

/** The receiver gets only what is confirmed and not empty. */
void askForName (UiContext& ui, const DialogTexts& texts, const juce::String& current,
                 NameReceiver receiver)
{
    auto& dialog = ui.dialogs.open<InputDialog> (
        texts, InputDialog::Input { current, maxPresetNameLength, searchCharacters });

    // The dialog calls this itself, so it still exists when the reference to it is used. The
    // receiver is copied because this function has returned by then. Button 1 is the second in the
    // list of button texts, after "Cancel".
    dialog.onResult = [&dialog, receiver] (int button) {
        if (button == 1 && dialog.getValue().isNotEmpty())
            receiver (dialog.getValue());
    };
}

void showSaveDialog (UiContext& ui, const juce::String& name,
                     std::function<SaveResult (const juce::String&)> save)
{
    // Hosts and files bring any name. These would break the preset's row in the web service's text.
    const auto proposal = name.removeCharacters ("#\r\n");

    const auto& texts = Texts::getInstance();
    auto& dialog = ui.dialogs.open<InputDialog> (
        DialogTexts { texts.dialogSetPresetNameTitle.value(),
                      texts.dialogSetPresetNamePrompt.value(),
                      texts.dialogSetPresetNameHint.value(),
                      { "Cancel", "Save" } },
        InputDialog::Input { proposal, maxPresetNameLength, searchCharacters }, 476, 252);
    dialog.field.setSize (263, 26);

    // Cancel and an empty name return before save is called and leave keepOpen alone.
    dialog.onResult = [&ui, &texts, &dialog, save] (int button) {
        if (button != 1 || dialog.getValue().isEmpty())
            return;

        const auto result = save (dialog.getValue());
        // Any result but Saved keeps the dialog open with the name still in it, so the user can
        // change it and try again.
        dialog.keepOpen = result != SaveResult::Saved;

        if (result == SaveResult::Saved)
            ui.events.send ({ EventId::Error, texts.presetSaved.value() });
        else if (result == SaveResult::AlreadyExists)
            ui.events.send ({ EventId::Error, texts.presetAlreadyKnown.value() });
    };
}

void showOverwriteDialog (PresetCommands commands, const juce::String& programName)
{
    const juce::String draftMark ("TODO ");
    // Binds to the manager itself and not to the by-value parameter commands, so the action below
    // can keep this reference after the function returns.
    auto& presets = commands.presets;
    // Taken when the dialog opens. If another preset is selected before the answer comes, this one
    // is still the one overwritten.
    const auto hash = presets.selectedHash.get();

    // The default preset can't be overwritten. A hash that the library doesn't know yields a
    // preset with an empty hash, and then there is nothing to overwrite either.
    if (hash == defaultPresetHash || presets.controller.getPreset (hash).hash.isEmpty())
        return;

    showSaveDialog (
        commands.ui,
        programName.substring (programName.startsWith (draftMark) ? draftMark.length() : 0),
        [&presets, hash] (auto& name) { return presets.overwritePreset (hash, name); });
}

void showDeleteDialog (PresetCommands commands, const Preset& preset)
{
    const auto& texts = Texts::getInstance();
    // Shortened first and escaped afterwards, so the cut can't fall inside an escape, and
    // characters of the name aren't taken for region markup in the question.
    const auto name = escapeRegions (shortenName (preset.name));

    commands.ui.dialogs.confirm ({ texts.deletePresetTitle.value(),
                                   texts.deletePresetQuestion.format ({ { "presetName", name } }),
                                   texts.deletePresetHint.value(),
                                   { "Cancel", "Delete" } },
                                 1, [&presets = commands.presets, hash = preset.hash] {
                                     // The library changes before the listeners hear of it, so
                                     // that one that reads it again no longer finds the preset.
                                     presets.controller.deletePreset (hash);
                                     presets.filter.notify (ListScrolling::Stay);
                                 });
}

void showRenameDialog (PresetCommands commands, const Preset& preset, const DialogTexts& texts)
{
    // The preset is copied whole: its hash says what to rename, and its old name shows whether
    // there is anything to do. An unchanged name causes neither a write to the library nor a
    // notification.
    askForName (commands.ui, texts, preset.name,
                [&presets = commands.presets, preset] (const juce::String& name) {
                    if (name != preset.name)
                    {
                        presets.controller.renamePreset (preset.hash, name);
                        presets.filter.notify (ListScrolling::Stay);
                    }
                });
}

/** Only to a name that the library knows: a slip of the hand would make up a person. */
void setAuthor (PresetCommands commands, const Preset& preset, const juce::String& author)
{
    const auto& texts = Texts::getInstance();
    auto& controller = commands.presets.controller;

    // Confirming the proposed name is no change, and it must not raise an error if the library has
    // no such author.
    if (author == preset.author)
        return;

    if (controller.authorExists (author))
    {
        controller.setPresetAuthor (preset.hash, author);
        return commands.presets.filter.notify();
    }

    // Reached only for an unknown author. Nothing is stored; the message names a similar author if
    // one is found, so the user can correct the spelling.
    const auto similar = controller.findSimilarAuthor (author);
    commands.ui.events.send (
        { EventId::Error, similar.isEmpty()
                              ? texts.errorPresetAuthorNotFound.format ({ { "name", author } })
                              : texts.errorPresetAuthorNotFoundSuggestion.format (
                                    { { "name", author }, { "similarName", similar } }) });
}

// Offers the packs that the preset is not in yet, then a section for each pack that holds it. Both
// lists are read while the menu is built, so they show the library as it is at that moment.
void addPositionEntries (CallbackPopupMenu& menu, PresetManager& presets, const juce::String& hash)
{
    auto& controller = presets.controller;
    const auto allPacks = controller.getPackNames();
    const auto ownPacks = controller.getPacksOfPreset (hash);

    // Makes an action for a menu entry; nothing is moved until that entry is chosen. Adding to a
    // pack and moving within one are the same call, as adding just sets the default position.
    const auto moveTo = [&presets, hash] (const juce::String& pack, int position) {
        return [&presets, hash, pack, position] {
            presets.controller.setPresetPackPosition (hash, pack, position);
            presets.filter.notify();
        };
    };

    if (! allPacks.isEmpty())
        menu.addMenuHeader ("ADD TO PACK");

    for (const auto& pack : allPacks)
        if (! ownPacks.contains (pack))
            menu.addItem (pack, moveTo (pack, defaultPackPosition));

    // Gives 1 to 20 in order, then the default position, 101 and 102: 23 entries for each pack.
    std::vector<int> positions (20);
    std::iota (positions.begin(), positions.end(), 1);
    positions.insert (positions.end(), { defaultPackPosition, 101, 102 });

    for (const auto& pack : ownPacks)
    {
        const auto current = controller.getPresetPosition (hash, pack);

        // A negative position means there is none to change, so the pack gets no section.
        if (current < 0)
            continue;

        menu.addMenuHeader ("SET POSITION IN PACK " + pack);

        // The position that the preset already has is disabled, which also shows the user where it
        // stands.
        for (const auto position : positions)
            menu.addItem (juce::String (position) +
                              (position == defaultPackPosition ? " (Default)" : ""),
                          moveTo (pack, position))
                .setEnabled (position != current);

        menu.addItem ("Remove from " + pack, [&presets, hash, pack] {
            presets.controller.removePresetFromPack (hash, pack);
            presets.filter.notify();
        });
    }
}
} // namespace

void PresetCommands::addSaveEntries (CallbackPopupMenu& menu,
                                     const PluginStateMetaData& metaData) const
{
    const auto& programName = metaData.programName;

    // The name is captured by reference and read on the click, so the dialog proposes the name of
    // that moment. The metadata must therefore outlive the menu.
    menu.addItem ("Save", [*this, &programName] {
        showSaveDialog (ui, programName.get(),
                        [*this] (const juce::String& name) { return presets.savePreset (name); });
    });

    if (presets.isAdministrator)
        menu.addItem ("Save and Overwrite",
                      [*this, &programName] { showOverwriteDialog (*this, programName.get()); })
            .setEnabled (presets.selectedHash.get() != defaultPresetHash);
}

void PresetCommands::addRowEntries (CallbackPopupMenu& menu, const Preset& preset) const
{
    const auto& texts = Texts::getInstance();
    const DialogTexts rename { texts.libraryRenamePresetDialogTitle.value(),
                               texts.libraryRenamePresetDialogText.value(),
                               {},
                               { "Cancel", "Rename" } };

    // An empty author marks a preset as the user's own. Those with an author can be neither
    // renamed nor deleted from this menu.
    menu.addItem ("Rename", [*this, preset, rename] { showRenameDialog (*this, preset, rename); })
        .setEnabled (preset.author.isEmpty());
    menu.addItem ("Delete", [*this, preset] { showDeleteDialog (*this, preset); })
        .setEnabled (preset.author.isEmpty());
    menu.addBottomMark();
}

void PresetCommands::addMaintenanceEntries (CallbackPopupMenu& menu, const Preset& preset) const
{
    const auto& texts = Texts::getInstance();
    const auto isInPack = ! presets.controller.getPacksOfPreset (preset.hash).isEmpty();
    // Captures by reference, which is fine because it is called only while this method runs. The
    // entries below keep the finished texts as copies.
    const auto ask = [&] (const TextEntry& prompt) {
        return DialogTexts { getHeadline (preset), prompt.value(), {}, { "Cancel", "OK" } };
    };

    menu.addMenuHeader (getHeadline (preset).toUpperCase());
    // Shows the hash for reading; the entry is disabled and has no action.
    menu.addItem (preset.hash, {}).setEnabled (false);
    menu.addItem ("Delete Preset", [*this, preset] { showDeleteDialog (*this, preset); })
        .setEnabled (preset.hash != defaultPresetHash);
    menu.addItem ("Rename Preset",
                  [*this, preset, question = ask (texts.dialogSetPresetNamePrompt)] {
                      showRenameDialog (*this, preset, question);
                  });
    // The creator can be set only for a preset that is in a pack. Otherwise the entry stays
    // visible but disabled, and its caption gives the reason.
    menu.addItem (isInPack ? "Set Creator" : "Set Creator (For Pack Presets Only)",
                  [*this, preset, question = ask (texts.dialogSetPresetAuthorPrompt)] {
                      // The inner action copies the commands and the preset again, because the
                      // outer one may be gone when the dialog is answered.
                      askForName (ui, question, preset.author, [*this, preset] (auto& name) {
                          setAuthor (*this, preset, name);
                      });
                  })
        .setEnabled (isInPack);

    addPositionEntries (menu, presets, preset.hash);
}
