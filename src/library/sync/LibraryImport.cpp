/*
 * Replaces the synced tables with the service's version in steps that build on each other.
 * fillCopies parses the text into "_tmp" tables, getFileHashes lists the files that these refer
 * to, and moveIntoPlace repeats the queued commands on the copies and renames them. The copies
 * stay in the database between the calls, so moveIntoPlace needs a fillCopies before it that
 * returned Done. Each step is one transaction.
 */
#include "library/sync/LibraryImport.h"

#include "library/database/LibraryTables.h"
#include "library/sync/LibraryCommandQueue.h"
#include "library/sync/TextLines.h"

#include <set>

namespace
{
// Far beyond any real library
constexpr size_t maxLibraryLines = 200000, maxLibraryLineBytes = 64 << 10;

const SyncedTable syncedTables[] = { { LibraryTables::presets, "hash" },
                                     { LibraryTables::packs, "image_hash" },
                                     { LibraryTables::packPositions, nullptr } };

const SyncedTable* findTable (const juce::String& name)
{
    for (const auto& synced : syncedTables)
        if (synced.table.name == name)
            return &synced;

    return nullptr;
}

/** Reads the service's text line by line. It skips the tables and columns that it doesn't know. */
struct LineReader
{
    void read (const juce::String& line)
    {
        const auto tokens = juce::StringArray::fromTokens (line, "#", {});

        // A header starts with "#", so its first token is empty and the second names the table.
        if (tokens[0].isEmpty() && tokens[1].startsWith ("table:"))
            startTable (tokens);
        else if (copy)
        {
            juce::StringArray row;

            for (const auto position : positions)
                row.add (tokens[position]); // empty for one that isn't there

            database.execute (copy->insert (std::move (row)));
        }
    }

    void startTable (const juce::StringArray& header)
    {
        constexpr int firstColumn = 2;
        const auto* synced = findTable (header[1].fromFirstOccurrenceOf (":", false, false));
        // With no copy set, read drops the rows that follow the header of an unknown table.
        copy.reset();
        positions.clear();

        if (synced == nullptr)
            return;

        copy = synced->getCopy();
        // Clears what a former run has left. A table that the text names twice keeps only the rows
        // after its last header.
        database.execute ("DROP TABLE IF EXISTS " + copy->name);
        database.execute (copy->create());
        filledTables.insert (synced);

        // With "#table:packs#name#teaser", name is at 2 - 2 = 0 and teaser at 3 - 2 = 1. The
        // missing image_hash gets -1 - 2 = -3, for which the tokens of a line give an empty text.
        for (const auto& column : copy->columns)
            positions.push_back (header.indexOf (column.name, false, firstColumn) - firstColumn);
    }

    Database& database;
    std::optional<Table> copy {};
    std::vector<int> positions {}; // of its columns in a line
    std::set<const SyncedTable*> filledTables {};
};
} // namespace

const SyncedTable& SyncedTable::find (const juce::String& name)
{
    if (const auto* synced = findTable (name))
        return *synced;

    throw std::out_of_range ("invalid map<K, T> key");
}

LibraryImport::Result LibraryImport::fillCopies (const juce::String& text)
{
    // One line more than allowed is enough to tell a text that is too long from one of exactly
    // 200000 lines.
    const auto lines = findLines (text, maxLibraryLines + 1);
    const auto isTooLong = [] (auto line) { return line.size() > maxLibraryLineBytes; };

    if (lines.size() > maxLibraryLines || std::any_of (lines.begin(), lines.end(), isTooLong))
        return Result::NoLibrary;

    auto hasAllTables = false;

    const auto isWritten = database.transaction ([&] {
        LineReader reader { database };

        for (size_t i = 0; i < lines.size(); ++i)
        {
            // Stopping here leaves hasAllTables false, so a run that was cut short can't be
            // reported as Done.
            if (juce::Thread::currentThreadShouldExit())
                return;

            showProgress (float (i) / float (lines.size()));
            reader.read (juce::String::fromUTF8 (lines[i].data(), int (lines[i].size())));
        }

        // Else the copy that an earlier run has left would pass for the service's table
        hasAllTables = reader.filledTables.size() == std::size (syncedTables);
    });

    if (! isWritten)
        return Result::DatabaseFailed;

    return hasAllTables ? Result::Done : Result::NoLibrary;
}

std::optional<juce::StringArray> LibraryImport::getFileHashes()
{
    juce::StringArray hashes;

    const auto isRead = database.transaction ([&] {
        hashes.clear();

        // Pack positions name no files. Empty and repeated hashes stay in the list.
        for (const auto& synced : syncedTables)
            if (synced.fileColumn != nullptr)
                hashes.addArray (readTexts (database, "SELECT " + juce::String (synced.fileColumn) +
                                                          " FROM " + synced.getCopy().name));
    });

    return isRead ? std::optional (hashes) : std::nullopt;
}

bool LibraryImport::moveIntoPlace()
{
    return database.transaction ([&] {
        // The next run sends them. As the first write, this also keeps other processes out.
        database.execute (LibraryTables::queue.update ("state", flagToText (false), "TRUE"));

        const auto commands =
            LibraryCommandQueue { database }.read().value_or (std::vector<LibraryCommand>());

        for (size_t i = 0; i < commands.size(); ++i)
        {
            showProgress (float (i) / float (commands.size()));
            // A command for "presets" is applied to "presets_tmp". An update of a row that the
            // service no longer has matches nothing and changes nothing.
            commands[i].applyTo (database, SyncedTable::find (commands[i].tableName).getCopy());
        }

        for (const auto& synced : syncedTables)
        {
            // The old table has to go first, as SQLite refuses to rename a table to a name that is
            // taken.
            database.execute ("DROP TABLE " + synced.table.name);
            database.execute ("ALTER TABLE " + synced.getCopy().name + " RENAME TO " +
                              synced.table.name);
        }
    });
}
