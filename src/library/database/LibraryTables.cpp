/*
 * Lays down the columns of each library table, with types and default values, and turns rows read
 * from them into records. Nothing but the position links a value to its field, so a column and the
 * index that reads it must change together.
 */
#include "library/database/LibraryTables.h"

// clang-format off
const Table LibraryTables::presets { "presets",
    { { "hash" }, { "name" }, { "author" }, { "liked", "TEXT", "0" }, { "version", "NUM", "0" }, { "custom" } } };

const Table LibraryTables::packs { "packs",
    { { "name" }, { "teaser" }, { "image_hash" } } };

// The 2 makes preset and pack the key together, so a preset can have a place in several packs.
const Table LibraryTables::packPositions { "pack_positions",
    { { "preset" }, { "pack" }, { "position", "INT", "0" } }, 2 };

const Table LibraryTables::queue { "queue",
    { { "command" }, { "table_name" }, { "row_key" }, { "row_subkey" }, { "column" }, { "value" }, { "state", "NUM", "0" } } };

const Table LibraryTables::files { "files1",
    { { "kind" }, { "path" }, { "downloaded", "TEXT", "0" } }, 2 };

const Table LibraryTables::formerFiles { "files",
    { { "path" }, { "downloaded" } } };
// clang-format on

Preset Preset::fromTexts (const juce::StringArray& row)
{
    // A version text that isn't a number gives 0.
    return { row[0], row[1], row[2], flagFromText (row[3]), row[4].getIntValue(), row[5] };
}

PackInfo PackInfo::fromTexts (const juce::StringArray& row) { return { row[0], row[1], row[2] }; }

PresetPackPosition PresetPackPosition::fromTexts (const juce::StringArray& row)
{
    return { row[0], row[1], row[2].getIntValue() };
}
