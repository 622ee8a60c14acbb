/*
 * Tests the commands that save, rename, delete and arrange presets, first as a user and then as an
 * administrator, who gets a context menu and more entries in the main menu. A typical test opens a
 * dialog from a menu, answers it, and checks the messages, the list and the database rows.
 * Failures are provoked by blocking the download store or by asking for a preset that exists
 * already. A dialog whose save fails stays open, so several tests answer the same one again.
 */
#include "presetbrowser/BrowserFixture.h"

namespace
{
using PresetDialogs = BrowserFixture;

// The flag is set before any menu is opened, so the menus include the maintenance commands.
struct PresetMaintenance : BrowserFixture
{
    PresetMaintenance() { presets.isAdministrator = true; }

    bool chooseFromContextMenu (const juce::String& name, const juce::String& item)
    {
        user.click (pointAt (name).nameLabel, user.right);
        const auto isChosen = user.chooseMenuItem (item);
        // An item that could not be chosen leaves the menu open, and it would be in the way of the
        // next click.
        juce::PopupMenu::dismissAllActiveMenus();
        user.deliverMessages();
        return isChosen;
    }
};

/** Files in the place of the store's folders. */
void blockStore (const juce::File& folder)
{
    // A file cannot hold other files, so every write below one of these sixteen names fails.
    // Documents stored there before are deleted as well.
    for (int digit = 0; digit < 16; ++digit)
    {
        const auto part = folder.getChildFile (juce::String::toHexString (digit));
        part.deleteRecursively();
        part.create();
    }
}
} // namespace

TEST_F (PresetDialogs, saveEachSoundOnce)
{
    toggleLibrary();
    choosePack ("MY PRESETS");
    state.masterMix.setValue (0.25f);

    // Neither a cancelled dialog nor a blank name saves anything, and a blank name closes the
    // dialog without a message.
    for (const auto& [text, button] :
         { std::pair { "Mine", "Cancel" }, std::pair { "", "Save" }, std::pair { "  ", "Save" } })
    {
        chooseFromMainMenu ("Save");
        answer (text, button);
        EXPECT_EQ (readDialog() + readList(), "");
    }

    chooseFromMainMenu ("Save");
    savePicture (*editor, "browser-save");
    // Typed without a click or a selection, so the dialog must open with its field ready and the
    // proposed name selected. The slash is dropped, which gives "Mine".
    user.type ("Mi/ne");
    pressButton ("Save");
    EXPECT_EQ (dismissMessages(), "PRESET SAVED");
    EXPECT_EQ (readDialog() + readChooser() + "," + readList(), "Mine,Mine");

    chooseFromMainMenu ("Save");
    // The dialog proposes "Mine" again, and the same sound under the same name is refused. Under
    // another name it counts as a new preset.
    pressButton ("Save");
    EXPECT_EQ (dismissMessages(), "PRESET ALREADY EXISTS");
    answer ("Other", "Save");
    EXPECT_EQ (dismissMessages(), "PRESET SAVED");
    EXPECT_EQ (readList(), "Mine,Other");
}

TEST_F (PresetDialogs, proposeNoNameThatASyncWouldLose)
{
    state.metaData.programName.setValue ("Bass #2");
    chooseFromMainMenu ("Save");
    pressButton ("Save");
    // The "#" is taken out of the proposed name, which is saved here without any typing.
    EXPECT_EQ (presets.controller.getPreset (presets.selectedHash.get()).name, "Bass 2");
}

TEST_F (PresetDialogs, stayOpenWhenNothingWasSaved)
{
    blockStore (presets.folder);
    state.masterMix.setValue (0.25f);
    chooseFromMainMenu ("Save");
    answer ("Mine", "Save");

    // The message names the file that could not be written.
    EXPECT_TRUE (readDialog().contains (".dat"));
    savePicture (*editor, "browser-save-failed");
    EXPECT_EQ (dismissMessages(), "FILE CANNOT BE WRITTEN");
    // The dialog is still there beneath the message, so the name can be used for another attempt.
    EXPECT_TRUE (readDialog().startsWith ("SAVE PRESET"));
    EXPECT_EQ (readChooser(), "Init *");
}

