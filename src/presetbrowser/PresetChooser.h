#pragma once

#include "library/PresetFilter.h"
#include "ui/controls/ClickControl.h"
#include "ui/elements/Box.h"

struct BinaryObject;
struct LabelElement;
struct PresetManager;

/** The strip in the header that names the current preset, likes it and steps to its neighbours. */
struct PresetChooser : Box, private PresetFilter::Listener
{
    PresetChooser (UiContext&, PresetManager&, PluginStateMetaData&);

    void resized() override;

    Box& strip;
    ClickControl &nameButton, &likeButton, &previousButton, &nextButton;

private:
    ClickControl& addStepButton (int offset, const BinaryObject& icon, const juce::String& tip);
    void showName();
    void showLike();
    void filterChanged (ListScrolling) override { showLike(); }

    PresetManager& presets;
    PluginStateMetaData& metaData;
    LabelElement* nameLabel;
    bool isLiked = false;
};
