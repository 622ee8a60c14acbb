#pragma once

#include "core/Service.h"
#include "library/database/LibraryTables.h"
#include "library/sync/LibraryCommandQueue.h"

/** Reads and changes single presets and packs. The database tells the user of failures: here a
    look-up then finds nothing, and a change has no effect. */
struct DatabaseController : Service
{
    explicit DatabaseController (Database& library) : database (library) {}

    /** One with an empty hash when there is none. */
    Preset getPreset (const juce::String& hash);
    bool authorExists (const juce::String& author);
    /** The first author whose name contains the text, in any case; else empty. */
    juce::String findSimilarAuthor (const juce::String& text);

    void addPreset (const Preset&);
    /** Its places in packs stay. */
    void deletePreset (const juce::String& hash);
    void renamePreset (const juce::String& hash, const juce::String& name);
    void setPresetAuthor (const juce::String& hash, const juce::String& author);
    void setPresetLiked (const juce::String& hash, bool liked);

    juce::StringArray getPackNames();
    std::vector<PackInfo> getPacksOfCategory (const juce::String& category);
    /** One with nothing but that name when there is none. */
    PackInfo getPackInfo (const juce::String& name);

    void addPack (const juce::String& name);
    void updatePack (const PackInfo&);

    juce::StringArray getPacksOfPreset (const juce::String& hash);
    std::vector<PresetPackPosition> getPackPositions (const juce::String& hash);
    /** -1 when it isn't in the pack. */
    int getPresetPosition (const juce::String& hash, const juce::String& pack);

    /** Puts it into the pack, or moves it there. */
    void setPresetPackPosition (const juce::String& hash, const juce::String& pack, int position);
    void removePresetFromPack (const juce::String& hash, const juce::String& pack);

    Database& database;

private:
    LibraryCommandQueue queue { database };
};
