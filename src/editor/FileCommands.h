#pragma once

#include "ui/TvComponent.h"

struct CallbackPopupMenu;
struct EditorContext;

/** The main menu's entries that deal with files. It has no state, so every callback takes a copy.
 */
struct FileCommands
{
    void addFxpEntries (CallbackPopupMenu&) const;
    void addWaveEntries (CallbackPopupMenu&) const;
    void addFolderEntries (CallbackPopupMenu&) const;

    TvComponent& owner; // a file that is chosen after it has gone is ignored
    EditorContext& context;
};
