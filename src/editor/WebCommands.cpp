/*
 * Connects the editor to the web: menu entries for tutorials and updates, the update dialog and
 * the offer to download files. startWebServices first deals with pending downloads and then starts
 * the update check, whose message addWebEntries and showNewUpdateDialog read through
 * getUpdateMessage. The answer to the download question goes either to the sync thread or, as a
 * refusal, into the preferences, where askForFileSync looks it up the next time.
 */
#include "editor/WebCommands.h"

#include "definitions/Preferences.h"
#include "editor/EditorContext.h"
#include "library/DownloadHandler.h"
#include "library/RequestInfo.h"
#include "library/UpdateCheck.h"
#include "library/sync/SyncThread.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/Platform.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/elements/Regions.h"
#include "ui/menus/CallbackPopupMenu.h"

namespace
{
void declineDownloads (UiContext& ui)
{
    const auto& texts = Texts::getInstance();

    // The refusal is stored as minutes since 1970, so 90000000 ms become "1500"; askForFileSync
    // only tests that the text isn't empty.
    ui.preferences.setValue (Preferences::downloadFileDialog,
                             juce::String (juce::Time::currentTimeMillis() / 60000));
    ui.dialogs.showMessage ({ texts.downloadFilesCancelledTitle.value(),
                              texts.downloadFilesCancelledMessageTremlox.value(),
                              texts.downloadFilesCancelledHint.value(),
                              texts.downloadFilesCancelledButton.value() });
}

void startDownloads (UiContext& ui, SyncThread& sync)
{
    const auto& texts = Texts::getInstance();

    // A sync may have begun while the question was open. In that case, or if startSync returns
    // false, no message appears.
    if (! sync.isRunning() && sync.startSync())
        ui.dialogs.showMessage ({ texts.downloadFilesConfirmedTitle.value(),
                                  texts.downloadFilesConfirmedMessageTremlox.value(),
                                  texts.downloadFilesConfirmedHintTremlox.value(),
                                  texts.downloadFilesConfirmedButton.value() });
}

/** A user who has declined is asked again once for each instance. */
void askForFileSync (UiContext& ui, EditorContext& context)
{
    const auto& texts = Texts::getInstance();
    // Read before the verification, which may change the flag, so that the test below can still
    // tell the first look from later ones.
    const auto isFirstLook = ! context.downloads.hasVerified;

    if (isFirstLook)
        context.downloads.verifyDownloadedFiles();

    // The question needs a pending file and no running sync. On the first look a stored refusal
    // doesn't count; after that it keeps the question away.
    if (! context.downloads.getNextPendingDownload() || context.sync.isRunning() ||
        (! isFirstLook && ui.preferences.getValue (Preferences::downloadFileDialog).isNotEmpty()))
        return;

    const DialogTexts question { texts.downloadFilesDialogTitle.value(),
                                 texts.downloadFilesDialogQuestionTremlox.value(),
                                 texts.downloadFilesDialogHintTremlox.value(),
                                 { texts.downloadFilesDialogButtonCancel.value(),
                                   texts.downloadFilesDialogButtonDownload.value() } };

    // Button 0 is the first of the two button texts above, the refusal. ui and context are held by
    // reference and must outlive the dialog.
    ui.dialogs.open<ConfirmDialog> (question).onResult = [&] (int button) {
        button == 0 ? declineDownloads (ui) : startDownloads (ui, context.sync);
    };
}
} // namespace

juce::String createLink (const juce::String& page)
{
    return addQueryParameters (page, linkInfo()).toString (true);
}

void addWebEntries (CallbackPopupMenu& menu, EditorContext& context)
{
    auto& ui = menu.ui;

    if (const auto page = ProductInfo::getTutorialsUrl(); page.isNotEmpty())
        menu.addItem (Texts::getInstance().mainMenuOpenWebTutorials.value(),
                      [&ui, page] { ui.platform.openWebAddress (createLink (page)); });

    // A known update takes the place of the manual check, so the menu has at most one of the two
    // entries.
    if (getUpdateMessage (context).isNotEmpty())
        menu.addItem ("Update Available", [&] { showNewUpdateDialog (ui, context); },
                      { ui, main_menu_update_marker_svg, ui.styles.menuStyle() });
    else if (const auto page = ProductInfo::getUpdateUrl(); page.isNotEmpty())
        menu.addItem ("Check for Updates (" + juce::String (ProductInfo::version) + ")",
                      [&ui, page] { ui.platform.openWebAddress (page); });
}

juce::String getUpdateMessage (EditorContext& context)
{
    return ProductInfo::webService.isEmpty() ? juce::String() : context.updateCheck.getMessage();
}

void showNewUpdateDialog (UiContext& ui, EditorContext& context)
{
    ui.dialogs.showMessage ({ "New Update", escapeRegions (getUpdateMessage (context)),
                              "Hint: This message will not be shown again." });
}

void startWebServices (UiContext& ui, EditorContext& context)
{
    if (ProductInfo::webService.isEmpty())
        return;

    askForFileSync (ui, context);
    context.updateCheck.start();
}
