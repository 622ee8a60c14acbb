/*
 * Changes library rows and records the changes in the queue within one transaction. An upload goes
 * from markAndRead through groupCommands to removeSent, which passes over commands that aren't
 * marked. The row ids give the order of the changes, and applyTo can repeat them in that order on
 * another copy of the table.
 */
#include "library/sync/LibraryCommandQueue.h"

#include "library/database/LibraryTables.h"

namespace
{
// Only a reference, so it doesn't matter whether the table itself is initialized before or after
// this file.
const auto& queue = LibraryTables::queue;

Sql concerns (const juce::String& table, const juce::String& key, const juce::String& subkey)
{
    return { "table_name = ? AND row_key = ? AND row_subkey = ?", { table, key, subkey } };
}

Sql concerns (const LibraryCommandQueue::Target& target)
{
    return concerns (target.table.name, target.key, target.subkey);
}

void enqueue (Database& database, const LibraryCommandQueue::Target& target, const char* word,
              const juce::String& column = {}, const juce::String& value = {})
{
    LibraryCommandQueue { database }.append (
        { word, target.table.name, target.key, target.subkey, column, value });
}

/** A row with the default values, but for its keys. */
juce::StringArray makeRow (const Table& table, const juce::String& key, const juce::String& subkey)
{
    juce::StringArray row;

    for (const auto& column : table.columns)
        row.add (column.defaultValue);

    row.set (0, key);

    if (table.numKeys > 1)
        row.set (1, subkey);

    return row;
}
} // namespace

void LibraryCommand::applyTo (Database& database, const Table& table) const
{
    // SQLite knows no unique keys here, so a begin first removes a row with the same key, or there
    // would be two. An end command matches none of the branches and changes nothing.
    if (command == newBegin || command == deleteRow)
        database.execute (table.remove (table.hasKey (rowKey, rowSubkey)));

    if (command == newBegin)
        database.execute (table.insert (makeRow (table, rowKey, rowSubkey)));
    else if (command == newPart || command == updateColumn)
    {
        const auto* known = table.findColumn (column);

        if (known == nullptr)
            throw std::out_of_range ("invalid map<K, T> key");

        database.execute (table.update (known->name, value, table.hasKey (rowKey, rowSubkey)));
    }
}

void LibraryCommandQueue::append (const LibraryCommand& made)
{
    database.execute (queue.insert ({ made.command, made.tableName, made.rowKey, made.rowSubkey,
                                      made.column, made.value, flagToText (false) }));
}

void LibraryCommandQueue::putNew (const Target& target, const Values& values)
{
    const auto& table = target.table;
    auto row = makeRow (table, target.key, target.subkey);

    // The distance from the first column is the position in the row: "teaser" of the packs table
    // gives 1.
    for (const auto& [column, value] : values)
        row.set (int (table.findColumn (column) - table.columns.data()), value);

    database.transaction ([&] {
        database.execute (table.insert (row));
        enqueue (database, target, LibraryCommand::newBegin);

        for (const auto& [column, value] : values)
            enqueue (database, target, LibraryCommand::newPart, column, value);

        enqueue (database, target, LibraryCommand::newEnd);
    });
}

void LibraryCommandQueue::putUpdates (const Target& target, const Values& values)
{
    const auto& table = target.table;

    database.transaction ([&] {
        for (const auto& [column, value] : values)
        {
            database.execute (table.update (table.findColumn (column)->name, value,
                                            table.hasKey (target.key, target.subkey)));
            // The new value makes an older waiting update of the same column pointless, so that
            // one goes and the new one joins the end of the queue.
            database.execute (
                queue.remove (concerns (target) + Sql (" AND command = ? AND column = ?",
                                                       { LibraryCommand::updateColumn, column })));
            enqueue (database, target, LibraryCommand::updateColumn, column, value);
        }
    });
}

void LibraryCommandQueue::putDelete (const Target& target)
{
    database.transaction ([&] {
        database.execute (target.table.remove (target.table.hasKey (target.key, target.subkey)));
        // Earlier changes to the row no longer matter. Begin, parts and end of a new row go
        // together, so no half group stays behind.
        database.execute (queue.remove (concerns (target)));
        enqueue (database, target, LibraryCommand::deleteRow);
    });
}

std::optional<std::vector<LibraryCommand>> LibraryCommandQueue::read()
{
    const auto rows = database.query ("SELECT *, rowid FROM queue ORDER BY rowid");

    if (! rows)
        return {};

    std::vector<LibraryCommand> commands;

    // The queue has seven columns, so the rowid is number 7. Number 6, the state, is left out.
    for (const auto& row : *rows)
        commands.push_back ({ row[0], row[1], row[2], row[3], row[4], row[5], row[7] });

    return commands;
}

std::optional<std::vector<LibraryCommand>> LibraryCommandQueue::markAndRead()
{
    std::optional<std::vector<LibraryCommand>> commands;

    const auto isMarked = database.transaction ([&] {
        database.execute (queue.update ("state", flagToText (true), "TRUE"));
        commands = read();
    });

    // If the transaction failed, the marks aren't stored and removeSent would find none of these
    // commands, so none are handed out.
    return isMarked ? commands : std::nullopt;
}

bool LibraryCommandQueue::removeSent (const std::vector<LibraryCommand>& commands)
{
    // The id alone says too little: SQLite gives that of the last row to its successor
    return database.transaction ([&] {
        // Say row 7 was sent and putUpdates has since replaced it. The new row can get id 7 again,
        // but its state is 0, so it stays until it is sent itself.
        for (const auto& sent : commands)
            database.execute (queue.remove (
                concerns (sent.tableName, sent.rowKey, sent.rowSubkey) +
                Sql (" AND rowid = ? AND state = 1 AND command = ? AND column = ? AND value = ?",
                     { sent.rowId, sent.command, sent.column, sent.value })));
    });
}

std::vector<std::vector<LibraryCommand>> groupCommands (const std::vector<LibraryCommand>& commands)
{
    std::vector<std::vector<LibraryCommand>> groups;
    auto isOpen = false;

    for (const auto& command : commands)
    {
        if (! isOpen)
            groups.emplace_back();

        groups.back().push_back (command);
        // Begin, part, end and update give a group of three and a group of one. A begin without an
        // end takes in everything up to the next end.
        isOpen =
            isOpen ? ! command.command.endsWith ("__end") : command.command.endsWith ("__begin");
    }

    return groups;
}
