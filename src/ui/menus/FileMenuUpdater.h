#pragma once

#include "ui/menus/FileMenu.h"

struct FileStateModel;
struct FlipControl;
struct LabelElement;
struct SelectControl;

struct FileMenuSettings
{
    SelectControl& control;   // bound to the file
    LabelElement& valueLabel; // its second look is that for a missing file
    std::vector<FlipControl*> arrows;

    FileStateModel& file;
    TremloxFilePathProvider& provider;
    FileMenuLayout layout;

    /** Marked-up text. The name is empty for a factory sound, and escaped for one of the user's. */
    std::function<juce::String (bool isAvailable, const juce::String& userFileName)> getTip;
};

/** For as long as the control lives, its menu has the files that are there when it opens, and it
    shows whether the chosen one can be used. */
void keepFileMenuUpToDate (const FileMenuSettings&);
