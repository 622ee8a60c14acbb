#pragma once

#include "styles/TimerSlaves.h"
#include "texts/Notifications.h"
#include "ui/TvComponent.h"

struct BackgroundElement;
struct ClickControl;
struct EditorContext;
struct LabelElement;
struct SvgElement;

/** Shows the most important notification in one line. One that has more to say gets an icon, and
    can be clicked. */
struct NotificationDisplay : TvComponent,
                             private AbstractBroadcaster<NotificationsListener>::Listener,
                             private TimerSlave
{
    NotificationDisplay (UiContext&, EditorContext&);

    void resized() override { notificationsChanged(); }

    ClickControl& line;

private:
    void notificationsChanged() override;
    void tick() override;

    EditorContext& context;
    BackgroundElement& back;
    LabelElement& label;
    SvgElement& icon;

    // How long the notices of the sidechain switch have stood: these go by themselves
    int ticksActive = 0, ticksInactive = 0;
};
