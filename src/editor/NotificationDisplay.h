#pragma once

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
                             private AbstractBroadcaster<NotificationsListener>::Listener
{
    NotificationDisplay (UiContext&, EditorContext&);

    void resized() override { notificationsChanged(); }

    ClickControl& line;

private:
    void notificationsChanged() override;

    EditorContext& context;
    BackgroundElement& back;
    LabelElement& label;
    SvgElement& icon;
};
