#pragma once

#include <juce_gui_basics/juce_gui_basics.h>

struct TremloxFilePathProvider;

struct FileMenuLayout
{
    int maxUserItems;         // the others go into a sub-menu
    juce::String missingNote; // shown when a factory sound isn't downloaded
    juce::Colour missingNoteColour;
};

/** A column for each folder of factory sounds, and one for the user's own. An item's id is its
    file's index plus 2, as a FileStateModel's step 0 is no file. */
juce::PopupMenu buildFileMenu (const TremloxFilePathProvider&, const FileMenuLayout&);