TEST_F (PresetDialogs, renameOnlyToANewName)
{
    addPreset ("Mine");
    toggleLibrary();
    choosePack ("MY PRESETS");

    // All the answers go to the same preset, so the one that changes its name has to be the last.
    // Spaces around a name are removed, and a name of spaces alone changes nothing.
    const char* const answers[][3] = { { "New", "Cancel", "Mine" },
                                       { "   ", "Rename", "Mine" },
                                       { "", "Rename", "Mine" },
                                       { " New ", "Rename", "New" } };

    for (const auto& [text, button, name] : answers)
    {
        EXPECT_TRUE (chooseFromRowMenu ("Mine", "Rename"));
        savePicture (*editor, "browser-rename");
        answer (text, button);
        EXPECT_EQ (readList(), name);
    }
}

TEST_F (PresetDialogs, actOnThePresetThatTheyNameWhenTheListMoves)
{
    for (const auto* name : { "A", "B", "C" })
        addPreset (name);

    toggleLibrary();
    choosePack ("MY PRESETS");
    auto& search = presets.filter.searchText;

    auto& row = pointAt ("A");
    user.click (row.menuButton);
    // The button stays visible as long as its menu is open, also when the mouse has moved on.
    EXPECT_TRUE (row.menuButton.isVisible());
    // The search moves B into the row whose menu is open. The command still has to delete A.
    search.setValue ("B");
    EXPECT_TRUE (user.chooseMenuItem ("Delete"));
    savePicture (*editor, "browser-delete");
    pressButton ("Delete");
    EXPECT_FALSE (row.menuButton.isVisible());

    chooseFromRowMenu ("B", "Rename");
    search.setValue ("C");
    answer ("D", "Rename");
    search.setValue ({});
    // B was renamed although the list showed only C by then. It keeps its place in front of C.
    EXPECT_EQ (readList(), "D,C");

    chooseFromRowMenu ("C", "Delete");
    // Closing the editor with the question open counts as no, so C is still there.
    openEditor();
    toggleLibrary();
    EXPECT_EQ (readList(), "D,C");
}

TEST_F (PresetDialogs, keepMaintenanceFromUsers)
{
    addPreset ("Theirs", "Ann", "Showcase");
    toggleLibrary();
    user.click (pointAt ("Theirs").nameLabel, user.right);
    // For a user, a right click on a row opens no menu.
    EXPECT_TRUE (user.getMenuItems().isEmpty());

    const auto items = getMainMenuItems();
    EXPECT_FALSE (items.contains ("Save and Overwrite") || items.contains ("Add New Pack"));
    EXPECT_LT (items.indexOf ("Save"), items.indexOf ("Load FXP"));
}

TEST_F (PresetMaintenance, overwritingKeepsAuthorLikeAndPlaces)
{
    // Init is loaded at this point and cannot be overwritten.
    EXPECT_FALSE (chooseFromMainMenu ("Save and Overwrite"));

    const auto old = addPreset ("TODO Gate", "Ann", "Showcase");
    controller.setPresetLiked (old, true);
    controller.setPresetPackPosition (old, "Color@Lo-Fi", 7);
    toggleLibrary();
    load ("TODO Gate");
    state.masterMix.setValue (0.25f);

    chooseFromMainMenu ("Save and Overwrite");
    pressButton ("Save");
    EXPECT_EQ (dismissMessages(), "PRESET SAVED");
    EXPECT_EQ (readList(), "Gate");
    // The changed mix gives the document another hash, so the old row is gone. Like, author and
    // both packs have moved to the new one.
    EXPECT_EQ (controller.getPreset (old).hash, "");
    EXPECT_TRUE (pointAt ("Gate").getPreset().liked);
    EXPECT_EQ (getTip(), "By Ann.  Packs: Showcase, Color@Lo-Fi (position 7)");

    // With the same bytes as before, only the name in the library is new
    const auto hash = presets.selectedHash.get();
    controller.renamePreset (hash, "Draft");
    chooseFromMainMenu ("Save and Overwrite");
    pressButton ("Save");
    EXPECT_EQ (dismissMessages(), "PRESET SAVED");
    // The hash is the same before and after, so replacing the old preset must not remove the new
    // one.
    EXPECT_EQ (controller.getPreset (hash).name, "Gate");
}

