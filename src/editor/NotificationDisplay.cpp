/*
 * Turns the list of current notifications into one line of text, with an icon and a click handler
 * for the kinds that findExplanation() knows. notificationsChanged() does the whole layout from
 * the last entry of the list, and runs at construction, when the list changes and after a resize.
 * tick() counts how long the two sidechain notices have stood, and sends an event to have them
 * removed.
 */
#include "editor/NotificationDisplay.h"

#include "editor/EditorContext.h"
#include "editor/ModrixNames.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/controls/ClickControl.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/SvgElement.h"

namespace
{
using Explanation = void (*) (UiContext&, PluginState&);

void explainAudioTriggers (UiContext& ui, PluginState& state)
{
    const auto& texts = Texts::getInstance();
    const auto names = getModrixNames (state.getAudioTriggeredModules());

    // The triggers may be gone by the time of the click, and the message needs at least one name.
    if (names.isEmpty())
        return;

    ui.dialogs.confirm ({ texts.tremloxNotificationNoAudioTriggersDialogTitle.value(),
                          texts.tremloxNotificationNoAudioTriggersDialogMessage.format (
                              { { "modrixNames", names.joinIntoString (", ") } }),
                          {},
                          { "Open Setup", "Close" } },
                        0, [&state] { state.audioTriggering.setupIsVisible.setValue (true); });
}

void explainMidiTriggers (UiContext& ui, PluginState& state)
{
    if (state.getMidiTriggeredModules().any())
        ui.events.send (EventId::OpenMidiSettings);
}

void explainMissingNoise (UiContext& ui, PluginState&)
{
    const auto& texts = Texts::getInstance();
    ui.dialogs.open<ConfirmDialog> (
        DialogTexts { texts.tremloxNotificationMissingNoiseDialogTitle.value(),
                      texts.tremloxNotificationMissingNoiseDialogMessage.value() });
}

// A kind without an explanation gives null, which notificationsChanged() takes as no icon and no
// click.
Explanation findExplanation (NotificationKind kind)
{
    return kind == NotificationKind::NoAudioTriggers  ? explainAudioTriggers
           : kind == NotificationKind::NoMidiTriggers ? explainMidiTriggers
           : kind == NotificationKind::MissingNoise   ? explainMissingNoise
                                                      : nullptr;
}
} // namespace

NotificationDisplay::NotificationDisplay (UiContext& uiContext, EditorContext& editorContext)
    : TvComponent (uiContext),
      TimerSlave (uiContext.ticks),
      line (add<ClickControl> ({})),
      context (editorContext),
      back (line.addPart<BackgroundElement> (ui.styles.valueBackgroundStyle())),
      label (line.addPart<LabelElement> ("", ui.styles.valueLabelStyle())),
      icon (line.addPart<SvgElement> (icon_info_1a_svg, ui.styles.valueIconStyle()))
{
    setInterceptsMouseClicks (false, true);
    context.notifications.addListener (*this);
    notificationsChanged();
}

void NotificationDisplay::tick()
{
    // Rests on 20 ticks a second.
    constexpr int sevenSeconds = 140;
    const auto& current = context.notifications.current;

    const auto age = [&] (NotificationKind kind, int& ticks) {
        // A notice that goes away starts again from 0, so it gets its full time when it returns.
        ticks = std::count (current.begin(), current.end(), kind) > 0 ? ticks + 1 : 0;

        // Equality sends the event once: at the next tick the count is 141 and has passed it.
        if (ticks == sevenSeconds)
            ui.events.send ({ EventId::RemoveNotification, int (kind) });
    };

    age (NotificationKind::GlobalSidechainActive, ticksActive);
    age (NotificationKind::GlobalSidechainInactive, ticksInactive);
}

void NotificationDisplay::notificationsChanged()
{
    const auto& current = context.notifications.current;
    line.setVisible (! current.empty());

    if (current.empty())
        return;

    const auto explain = findExplanation (current.back());
    // Comes before the preferred bounds are read, as these depend on the text.
    label.setText (notificationText (current.back()));
    icon.setVisible (explain != nullptr);
    // Without an explanation the line lets clicks through to what lies behind it.
    line.setInterceptsMouseClicks (explain != nullptr, false);
    line.onClick = nullptr;

    if (explain != nullptr)
        line.onClick = [this, explain] { explain (ui, context.state); };

    // The icon lies over the label's right border
    const auto text = *label.getPreferredBounds(), picture = *icon.getPreferredBounds();
    const auto iconX = text.getWidth() - int (label.look().get (Style::borders).getRight());
    const auto width = icon.isVisible() ? iconX + picture.getWidth() : text.getWidth();
    const auto height = std::max (text.getHeight(), picture.getHeight());

    line.setBounds (0, (getHeight() - height) / 2, width, height);
    back.setSize (text.getWidth() + (icon.isVisible() ? picture.getWidth() : 0), height);
    label.setBounds (text.withHeight (height));
    icon.setBounds (iconX, 0, picture.getWidth(), height);
}
