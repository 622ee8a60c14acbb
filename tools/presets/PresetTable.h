#pragma once

#include "library/database/LibraryTables.h"
#include <map>

/** All that presets.txt describes. */
struct PresetTable
{
    /** Throws std::runtime_error, which names the entry, for a text that makes no sense. */
    PresetTable (const juce::String& text, const juce::File& pictureFolder);

    /** Puts the rows into a database that has the library's tables. */
    juce::String toSql() const;

    std::vector<Preset> presets;
    std::vector<PackInfo> packs;
    std::vector<PresetPackPosition> positions;
    std::map<juce::String, juce::MemoryBlock> store; // documents and pictures, by their hash
    std::map<juce::String, juce::MemoryBlock> banks; // by the name of their file

private:
    void addEntry (const juce::StringArray& lines);
    void addPack (const juce::String& name, const juce::StringArray& lines);
    void addPreset (const juce::String& name, const juce::StringArray& modules);
    void putIntoPack (const juce::String& presetName);
    juce::String putIntoStore (const juce::MemoryBlock& content);

    const juce::File pictures;
};
