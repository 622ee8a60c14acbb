#pragma once

#include "core/TaskQueue.h"
#include "library/PresetFilter.h"
#include "library/PresetList.h"

struct DatabaseController;
struct PluginStateTransmitter;

enum class SaveResult {
    Saved,
    AlreadyExists, // the same sound under the same name
    WriteFailed    // the user has been told
};

/** Ties the library to the instance's state: loads and saves presets, and keeps the program tag
    and the selection in step with it. It belongs to the message side, and has to exist before the
    first document is loaded. */
struct PresetManager : Service, private AbstractBroadcaster<TaskQueueListener>::Listener
{
    PresetManager (DatabaseController&, const juce::File& dataFolder, const PluginStateTransmitter&,
                   TaskQueue& messageQueue);

    /** False, and the user is told, when there is no such preset or it can't be read. */
    bool loadPreset (const juce::String& hash, const PackFilter& foundUnder);

    /** Loads the preset so many rows from the selected one in the list. There is none past its end.
     */
    void step (int offset);

    /** Stores the state as a preset of the user's own, and selects that. */
    SaveResult savePreset (const juce::String& name);

    /** Saves the state in place of a preset, with its author, its like and its places in packs.
        When that fails the old preset stays. */
    SaveResult overwritePreset (const juce::String& oldHash, const juce::String& name);

    /** Those who show the current preset hear of it, if it is that one. */
    void setLiked (const juce::String& hash, bool liked);

    /** Says that the state is that of this preset, without loading it. */
    void setCurrentPreset (const juce::String& hash, const PackFilter& foundUnder);

    /** Takes a module out of the chain. Without the last one the state is "Init" again. */
    void removeModrix (ModrixId);

    DatabaseController& controller;
    const juce::File folder;

    SimpleStateModel<juce::String> selectedHash;
    PresetFilter filter;
    PresetList list;

    bool isAdministrator = false; // may edit others' presets and the packs

private:
    void documentLoaded();
    void followTag();
    void queueDrained() override { followTag(); }
    void markAs (const juce::String& programName);
    juce::MemoryBlock createDocument (const juce::String& name) const;
    SaveResult reportUnwritten (const juce::File&, int errorsShownBefore) const;

    const PluginStateTransmitter& transmitter;
    PluginStateMetaData& metaData;
    bool isFirstDocument = true;
    bool hasTagToFollow = false;
    StateListener loadListener, dirtyListener;
};

/** The "custom" column of a preset with this state. */
juce::String getCustomColumnValue (PluginState&);
