#pragma once

#include "library/database/LibraryTables.h"

struct PresetFilter;

/** The presets that pass a filter, in its order and as the library has them at this moment. It is
    empty while the database fails. Message thread. */
struct PresetList
{
    PresetList (Database& library, const PresetFilter& presetFilter)
        : database (library),
          filter (presetFilter)
    {
    }

    int count() { return int (getPresets().size()); }

    /** Has fewer rows at the end of the list. */
    std::vector<Preset> getPage (int firstRow, int numRows);

    /** -1 unless exactly one row has that hash. */
    int indexOf (const juce::String& hash);

    std::optional<juce::String> hashAt (int index);

private:
    const std::vector<Preset>& getPresets();

    Database& database;
    const PresetFilter& filter;

    // The tables have no indices, so every query reads them whole: one serves until something
    // changes
    std::vector<Preset> presets;
    Sql lastSelect = "";
    juce::String lastRevision;
};
