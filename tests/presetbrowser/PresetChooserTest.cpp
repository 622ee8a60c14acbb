#include "definitions/FixedTexts.h"
#include "editor/ModrixLine.h"
#include "library/sync/StandInService.h"
#include "presetbrowser/BrowserFixture.h"
#include "presetbrowser/PresetBrowserControl.h"
#include "presetbrowser/SyncControls.h"
#include "resources/DownloadStore.h"

using PresetChoosers = BrowserFixture;

TEST_F (PresetChoosers, stepThroughTheListAndMarkEdits)
{
    addPreset ("A", "Ann", "Showcase", {}, 0.25f);
    addPreset ("B", "Ann", "Showcase", {}, 0.75f);
    EXPECT_EQ (readChooser(), "Init");

    // Init is not in the list, so the first step goes to its first preset. At either end a further
    // step stays where it is: next on B gives B, previous on A gives A.
    const std::pair<ClickControl*, const char*> steps[] = {
        { &chooser().nextButton, "A" },     { &chooser().nextButton, "B" },
        { &chooser().nextButton, "B" },     { &chooser().previousButton, "A" },
        { &chooser().previousButton, "A" },
    };

    for (const auto& [button, name] : steps)
    {
        user.click (*button);
        EXPECT_EQ (readChooser(), name);
    }

    // The value comes from A's document, so the sound was loaded and not just the name.
    EXPECT_EQ (state.masterMix.value, 0.25f);
    state.masterMix.setValue (0.1f);
    EXPECT_EQ (readChooser(), "A *");
    state.metaData.programName.setValue (juce::String::repeatedString ("W", 24));
    // A long name is shortened before the star is added, so that the mark of an edit is never cut
    // off.
    EXPECT_TRUE (readChooser().endsWith ("W... *")) << readChooser();

    toggleLibrary();
    // Loading Init from the menu also closes the library.
    EXPECT_TRUE (chooseFromMainMenu ("Init"));
    EXPECT_EQ (readChooser(), "Init");
    EXPECT_EQ (presets.selectedHash.get(), defaultPresetHash);
    EXPECT_TRUE (editor->mainScreen->isVisible());
}

TEST_F (PresetChoosers, shareTheLikeWithTheTable)
{
    const auto hash = addPreset ("A", "Ann", "Showcase");
    addPreset ("B", "Ann", "Showcase");
    toggleLibrary();
    load ("A");

    auto& row = pointAt ("A");
    user.click (chooser().likeButton);
    EXPECT_TRUE (controller.getPreset (hash).liked);
    // The mouse is on the chooser now, so the row's button is visible because of the like and not
    // because the row is pointed at.
    EXPECT_TRUE (row.likeButton.isVisible());
    EXPECT_EQ (chooser().likeButton.getControlState(), ControlState::OnOver);

    user.click (pointAt ("A").likeButton);
    EXPECT_FALSE (controller.getPreset (hash).liked);
    EXPECT_EQ (chooser().likeButton.getControlState(), ControlState::Normal);

    // Two clicks on the like button must not count as a double click on the row, which would load
    // B.
    user.doubleClick (pointAt ("B").likeButton);
    EXPECT_EQ (readChooser(), "A");
    EXPECT_FALSE (row.likeButton.isVisible());

    // With no preset selected there is nothing to like.
    presets.selectedHash.setValue ({});
    EXPECT_FALSE (chooser().likeButton.isEnabled());
}

TEST_F (PresetChoosers, swapTheLibraryAndTheMainScreen)
{
    // The controls are looked up when a lambda runs, that is, after the library has been opened.
    // Showing the trigger setup comes last because it stays switched on.
    const std::function<void()> waysBack[] = {
        [&] { toggleLibrary(); },
        [&] { user.click (find<PresetBrowserControl>().closeButton); },
        [&] { user.click (editor->modrixLine->addButton); },
        [&] { state.audioTriggering.setupIsVisible.setValue (true); },
    };

    for (const auto& goBack : waysBack)
    {
        toggleLibrary();
        EXPECT_TRUE (editor->libraryView->isVisible() && ! editor->mainScreen->isVisible());
        goBack();
        EXPECT_TRUE (editor->mainScreen->isVisible() && ! editor->libraryView->isVisible());
    }
}

