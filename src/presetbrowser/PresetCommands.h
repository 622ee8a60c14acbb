#pragma once

struct CallbackPopupMenu;
struct PluginStateMetaData;
struct Preset;
struct PresetManager;
struct UiContext;

/** The menu entries that save and change presets, and their dialogs. Each keeps a copy of this and
    of its preset: the rows of the table may show other presets by the time the user answers. */
struct PresetCommands
{
    /** For the main menu. */
    void addSaveEntries (CallbackPopupMenu&, const PluginStateMetaData&) const;

    /** For the button of a row. */
    void addRowEntries (CallbackPopupMenu&, const Preset&) const;

    /** For the administrator's right click on a row. */
    void addMaintenanceEntries (CallbackPopupMenu&, const Preset&) const;

    UiContext& ui;
    PresetManager& presets;
};