TEST_F (PresetMaintenance, aFailedOverwriteDeletesNothing)
{
    presets.loadPreset (addPreset ("Gate", "Ann", "Showcase"), {});
    const auto old = presets.selectedHash.get();
    presets.savePreset ("Twin");
    // Saving made Twin the selected preset, so Gate has to be loaded again to be the one that is
    // overwritten.
    presets.loadPreset (old, {});

    chooseFromMainMenu ("Save and Overwrite");
    // Gate has the same sound as Twin, so under that name it would be a preset that exists
    // already.
    answer ("Twin", "Save");
    EXPECT_EQ (dismissMessages(), "PRESET ALREADY EXISTS");

    blockStore (presets.folder);
    answer ("New", "Save");
    EXPECT_EQ (dismissMessages(), "FILE CANNOT BE WRITTEN");
    // The old row may be removed only once the new document is stored, and neither attempt got
    // that far.
    EXPECT_EQ (controller.getPreset (old).name, "Gate");
}

TEST_F (PresetMaintenance, placesPresetsInPacksAndNamesTheirCreator)
{
    addPreset ("Theirs", "Annabel", "Showcase");
    const auto hash = addPreset ("Mine");
    // Without this, Init would not be in the list to be clicked.
    presets.filter.showLegacyPresets.setValue (true);
    toggleLibrary();
    choosePack ("ALL PRESETS");

    EXPECT_FALSE (chooseFromContextMenu ("Init", "Delete Preset"));
    // Mine is in no pack yet, so the creator cannot be set. The next line puts it into one.
    EXPECT_FALSE (chooseFromContextMenu ("Mine", "Set Creator (For Pack Presets Only)"));
    EXPECT_TRUE (chooseFromContextMenu ("Mine", "Showcase"));
    // A preset enters a pack at the default position, and the current position cannot be chosen
    // again.
    EXPECT_FALSE (chooseFromContextMenu ("Mine", "100 (Default)"));
    EXPECT_TRUE (chooseFromContextMenu ("Mine", "7"));
    EXPECT_EQ (controller.getPresetPosition (hash, "Showcase"), 7);

    // A name without presets is refused. "anna" is the beginning of a known one in another case,
    // so "Annabel" is suggested but not taken. Only the exact name is accepted without a message,
    // which is why each round still starts with an empty author.
    const std::pair<const char*, const char*> creators[] = { { "Bob", "made by \"Bob\"." },
                                                             { "anna", "\"Annabel\"?" },
                                                             { "Annabel", "" } };

    for (const auto& [name, messageEnd] : creators)
    {
        EXPECT_EQ (controller.getPreset (hash).author, "");
        chooseFromContextMenu ("Mine", "Set Creator");
        savePicture (*editor, "browser-creator");
        answer (name, "OK");
        EXPECT_TRUE (readDialog().endsWith (messageEnd)) << readDialog();
        dismissMessages();
    }

    EXPECT_EQ (controller.getPreset (hash).author, "Annabel");
    EXPECT_TRUE (chooseFromContextMenu ("Mine", "Remove from Showcase"));
    EXPECT_TRUE (controller.getPacksOfPreset (hash).isEmpty());

    EXPECT_TRUE (chooseFromContextMenu ("Mine", "Rename Preset"));
    answer ("Hers", "OK");
    // An administrator may also delete a preset by somebody else.
    EXPECT_TRUE (chooseFromContextMenu ("Theirs", "Delete Preset") && pressButton ("Delete"));
    EXPECT_EQ (readList(), "Init,Hers");
}
