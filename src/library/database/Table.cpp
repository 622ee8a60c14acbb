/*
 * Writes SQL from a table's description and runs a few small queries with it. Values travel beside
 * the text as parameters for its question marks, while table and column names go into the text as
 * they are, since SQL has no parameters for names.
 */
#include "library/database/Table.h"

const Table::Column* Table::findColumn (const juce::String& columnName) const
{
    for (const auto& column : columns)
        if (columnName == column.name)
            return &column;

    return nullptr;
}

Sql Table::hasKey (const juce::String& key, const juce::String& secondKey) const
{
    Sql condition (juce::String (columns[0].name) + " = ?", key);

    if (numKeys > 1)
        condition += { " AND " + juce::String (columns[1].name) + " = ?", secondKey };

    return condition;
}

Sql Table::create() const
{
    juce::StringArray declarations;

    for (const auto& column : columns)
        declarations.add (juce::String (column.name) + " " + column.type);

    // Neither keys nor default values are declared, so an insert has to bring a value for each
    // column.
    return "CREATE TABLE " + name + "(" + declarations.joinIntoString (", ") + ")";
}

Sql Table::insert (juce::StringArray values) const
{
    // Three columns give "VALUES(?,?,?)": one mark, then two more. No columns are named, so the
    // values must come in table order.
    const auto moreValues = juce::String::repeatedString (",?", int (columns.size()) - 1);
    return { "INSERT INTO " + name + " VALUES(?" + moreValues + ")", std::move (values) };
}

Sql Table::select (const Sql& condition) const
{
    return Sql ("SELECT * FROM " + name + " WHERE ") + condition;
}

Sql Table::update (const char* column, const juce::String& value, const Sql& condition) const
{
    // The new value goes first, as its question mark stands before those of the condition.
    return Sql ("UPDATE " + name + " SET " + column + " = ? WHERE ", value) + condition;
}

Sql Table::remove (const Sql& condition) const
{
    return Sql ("DELETE FROM " + name + " WHERE ") + condition;
}

std::optional<bool> Table::existsIn (Database& database) const
{
    const auto rows = database.query (
        { "SELECT name FROM sqlite_master WHERE type = 'table' AND name = ?", name });
    return rows ? std::optional (! rows->empty()) : std::nullopt;
}

std::optional<int> Table::count (Database& database, const Sql& condition) const
{
    const auto rows = database.query (Sql ("SELECT COUNT(*) FROM " + name + " WHERE ") + condition);
    // COUNT(*) gives one row even when nothing matches, so row 0 is there.
    return rows ? std::optional (rows->at (0)[0].getIntValue()) : std::nullopt;
}

juce::StringArray readTexts (Database& database, const Sql& sql)
{
    juce::StringArray texts;

    for (const auto& row : database.query (sql).value_or (Database::Rows()))
        texts.add (row[0]);

    return texts;
}
