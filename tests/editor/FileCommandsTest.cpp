/*
 * Picks file entries of the main menu and answers their dialogs with a file set beforehand. What
 * follows is checked in four places: the file request, the plug-in's state, the disk and the
 * message dialog. Menu items and messages are mostly taken from the texts, so the tests follow a
 * change of wording.
 */
#include "editor/EditorFixture.h"
#include "resources/FavoriteWaves.h"
#include "resources/SoundFiles.h"
#include "resources/TestFiles.h"
#include "texts/Texts.h"

namespace
{
struct EditorFiles : EditorFixture
{
    void run (const juce::String& item, const juce::File& file)
    {
        fileToChoose = file;
        // A failed assertion leaves this helper only; the calling test still goes on.
        ASSERT_TRUE (chooseFromMainMenu (item));
    }

    const TestFolder folder;
    const Texts& texts = Texts::getInstance();
};
} // namespace

TEST_F (EditorFiles, saveAndLoadPresetsInTheFolderOfTheLastOne)
{
    state.masterMix.setValue (0.25f);
    run ("Save FXP", folder / "Bass");
    EXPECT_EQ (fileRequest.start.getFileName(), "Untitled.fxp");

    // A value unlike the saved 0.25 tells a cancelled load, which leaves 1, from a real one.
    state.masterMix.setValue (1);
    run ("Load FXP", {});
    EXPECT_EQ (state.masterMix.get(), 1);

    // The preset was saved as "Bass", so finding "Bass.fxp" also proves that saving appends the
    // extension.
    run ("Load FXP", folder / "Bass.fxp");
    EXPECT_EQ (fileRequest.start, (folder / "Bass").getParentDirectory());
    EXPECT_EQ (state.masterMix.get(), 0.25f);
    EXPECT_EQ (readDialog(), "");

    // Program names that would act as a path or hold a forbidden character must neither lead out
    // of the folder nor reach the suggested file name.
    for (const auto* name : { "../a|b", "..", "~", "" })
    {
        state.metaData.programName.setValue (name);
        run ("Save FXP", {});
        EXPECT_EQ (fileRequest.start.getParentDirectory(), (folder / "a").getParentDirectory());
        EXPECT_FALSE (fileRequest.start.getFileName().containsChar ('|'));
    }
}

TEST_F (EditorFiles, askBeforeTheExtensionLeadsToAnotherFile)
{
    // Choosing "Drums.txt" leads to this file once the extension is appended. The user never
    // picked that name, so the plug-in has to ask; after Cancel the 3 bytes of "old" remain.
    const auto old = folder / "Drums.txt.fxp";
    old.replaceWithText ("old");

    run ("Save FXP", folder / "Drums.txt");
    EXPECT_TRUE (pressButton ("Cancel"));
    EXPECT_EQ (old.getSize(), 3);

    run ("Save FXP", folder / "Drums.txt");
    pressButton ("Replace");
    EXPECT_GT (old.getSize(), 160);

    // An extension in capitals counts as one, so nothing is appended.
    run ("Save FXP", folder / "Loud.FXP");
    EXPECT_TRUE ((folder / "Loud.FXP").existsAsFile());
}

TEST_F (EditorFiles, tellOfFilesThatCantBeUsed)
{
    (folder / "file").create();
    // Its parent is a plain file, not a folder, so it can be neither written nor read.
    const auto impossible = folder / "file/[a].fxp";

    for (const auto& item : { juce::String ("Save FXP"), juce::String ("Load FXP"),
                              texts.tremloxMenuEntryExportWaves.value() })
    {
        run (item, impossible);
        EXPECT_TRUE (readDialog().endsWith (impossible.getFullPathName())) << item;
        pressButton ("OK");
    }

    run (texts.tremloxMenuEntryImportWaves.value(), folder / "file");
    pressButton ("Yes");
    EXPECT_EQ (readDialog(), "ERROR|" + texts.tremloxImportWavesFileError.value());
}

TEST_F (EditorFiles, ignoreAFileThatIsChosenAfterTheWindowHasClosed)
{
    Platform::FileReceiver answer;
    // Keeps the receiver instead of answering, as a dialog does that stays open longer than the
    // editor.
    ui().platform.showFileDialog = [&] (auto&, auto receiver) { answer = receiver; };
    chooseFromMainMenu ("Save FXP");
    closeEditor();

    answer (folder / "Late.fxp");
    EXPECT_FALSE ((folder / "Late.fxp").exists());
}

TEST_F (EditorFiles, bringFavoriteWavesBack)
{
    auto& favorites = editor->context.favoriteWaves;
    const WaveStateModel wave;
    favorites.setFavorite (ModrixId::Pan, 2, &wave);
    run (texts.tremloxMenuEntryExportWaves.value(), folder / "waves.json");
    // Emptied after the export, so that only the import can fill the slot again.
    favorites.setFavorite (ModrixId::Pan, 2, nullptr);

    run (texts.tremloxMenuEntryImportWaves.value(), folder / "waves.json");
    pressButton ("No");
    EXPECT_EQ (favorites.getFavorite (ModrixId::Pan, 2), nullptr);

    run (texts.tremloxMenuEntryImportWaves.value(), folder / "waves.json");
    pressButton ("Yes");
    EXPECT_NE (favorites.getFavorite (ModrixId::Pan, 2), nullptr);
}

TEST_F (EditorFiles, makeTheSoundFolderAndRevealIt)
{
    const auto reverbs = editor->context.soundFiles.reverbs.settings.userFolder;
    const auto note = reverbs.getChildFile ("PLACE YOUR IMPULSE RESPONSES HERE.txt");
    const auto open = [&] {
        chooseFromMainMenu (texts.tremloxCustomReverbMainMenuEntry.value());
        savePicture (*editor, "dialog-folder");
        pressButton (texts.tremloxCustomReverbDialogConfirmButtonText.value());
    };

    // A note left by an earlier run would hide whether this one writes it.
    note.deleteFile();
    open();
    EXPECT_EQ (note.loadFileAsString(), texts.tremloxCustomReverbDialogText.value() + "\r\n");
    EXPECT_EQ (launched, juce::StringArray (note.getFullPathName()));

    // Opening the folder again must keep a note that the user has changed.
    note.replaceWithText ("mine");
    open();
    EXPECT_EQ (note.loadFileAsString(), "mine");
    note.deleteFile();
}
