#pragma once

struct CallbackPopupMenu;
struct EditorContext;

/** The main menu's entries for the colours and the latency. */
void addSettingsEntries (CallbackPopupMenu&, EditorContext&);
