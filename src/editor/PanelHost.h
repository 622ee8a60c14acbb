#pragma once

#include "definitions/Defs.h"
#include "styles/TimerSlaves.h"
#include "ui/TvComponent.h"

struct PluginState;

/** Holds the panel of the selected module. It changes panels in the next tick, so that a burst of
    changes builds just one. */
struct PanelHost : TvComponent, private TimerSlave
{
    PanelHost (UiContext&, PluginState&);

    std::function<std::unique_ptr<juce::Component> (ModrixId)> createPanel;
    std::function<void()> onEmptyChain;

    std::unique_ptr<juce::Component> currentPanel; // null while the chain is empty

private:
    void tick() override;

    PluginState& state;
    std::optional<ModrixId> shownModule;
    bool isUpdatePending = true;
};
