#pragma once

#include "ui/TvComponent.h"

struct ClickControl;
struct LabelElement;
struct PresetManager;
struct PresetPackFilterControl;

/** The packs on the left; on the right the chosen one's picture with the other filters, and below
    it the table of presets. */
struct PresetBrowserControl : TvComponent
{
    PresetBrowserControl (UiContext&, PresetManager&);

    PresetPackFilterControl& packFilter;
    ClickControl& closeButton;

private:
    /** Gives the label for the number of presets. */
    LabelElement& addHeader();
    void addLikedFilter();
    void addModrixFilter();

    PresetManager& presets;
};
