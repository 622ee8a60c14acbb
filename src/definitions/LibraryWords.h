#pragma once

/** The tables of the preset database. */
struct LibraryTables
{
    static constexpr const char* presets = "presets";
    static constexpr const char* packs = "packs";
    static constexpr const char* packPositions = "pack_positions";
    static constexpr const char* queue = "queue";
    static constexpr const char* info = "info";
    static constexpr const char* files = "files1";
    static constexpr const char* formerFiles = "files"; // of older databases
};

/** Changes of library rows that wait in the queue for the web service. A new row takes several
    commands: the begin, a part for each column, the end. The service hears "new" for all. */
struct LibraryCommandWords
{
    static constexpr const char* newBegin = "new__begin";
    static constexpr const char* newPart = "new__part";
    static constexpr const char* newEnd = "new__end";
    static constexpr const char* updateColumn = "update";
    static constexpr const char* deleteRow = "delete";
};
