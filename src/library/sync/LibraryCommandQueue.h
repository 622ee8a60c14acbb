#pragma once

#include "library/database/Table.h"

#include <map>

/** A row of the queue: a change of the library that waits for the web service. */
struct LibraryCommand
{
    // A new row takes several commands: the begin, a part for each column, the end
    static constexpr const char* newBegin = "new__begin";
    static constexpr const char* newPart = "new__part";
    static constexpr const char* newEnd = "new__end";
    static constexpr const char* updateColumn = "update";
    static constexpr const char* deleteRow = "delete";

    /** Makes this change in a table that has the columns of the one it names. */
    void applyTo (Database&, const Table&) const;

    juce::String command, tableName, rowKey, rowSubkey;
    juce::String column {}, value {};
    juce::String rowId {}; // where it was read
};

/** Changes rows of the library, and queues each change for the web service. The two happen in one
    transaction: a row that isn't queued would be gone after the next sync. */
struct LibraryCommandQueue
{
    using Values = std::map<juce::String, juce::String>; // by column

    struct Target
    {
        const Table& table;
        juce::String key, subkey {};
    };

    void putNew (const Target&, const Values&);
    void putUpdates (const Target&, const Values&);
    void putDelete (const Target&);

    /** Queues a change that the caller makes in the same transaction. */
    void append (const LibraryCommand&);

    /** All commands, the oldest first; none when the database fails. */
    std::optional<std::vector<LibraryCommand>> read();

    /** The same, marked as being sent. */
    std::optional<std::vector<LibraryCommand>> markAndRead();

    /** Removes these marked commands, but none that has taken the place of one since. */
    bool removeSent (const std::vector<LibraryCommand>&);

    Database& database;
};

/** Cuts the commands into the requests that upload them: those of a new row stay together. */
std::vector<std::vector<LibraryCommand>> groupCommands (const std::vector<LibraryCommand>&);
