/*
 * Shows the panel of the selected module. The listeners only set a flag and tick() does the work,
 * so several changes between two ticks cost one update.
 */
#include "editor/PanelHost.h"

#include "definitions/ModrixConfig.h"
#include "pluginstate/PluginState.h"

PanelHost::PanelHost (UiContext& context, PluginState& pluginState)
    : TvComponent (context),
      TimerSlave (context.ticks),
      state (pluginState)
{
    const auto markPending = [this] (StateUpdateContext) { isUpdatePending = true; };

    listenTo (state.selectedSection, markPending);

    for (const auto id : modrixOrder)
        listenTo (state.getModrix (id).VISIBLE, markPending);
}

void PanelHost::tick()
{
    if (! std::exchange (isUpdatePending, false))
        return;

    if (! state.hasVisibleModule())
    {
        // Forgotten, so that the same module gets a new panel when it returns to the chain.
        shownModule.reset();
        currentPanel.reset();
        survives (onEmptyChain);
    }
    else if (const auto id = state.getSelectedSection().modrixId; id != shownModule && createPanel)
    {
        shownModule = id;
        currentPanel.reset(); // first: two panels would compete for what their modules display
        currentPanel = createPanel (id);
        addAndMakeVisible (currentPanel.get());
    }
}
