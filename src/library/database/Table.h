#pragma once

#include "library/database/Database.h"

/** Describes a table and writes its statements. Rows are read by position, so the order of the
    columns is part of the file format. SQLite itself knows no keys and no indices. */
struct Table
{
    struct Column
    {
        const char* name;
        const char* type = "TEXT";
        const char* defaultValue = "";
    };

    /** The same table under another name. */
    Table renamed (const juce::String& newName) const { return { newName, columns, numKeys }; }

    /** Null when there is none of that name. */
    const Column* findColumn (const juce::String& columnName) const;

    /** The condition that finds a row. A table with one key column ignores the second key. */
    Sql hasKey (const juce::String& key, const juce::String& secondKey = {}) const;

    Sql create() const;
    Sql insert (juce::StringArray values) const;
    Sql select (const Sql& condition = "TRUE") const;
    Sql update (const char* column, const juce::String& value, const Sql& condition) const;
    Sql remove (const Sql& condition) const;

    // None when the database fails
    std::optional<bool> existsIn (Database&) const;
    std::optional<int> count (Database&, const Sql& condition) const;

    juce::String name;
    std::vector<Column> columns;
    int numKeys = 1; // the first columns
};

/** Flags are stored as "1" and "0"; every text but "0" counts as set. */
inline juce::String flagToText (bool flag) { return flag ? "1" : "0"; }
inline bool flagFromText (const juce::String& text) { return text != "0"; }

/** The result of a query as records; a failed query has no rows. */
template <typename Row>
std::vector<Row> readRows (Database& database, const Sql& sql,
                           Row (*fromTexts) (const juce::StringArray&))
{
    std::vector<Row> rows;

    for (const auto& texts : database.query (sql).value_or (Database::Rows()))
        rows.push_back (fromTexts (texts));

    return rows;
}

/** The first column of a query's result; a failed query has no rows. */
juce::StringArray readTexts (Database&, const Sql&);
