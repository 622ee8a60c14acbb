#pragma once

#include "library/database/LibraryTables.h"
#include <map>

/** All that presets.txt describes. */
struct PresetTable
{
    /** Throws std::runtime_error, which names the entry, for a text that makes no sense. */
    explicit PresetTable (const juce::String& text);

    /** Puts the rows into a database that has the library's tables. */
    juce::String toSql() const;

    std::vector<Preset> presets;
    std::vector<PackInfo> packs;
    std::vector<PresetPackPosition> positions;
    std::map<juce::String, juce::MemoryBlock> documents; // of the presets, by their hash
    std::map<juce::String, juce::MemoryBlock> banks;     // by the name of their file

private:
    void addEntry (const juce::StringArray& lines);
    void addPreset (const juce::String& name, const juce::StringArray& modules);
    void putIntoPack (const juce::String& presetName);
};
