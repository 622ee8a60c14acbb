#pragma once

#include <juce_core/juce_core.h>

struct CallbackPopupMenu;
struct EditorContext;
struct UiContext;

// What the editor has to do with the maker's website and web service. Without their addresses it
// offers none of it.

/** The address of a page, with what the website wants to know of the plug-in. */
juce::String createLink (const juce::String& page);

/** The main menu's entries for tutorials and updates. */
void addWebEntries (CallbackPopupMenu&, EditorContext&);

/** Empty unless there is a newer version. */
juce::String getUpdateMessage (EditorContext&);
void showNewUpdateDialog (UiContext&, EditorContext&);

/** When an editor opens: looks for an update, and offers to download missing sounds. */
void startWebServices (UiContext&, EditorContext&);
