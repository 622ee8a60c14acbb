#pragma once

#include "statemodel/SimpleStateModel.h"
#include "ui/controls/ClickControl.h"
#include "ui/controls/EditorControl.h"
#include "ui/elements/Box.h"

/** The small cross that takes back a search or a choice of modules. */
struct ClearButton : ClickControl
{
    explicit ClearButton (UiContext&);
};

/** A framed field, in which every key changes the search text. */
struct PresetSearchControl : Box
{
    PresetSearchControl (UiContext&, SimpleStateModel<juce::String>& searchText);

    void paint (juce::Graphics&) override;
    void resized() override;

    EditorControl& field;
    ClearButton& clearButton;

private:
    juce::Path frame;
};
