/*
 * Shows the state of the sync thread and lets the user start a sync by button or menu entry. Both
 * ways go through start(), which does nothing unless the thread is idle. Changes of status switch
 * the controls in showStatus(), while tick() writes the label's text with its moving dots.
 */
#include "presetbrowser/SyncControls.h"

#include "library/sync/SyncThread.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/SvgElement.h"
#include "ui/menus/CallbackPopupMenu.h"

SyncControls::SyncControls (UiContext& context, SyncThread& syncThread)
    : TvComponent (context),
      TimerSlave (context.ticks),
      button (add<ClickControl> ({})),
      progressBar (add<ProgressBar> ({ 0, 42, 1040, 2 }, ui.styles.syncProgressStyle())),
      statusLabel (add<LabelElement> ({ 730, 15, 244, 14 }, "", ui.styles.libraryCaptionStyle())),
      sync (syncThread)
{
    // Clicks beside the button pass through to what lies below; the children still get theirs.
    setInterceptsMouseClicks (false, true);

    button.addPart<BackgroundElement> (ui.styles.syncButtonBackgroundStyle());
    button.addPart<SvgElement> (icon_sync_1a_svg, ui.styles.syncButtonIconStyle());
    button.setTip (Texts::getInstance().sync.value());
    button.onClick = [this] { start(); };
    button.place (Placement::topLeft (616, 7));

    follow (sync.status, [this] { showStatus(); });
}

void SyncControls::addMenuEntry (CallbackPopupMenu& menu)
{
    // Text and enabling are fixed when the entry is added, so start() checks the state again on
    // the click.
    menu.addItem (isIdle() ? "Sync Presets" : "Syncing...", [this] { start(); })
        .setEnabled (isIdle());
}

bool SyncControls::isIdle() const { return sync.status.get().state == SyncStatus::idle; }

void SyncControls::start()
{
    if (isIdle())
        sync.startSync();
}

void SyncControls::showStatus()
{
    const auto progress = sync.status.get().progress;

    button.setEnabled (isIdle());
    progressBar.setProgress (progress);
    // At full progress the bar goes, but the label stays until the state is idle.
    progressBar.setVisible (! isIdle() && progress < 1);
    statusLabel.setVisible (! isIdle());

    if (isIdle())
        statusLabel.setText ("");
}

void SyncControls::tick()
{
    constexpr int ticksPerDot = 10, maxDots = 7;
    const auto& status = sync.status.get();

    if (status.state != SyncStatus::starting && status.state != SyncStatus::running)
        return;

    // Counts from 0 to 79 and starts again: 35 gives three dots, 79 gives seven, then none.
    numTicks = (numTicks + 1) % (ticksPerDot * (maxDots + 1));
    statusLabel.setText (status.text + juce::String::repeatedString (".", numTicks / ticksPerDot));
}
