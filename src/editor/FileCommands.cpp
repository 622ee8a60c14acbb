/*
 * Fills the main menu with entries that load and save presets, import and export favourite waves,
 * and open the folders for the user's own sounds. The entries only start a dialog; the work is
 * done in callbacks after the user has answered. These callbacks hold copies of FileCommands, of
 * files and of folder descriptions, since the method that made them has returned by then. Failures
 * of preset files and of the wave export are sent as error events, the others are shown as
 * dialogs.
 */
#include "editor/FileCommands.h"

#include "core/SafeFile.h"
#include "editor/EditorContext.h"
#include "library/PresetFile.h"
#include "resources/FavoriteWaves.h"
#include "resources/SoundFiles.h"
#include "texts/Texts.h"
#include "ui/Platform.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/elements/Regions.h"
#include "ui/menus/CallbackPopupMenu.h"

namespace
{
using Request = Platform::FileRequest;

const Texts& texts() { return Texts::getInstance(); }

void reportFileError (UiContext& ui, const TextEntry& error, const juce::File& file)
{
    ui.events.send ({ EventId::Error, error.format ({ { "path", file.getFullPathName() } }) });
}

// ---- Preset files

juce::File getFxpDirectory (const Preferences& preferences)
{
    // A relative or empty path is sorted out before a File is made of it. A folder that has since
    // been deleted falls back on the documents folder as well.
    const auto path = preferences.getValue (Preferences::fxpDirectory);

    return juce::File::isAbsolutePath (path) && juce::File (path).isDirectory()
               ? juce::File (path)
               : juce::File::getSpecialLocation (juce::File::userDocumentsDirectory);
}

void rememberFxpDirectory (const Preferences& preferences, const juce::File& chosen)
{
    // If the parent is not an existing folder, the previous preference stays.
    if (const auto folder = chosen.getParentDirectory(); folder.isDirectory())
        preferences.setValue (Preferences::fxpDirectory, folder.getFullPathName());
}

void loadFxp (UiContext& ui, EditorContext& context, const juce::File& file)
{
    // The folder is remembered even if the file then turns out to be unreadable, so the next
    // dialog opens there again.
    rememberFxpDirectory (ui.preferences, file);

    if (juce::FileInputStream stream (file); stream.openedOk())
        readFxpProgram (context.transmitter, stream, {});
    else
        reportFileError (ui, texts().fxpLoadFileNotAccessible, file);
}

void writeFxp (UiContext& ui, PluginState& state, const juce::File& file)
{
    SaveOptions options;
    options.timestamp = juce::Time::currentTimeMillis();

    // The whole program is built in memory first, so the target is not touched until there is
    // something complete to write.
    juce::MemoryOutputStream bytes;
    writeFxpProgram (state, bytes, options);

    if (! writeFileSafely (file, bytes.getData(), bytes.getDataSize()))
        reportFileError (ui, texts().fxpSaveCannotCreateFile, file);
}

void saveFxp (UiContext& ui, PluginState& state, const juce::File& chosen)
{
    // The extension is appended, not exchanged: "Lead.v2" becomes "Lead.v2.fxp", and a dot within
    // a name survives.
    const auto file =
        chosen.hasFileExtension ("fxp") ? chosen : juce::File (chosen.getFullPathName() + ".fxp");
    // Used for both ways below. It holds the file by value because the answer to the question may
    // come after this function has returned.
    const auto write = [&ui, &state, file] { writeFxp (ui, state, file); };
    rememberFxpDirectory (ui.preferences, file);

    // The system's dialog has asked only about the name that it knew
    if (file != chosen && file.exists())
        ui.dialogs.confirm ({ "Replace File",
                              "\"" + escapeRegions (file.getFileName()) +
                                  "\" already exists. Do you want to replace it?",
                              {},
                              { "Cancel", "Replace" } },
                            1, write);
    else
        write();
}

juce::String proposeFxpName (const juce::String& programName)
{
    // Characters that file names can't have are dropped, so "A/B" gives "AB.fxp". A name of which
    // nothing or only dots remain becomes "Untitled.fxp", as does "Init"; containsOnly() is also
    // true for an empty string.
    const auto name = juce::File::createLegalFileName (programName).trim();
    return (name.containsOnly (".") || programName == "Init" ? "Untitled" : name) + ".fxp";
}

// ---- Favourite waves

void importWaves (FileCommands commands)
{
    auto& ui = commands.owner.ui;
    const Request request { Request::open, texts().tremloxImportWavesFileDialogTitle.value(),
                            "*.json" };

    // The callback may use ui by reference because the chooser is given the owner, and a choice
    // made after the owner's end is dropped.
    ui.platform.chooseFile (commands.owner, request, [&ui, commands] (const juce::File& file) {
        if (! commands.context.favoriteWaves.load (file))
            ui.dialogs.showMessage ({ "Error", texts().tremloxImportWavesFileError.value() });
    });
}

void exportWaves (FileCommands commands)
{
    auto& ui = commands.owner.ui;
    const Request request { Request::save, texts().tremloxExportWavesFileDialogTitle.value(),
                            "*.json" };

    ui.platform.chooseFile (commands.owner, request, [&ui, commands] (const juce::File& file) {
        if (! commands.context.favoriteWaves.save (file))
            reportFileError (ui, texts().fxpSaveCannotCreateFile, file);
    });
}

// ---- The folders for the user's own sounds

struct SoundFolder
{
    // Copies of this are kept in callbacks. The texts are references into the Texts instance,
    // while folder is a value of its own. It is filled by position, so the order of the members
    // matters.
    juce::File folder;
    const char* contents;
    const TextEntry &menuEntry, &title, &button, &message, &errorTitle, &errorText;
};

constexpr int folderDialogWidth = 700;

void revealFolder (UiContext& ui, const SoundFolder& sounds)
{
    // Creating a folder that exists already succeeds, so the error appears only if there is no
    // usable folder afterwards.
    if (sounds.folder.createDirectory().failed() || ! sounds.folder.isDirectory())
    {
        const auto path = escapeRegions (sounds.folder.getFullPathName());
        return ui.dialogs.showMessage (
            { sounds.errorTitle.value(), sounds.errorText.format ({ { "folder", path } }) },
            folderDialogWidth);
    }

    // With a file to select, the file browser opens the folder itself and not the one above
    const auto note =
        sounds.folder.getChildFile ("PLACE YOUR " + juce::String (sounds.contents) + " HERE.txt");

    // An existing note is left as it is. Its line ends are turned into those of Windows.
    if (! note.exists())
        writeFileSafely (note, (sounds.message.value() + "\n").replace ("\n", "\r\n"));

    // If the note could not be written, the folder is still shown, only without a selected file.
    ui.platform.revealFile (note.exists() ? note : sounds.folder);
}

void showOpenFolderDialog (UiContext& ui, const SoundFolder& sounds)
{
    // The path is escaped because dialog texts can contain markup for regions, which characters in
    // a folder's name must not trigger.
    const auto path = escapeRegions (sounds.folder.getFullPathName());

    // The 1 is the position of the confirming button. The folder is not created before that button
    // is clicked, so cancelling leaves the disk unchanged.
    ui.dialogs.confirm (
        { sounds.title.value(),
          sounds.message.value() + "\n\nPath: \"" + path + "\"",
          {},
          { "Cancel", sounds.button.value() } },
        1, [&ui, sounds] { revealFolder (ui, sounds); }, folderDialogWidth);
}
} // namespace

