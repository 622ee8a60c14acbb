/*
 * Opens the editor several times within one test to see which dialogs of the web service come
 * back. Each test first prepares the service or the database, then calls openEditor and reads the
 * outcome through readDialog. News of an update is told once and stays in the menu, while the
 * offer to download sounds returns after its preference has been cleared.
 */
#include "editor/EditorFixture.h"
#include "editor/NotificationDisplay.h"
#include "library/Library.h"
#include "library/database/LibraryTables.h"
#include "library/sync/StandInService.h"
#include "product/AudioProcessor.h"
#include "resources/TestFiles.h"
#include "texts/Texts.h"
#include "ui/menus/MainMenu.h"

namespace
{
struct Served
{
    StandInService service;
};

// Served is the first base, so the service exists before EditorFixture is constructed and until
// after it is destroyed.
struct EditorsWithWebService : Served, EditorFixture
{
    // Nothing runs ahead of the test body, which has to prepare the service before it calls
    // openEditor itself.
    void SetUp() override {}

    const Texts& texts = Texts::getInstance();
};
} // namespace

TEST_F (EditorsWithWebService, tellOfAnUpdateOnceAndKeepItInTheMenu)
{
    service.news = "Get [it|link|https://evil.example] now";
    openEditor();

    ASSERT_TRUE (runMessagesUntil ([&] { return readDialog().isNotEmpty(); }));
    const auto shown = readDialog();
    EXPECT_TRUE (shown.startsWith ("NEW UPDATE|" + service.news + "|Hint"));
    EXPECT_TRUE (editor->mainScreen->mainMenu.updateMarker->isVisible());

    openEditor();
    EXPECT_EQ (readDialog(), "");
    EXPECT_TRUE (editor->mainScreen->mainMenu.updateMarker->isVisible());
    chooseFromMainMenu ("Update Available");
    EXPECT_EQ (readDialog(), shown);
}

TEST_F (EditorsWithWebService, offerToDownloadMissingSoundsUntilTheUserDeclines)
{
    const auto& files = LibraryTables::files;
    auto& database = static_cast<AudioProcessor&> (*plugin).instance.library->database;
    database.execute (files.insert ({ "noise", "1 Missing 1.wav", "0" }));

    // So that the sync changes nothing, and is still running at the end
    service.intercept ([] (auto&) {
        return StandInService::Reply { {}, 200, StandInService::Reply::stalls };
    });

    openEditor();
    EXPECT_TRUE (pressButton (texts.downloadFilesDialogButtonCancel.value()));
    EXPECT_TRUE (readDialog().contains (texts.downloadFilesCancelledHint.value()));
    openEditor();
    EXPECT_EQ (readDialog(), "");

    // Forgets the answer given above, as the dialog would otherwise stay away and there would be
    // no Download button to press.
    preferences.setValue (Preferences::downloadFileDialog, {});
    openEditor();
    EXPECT_TRUE (pressButton (texts.downloadFilesDialogButtonDownload.value()));
    EXPECT_TRUE (readDialog().contains (texts.downloadFilesConfirmedHintTremlox.value()));

    openEditor();
    EXPECT_EQ (readDialog(), "");
    EXPECT_TRUE (findAll<NotificationDisplay> (*editor).empty());

    database.execute (files.remove (files.hasKey ("noise", "1 Missing 1.wav")));
}
