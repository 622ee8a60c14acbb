/*
 * Adds three switches to a menu: high contrast, trigger smoothing and constant base latency. The
 * ticks show the values at the time the menu is built, while a click works on the context itself,
 * which must therefore outlive the menu.
 */
#include "editor/Settings.h"

#include "core/Events.h"
#include "editor/EditorContext.h"
#include "pluginstate/PluginState.h"
#include "styles/Colours.h"
#include "texts/Texts.h"
#include "ui/menus/CallbackPopupMenu.h"

void addSettingsEntries (CallbackPopupMenu& menu, EditorContext& context)
{
    const auto& texts = Texts::getInstance();
    const auto& preferences = context.preferences;

    const auto isHighContrast = getColourMode (preferences) == ColourMode::HighContrast;
    // isHighContrast is captured by value because it is a local that can be gone by the time the
    // entry is clicked.
    const auto switchColours = [&, isHighContrast] {
        setColourMode (preferences,
                       isHighContrast ? ColourMode::Default : ColourMode::HighContrast);
        context.events.send ({ EventId::Error, texts.tremloxColourModeDialogTitle.value() + "\n" +
                                                   texts.tremloxColourModeDialogMessage.value() });
    };
    menu.addItem ("High Contrast", switchColours).setTicked (isHighContrast);

    auto& smoothing = context.state.triggerSmoothing;
    menu.addItem (texts.mainMenuTriggerSmoothingUpTo6msLatency.value(),
                  [&] { smoothing.setValue (! smoothing.get()); })
        .setTicked (smoothing.get());
    menu.addDescription (texts.mainMenuTriggerSmoothingUpTo6msLatencyHint.value());

    auto& isConstant = context.state.useConstantBaseLatency;
    const auto switchLatency = [&] {
        isConstant.setValue (! isConstant.get());
        // Written after the switch, from the new value: off turns to on and stores "Y". The
        // smoothing above goes to the state alone.
        preferences.setValue (Preferences::useConstantBaseLatency, isConstant.get() ? "Y" : "N");
    };
    menu.addItem (texts.mainMenuAlways16SamplesTremlox.value(), switchLatency)
        .setTicked (isConstant.get());
    menu.addDescription (texts.mainMenuAlways16SamplesHintTremlox.value());
}
