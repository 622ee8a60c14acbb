#pragma once

#include "core/Events.h"
#include "pluginstate/PluginState.h"
#include "statemodel/StateModelUpdateFactory.h"
#include "statemodel/StoredTree.h"

#include <optional>

/** Asks for the state of one module alone; the rest of the live state stays. */
struct QuickPreset
{
    ModrixId modrixId;
    juce::String presetHash, presetName;
    bool selectSection = false;
    bool removeModrix = false; // takes the module out of the chain
};

struct LoadInput
{
    const void* data = nullptr; // null stands for a new document
    size_t size = 0;
    juce::String programName; // replaces the name in the document unless it is empty
    LoadingRequester requester = LoadingRequester::Default;
    std::optional<QuickPreset> quickPreset;
};

struct LoadResult
{
    std::shared_ptr<PluginState> state; // null when the load failed
    juce::String message;               // for the user
    juce::StringArray errors;           // a load can succeed with some
    std::optional<QuickPreset> quickPreset;
};

struct SaveOptions
{
    StoredTreeFormat format = StoredTreeFormat::ZippedBinary;
    juce::String programName;               // empty: the state's
    std::optional<juce::String> programTag; // none: the state's
    juce::int64 timestamp = 0;              // milliseconds since 1970; 0: none
};

/** Writes the state of an instance into documents and reads documents into it. Message thread. */
struct PluginStateTransmitter : Service
{
    explicit PluginStateTransmitter (const Preferences& p) : preferences (p) {}

    /** Appends the document to the destination. */
    static void save (PluginState& state, juce::MemoryBlock& destination,
                      const SaveOptions& options = {});

    /** Reads a document of any version and form. Nothing live changes. */
    LoadResult load (const LoadInput& input) const;

    /** Writes what was loaded into the live state and tells the user about errors. False when the
        load had failed. */
    bool applyResult (LoadResult result) const;

    /** Takes a module out of the chain and gives it the state of a new one. */
    void removeModrix (ModrixId id) const;

    const Preferences& preferences;

    // What a loaded document goes to. Nothing is applied or told before these are set.
    PluginState* liveState = nullptr;
    StateModelUpdateFactory* updates = nullptr; // of the message side
    EventFactory* events = nullptr;
    std::function<void (PluginState& loaded)> makeConsistent;
};
