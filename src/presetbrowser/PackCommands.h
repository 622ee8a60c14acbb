#pragma once

struct CallbackPopupMenu;
struct PresetManager;

/** The administrator's entries in the main menu, which add and edit packs. */
void addPackEntries (CallbackPopupMenu&, PresetManager&);