void FileCommands::addFxpEntries (CallbackPopupMenu& menu) const
{
    auto& ui = owner.ui;

    menu.addItem ("Load FXP", [*this, &ui] {
        const Request request { Request::open, texts().fxpLoadDialogTitle.value(), "*.fxp",
                                getFxpDirectory (ui.preferences) };
        ui.platform.chooseFile (owner, request,
                                [*this, &ui] (auto& file) { loadFxp (ui, context, file); });
    });

    menu.addItem ("Save FXP", [*this, &ui] {
        const auto name = proposeFxpName (context.state.metaData.programName.get());
        // The "./" keeps a program name that starts with "~" from being taken for an absolute
        // path, which getChildFile() would return instead of a file in this folder.
        const Request request { Request::save, texts().fxpSaveDialogTitle.value(), "*.fxp",
                                getFxpDirectory (ui.preferences).getChildFile ("./" + name) };
        ui.platform.chooseFile (owner, request,
                                [*this, &ui] (auto& file) { saveFxp (ui, context.state, file); });
    });
}

void FileCommands::addWaveEntries (CallbackPopupMenu& menu) const
{
    menu.addItem (texts().tremloxMenuEntryImportWaves.value(), [*this] {
        // Here the confirming button comes first, hence the 0 where the other questions pass 1.
        owner.ui.dialogs.confirm ({ texts().tremloxImportWavesFileConfirmDialogTitle.value(),
                                    texts().tremloxImportWavesFileConfirmDialogQuestion.value(),
                                    {},
                                    { "Yes", "No" } },
                                  0, [*this] { importWaves (*this); });
    });
    menu.addItem (texts().tremloxMenuEntryExportWaves.value(), [*this] { exportWaves (*this); });
}

void FileCommands::addFolderEntries (CallbackPopupMenu& menu) const
{
    const auto& t = texts();
    const SoundFolder folders[] = {
        { context.soundFiles.noises.settings.userFolder, "NOISES",
          t.tremloxCustomNoiseMainMenuEntry, t.tremloxCustomNoiseDialogTitle,
          t.tremloxCustomNoiseDialogConfirmButtonText, t.tremloxCustomNoiseDialogText,
          t.tremloxCannotCreateCustomNoiseFolderErrorTitle,
          t.tremloxCannotCreateCustomNoiseFolderErrorText },
        { context.soundFiles.reverbs.settings.userFolder, "IMPULSE RESPONSES",
          t.tremloxCustomReverbMainMenuEntry, t.tremloxCustomReverbDialogTitle,
          t.tremloxCustomReverbDialogConfirmButtonText, t.tremloxCustomReverbDialogText,
          t.tremloxCannotCreateCustomReverbFolderErrorTitle,
          t.tremloxCannotCreateCustomReverbFolderErrorText }
    };

    // The array ends with this method, so each callback copies its entry and does not refer to it.
    for (const auto& sounds : folders)
        menu.addItem (sounds.menuEntry.value(),
                      [&ui = owner.ui, sounds] { showOpenFolderDialog (ui, sounds); });
}
