#pragma once

#include "library/database/Table.h"

/** A table that the web service has too. */
struct SyncedTable
{
    /** Throws for a name that none has. */
    static const SyncedTable& find (const juce::String& name);

    /** Holds the service's rows until the sync ends. */
    Table getCopy() const { return table.renamed (table.name + "_tmp"); }

    const Table& table;
    const char* fileColumn; // names files of the store; it can be null
};

/** Takes the web service's library in place of the local one: first into copies of the tables,
    while the user goes on working. */
struct LibraryImport
{
    enum class Result { Done, DatabaseFailed, NoLibrary }; // too long, or it lacks a table

    /** Fills new copies from the service's text. There a line "#table:packs#name#teaser" names a
        table and columns, and each line after it has the values of a row, with "#" between them. */
    Result fillCopies (const juce::String& text);

    /** Of the presets and pictures that the copies name; none when the database fails. */
    std::optional<juce::StringArray> getFileHashes();

    /** Repeats in the copies what is in the queue, and puts them in place of the tables. No change
        can come between the two. */
    bool moveIntoPlace();

    Database& database;
    std::function<void (float)> showProgress;
};
