#pragma once

#include "library/PresetFilter.h"
#include "library/database/LibraryTables.h"

/** The presets that pass a filter, in its order and as the library has them at this moment. It is
    empty while the database fails. Message thread.

    The tables have no indices, which makes a query too slow for every key that the user types. So
    they are read once, and again when anybody has changed them. */
struct PresetList : private PresetFilter::Listener
{
    /** It has to be the filter's first listener. */
    PresetList (Database& library, PresetFilter&);

    int count() { return int (getRows().size()); }

    /** Has fewer rows at the end of the list. */
    std::vector<Preset> getPage (int firstRow, int numRows);

    /** -1 unless exactly one row has that hash. */
    int indexOf (const juce::String& hash);

    std::optional<juce::String> hashAt (int index);

private:
    void filterChanged (ListScrolling) override { rows.reset(); }
    const std::vector<const Preset*>& getRows();
    void readTables();
    std::vector<const Preset*> applyFilter() const;

    Database& database;
    const PresetFilter& filter;

    juce::String revision; // of the database, when these were read
    std::vector<Preset> presets;
    std::vector<std::pair<size_t, PresetPackPosition>> places; // with the index of their preset

    std::optional<std::vector<const Preset*>> rows;
};