TEST_F (PresetChoosers, sayOnceThatAPresetCannotBeLoaded)
{
    const auto file = getDownloadCacheFile (presets.folder, addPreset ("A", "Ann", "Showcase"));
    state.masterMix.setValue (0.1f);

    // The damaged file comes first, as writing the text after the deletion would create the file
    // again. Each failed attempt leaves Init selected, so the next click tries A once more.
    for (const auto isMissing : { false, true })
    {
        isMissing ? file.deleteFile() : file.replaceWithText ("damaged");
        user.click (chooser().nextButton);
        tick();
        savePicture (*editor, isMissing ? "browser-missing" : "browser-damaged");

        EXPECT_EQ (dismissMessages(), "PRESET NOT LOADED");
        // The star belongs to the edited mix, which the failed attempts have to leave alone.
        EXPECT_EQ (readChooser(), "Init *");
        EXPECT_EQ (state.masterMix.value, 0.1f);
    }
}

TEST_F (PresetChoosers, haveNoSyncWithoutAService)
{
    EXPECT_TRUE (findAll<SyncControls> (*editor).empty());
    EXPECT_FALSE (getMainMenuItems().contains ("Sync Presets"));
}

namespace
{
// A base of its own, listed before BrowserFixture, so that the service exists before the editor is
// made and is destroyed after it.
struct WithService
{
    StandInService service;
};

struct LibrarySyncs : WithService, BrowserFixture
{
    void runUntil (const std::function<bool()>& isDone)
    {
        // Each round runs the editor before it asks, then sleeps, for at least 30 seconds in all
        // (6000 times 5 ms). The condition is asked once more at the end, so it must be
        // repeatable. A failed assertion leaves only this method, not the calling test.
        for (int i = 0; i < 6000 && (tick(), ! isDone()); ++i)
            juce::Thread::sleep (5);

        ASSERT_TRUE (isDone());
    }
};
} // namespace

TEST_F (LibrarySyncs, showTheirProgressAndTheListFollows)
{
    // The contents need not be a valid preset, as the test lists it but never loads it.
    const auto hash = service.store ("a document");
    service.tables["presets"].push_back ({ { "hash", hash },
                                           { "name", "From Afar" },
                                           { "author", "Ann" },
                                           { "liked", "0" },
                                           { "version", "75" },
                                           { "custom", "time" } });
    service.tables["packs"].push_back (
        { { "name", "Color@New" }, { "teaser", "" }, { "image_hash", "" } });
    service.tables["pack_positions"].push_back (
        { { "preset", hash }, { "pack", "Color@New" }, { "position", "1" } });

    toggleLibrary();
    choosePack ("ALL PRESETS");
    auto& controls = find<SyncControls>();
    auto& status = editor->context.sync.status;

    {
        // While the test holds the mutex the service cannot answer, so the sync is sure to be
        // still running during these checks. The block has to end before the wait for idle, or
        // that would never come.
        const std::lock_guard serviceWaits (service.mutex);
        user.click (controls.button);
        runUntil ([&] { return controls.statusLabel.getText().endsWith (".."); });

        EXPECT_FALSE (controls.button.isEnabled());
        EXPECT_TRUE (getMainMenuItems().contains ("Syncing..."));

        // A new editor has to pick up the running sync. The controls found in the old one must not
        // be used from here on, so they are looked up again.
        openEditor();
        EXPECT_FALSE (find<SyncControls>().button.isEnabled());
        toggleLibrary();
    }

    runUntil ([&] { return status.get().state == SyncStatus::idle; });
    EXPECT_EQ (dismissMessages(), "");
    EXPECT_EQ (readList(), "From Afar");
    choosePack ("NEW");
    EXPECT_EQ (readHeader(), "NEW 1");
    EXPECT_TRUE (find<SyncControls>().button.isEnabled());
    EXPECT_TRUE (getMainMenuItems().contains ("Sync Presets"));

    // Set by hand to get a fixed picture: at 0.25 the bar has to end between 255 and 265 pixels, a
    // quarter of a width of about 1040.
    status.setValue ({ "Downloading Presets", 0.25f, SyncStatus::running });
    tick();
    const auto bar = takePicture (find<SyncControls>().progressBar);
    EXPECT_TRUE (find<SyncControls>().progressBar.isShowing());
    EXPECT_TRUE (bar.getPixelAt (255, 0).isOpaque() && bar.getPixelAt (265, 0).isTransparent());
    EXPECT_TRUE (find<SyncControls>().statusLabel.getText().startsWith ("Downloading Presets"));
    savePicture (*editor, "browser-sync");
}
