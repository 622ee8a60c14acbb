#pragma once

#include "panels/controls/InputMonitor.h"
#include "ui/elements/Box.h"

struct EditorContext;
struct ModrixControlFactory;

/** Sets up the detector that triggers waves by the audio. It shows itself while the state says so,
    over the line of modules and the top of the module's panel. */
struct AudioTriggerPanel : Box
{
    AudioTriggerPanel (UiContext&, EditorContext&);

    /** The controls go before the values that they are bound to. */
    ~AudioTriggerPanel() override { deleteAllChildren(); }

    void visibilityChanged() override;
    void paintOverChildren (juce::Graphics&) override;

private:
    void addControls (const ModrixControlFactory&);
    void addCloseButton();

    EditorContext& context;
    InputMonitor solo;
};
