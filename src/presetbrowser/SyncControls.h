#pragma once

#include "styles/TimerSlaves.h"
#include "ui/controls/ClickControl.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/ProgressBar.h"

struct CallbackPopupMenu;
struct SyncThread;

/** Lies over the header: the button that starts a sync of the library, and how far that is. */
struct SyncControls : TvComponent, private TimerSlave
{
    SyncControls (UiContext&, SyncThread&);

    void addMenuEntry (CallbackPopupMenu&);

    ClickControl& button;
    ProgressBar& progressBar;
    LabelElement& statusLabel;

private:
    bool isIdle() const;
    void start();
    void showStatus();
    void tick() override;

    SyncThread& sync;
    int numTicks = 0;
};
