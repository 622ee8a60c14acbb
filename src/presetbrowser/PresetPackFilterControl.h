#pragma once

#include "library/PackFilter.h"
#include "ui/TvComponent.h"

struct BinaryObject;
struct ClickControl;
struct PresetManager;

/** Both are null for a pack or category that the plug-in has no pictures of. */
struct PackIcons
{
    const BinaryObject *button = nullptr, *header = nullptr;
};

/** A pack has the pictures of its category. */
PackIcons getPackIcons (const PackFilter&);

/** In capitals, and for a pack without its category. */
juce::String getPackTitle (const PackFilter&);

/** The buttons that choose a part of the library: the showcase, all presets or the user's, and
    below them a row for each category with its packs. */
struct PresetPackFilterControl : TvComponent
{
    PresetPackFilterControl (UiContext&, PresetManager&);

    /** Makes all buttons anew, from the packs that the library has now. */
    void updatePacks();

    void resized() override { updatePacks(); }

private:
    /** These two give the bottom of what they have added. */
    int addFixedButtons();
    int addCategory (const juce::String& category, int y);

    /** For a button that has all parts but its frame. */
    void setUpButton (ClickControl&, const PackFilter&, const Placement&);

    PresetManager& presets;
    TvComponent* marker = nullptr;
};
