/*
 * Runs SQL on one SQLite connection under a recursive mutex and decides what a failure means. Each
 * statement ends up in runOnce, which opens the file if necessary. A single statement is repeated
 * while the file is busy, whereas a transaction is repeated as a whole. What still fails goes to
 * fail, which closes the connection and calls onError, or only sets wasBusy when unlessBusy met a
 * busy file.
 */
#include "library/database/Database.h"

#include <sqlite3.h>

namespace
{
// Eleven attempts have ten waits of 100 to 349 ms between them, so 1 to 3.5 seconds in all.
constexpr int maxAttempts = 11;
constexpr int maxSteps = 10000000;  // of a statement: with 200,000 presets some take 5 million
constexpr int maxBytes = 200000000; // in the rows of a query: 200,000 presets have 15 million

bool isBusy (int code) { return code == SQLITE_BUSY || code == SQLITE_LOCKED; }

/** Where the pages of a table repeat, a statement would never end and is interrupted. */
bool isDamage (int code)
{
    return code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_INTERRUPT;
}

// A transaction is repeated after any of these, a single statement only while the file is busy.
bool mayPass (int code)
{
    return isBusy (code) || code == SQLITE_NOMEM || code == SQLITE_IOERR || code == SQLITE_FULL;
}

/** Whether somebody has put another file in its place. */
bool isReplaced (sqlite3* handle, const juce::File& file)
{
    // Stays 0 if the call fails, and the file then counts as the same.
    int hasMoved = 0;
    sqlite3_file_control (handle, nullptr, SQLITE_FCNTL_HAS_MOVED, &hasMoved);
    return hasMoved && file.exists();
}

juce::String readText (sqlite3_stmt* statement, int column)
{
    // Has to come before sqlite3_column_bytes, as it may convert the value and so change its size.
    const auto* text = reinterpret_cast<const char*> (sqlite3_column_text (statement, column));
    const auto size = sqlite3_column_bytes (statement, column);

    if (text == nullptr)
        return {};

    // JUCE would read past the end of broken UTF-8
    return juce::CharPointer_UTF8::isValidString (text, size)
               ? juce::String (juce::CharPointer_UTF8 (text))
               : juce::String::createStringFromData (text, size);
}
} // namespace

Sql& Sql::operator+= (const Sql& more)
{
    text += more.text;
    values.addArray (more.values);
    return *this;
}

bool isLike (const juce::String& text, const juce::String& pattern)
{
    return sqlite3_strlike (pattern.toRawUTF8(), text.toRawUTF8(), 0) == 0;
}

Database::~Database() { close(); }

Database::Failure Database::open()
{
    // Within a transaction, the first write finds out
    if (handle != nullptr && (! sqlite3_get_autocommit (handle) || ! isReplaced (handle, file)))
        return {};

    close();

    const auto name = file == juce::File() ? juce::String (":memory:") : file.getFullPathName();
    const auto code = sqlite3_open_v2 (name.toRawUTF8(), &handle, SQLITE_OPEN_READWRITE, nullptr);

    if (code == SQLITE_OK)
    {
        // The program has no views or triggers. A stranger's file may have endless ones.
        sqlite3_db_config (handle, SQLITE_DBCONFIG_ENABLE_VIEW, 0, nullptr);
        sqlite3_db_config (handle, SQLITE_DBCONFIG_ENABLE_TRIGGER, 0, nullptr);
        // SQLite calls this after about maxSteps steps. The 1 stops the statement with
        // SQLITE_INTERRUPT, which isDamage counts as damage.
        sqlite3_progress_handler (
            handle, maxSteps, [] (void*) { return 1; }, nullptr);
        return {};
    }

    // Read before the handle is closed, as the message belongs to it. A failed opening usually
    // leaves a handle too.
    const auto reason = juce::String::fromUTF8 (sqlite3_errmsg (handle));
    close();
    return DatabaseException (code, "Can't Open Database\n" + reason + "\n");
}

void Database::close()
{
    sqlite3_close (std::exchange (handle, nullptr));
    // data_version can't be compared between connections, so a new connection has to give another
    // revision.
    ++ownRevision;
}

Database::Failure Database::runOnce (const Sql& sql, Rows& rows)
{
    const std::lock_guard lock (mutex);
    rows.clear();

    if (auto failure = open())
        return failure;

    sqlite3_stmt* statement = nullptr;
    auto code = sqlite3_prepare_v2 (handle, sql.text.toRawUTF8(), -1, &statement, nullptr);
    // Finalises the statement on every return, before a caller closes the connection:
    // sqlite3_close refuses while a statement is left.
    const std::unique_ptr<sqlite3_stmt, int (*) (sqlite3_stmt*)> owner (statement,
                                                                        sqlite3_finalize);

    // Parameters count from 1. With nullptr SQLite makes no copy of the text, so sql has to
    // outlive the statement.
    for (int i = 0; i < sql.values.size() && code == SQLITE_OK; ++i)
        code = sqlite3_bind_text (statement, i + 1, sql.values[i].toRawUTF8(), -1, nullptr);

    juce::int64 numBytes = 0;

    if (code == SQLITE_OK)
        while ((code = sqlite3_step (statement)) == SQLITE_ROW)
        {
            auto& row = rows.emplace_back();

            for (int column = 0; column < sqlite3_column_count (statement); ++column)
            {
                row.add (readText (statement, column));
                numBytes += sqlite3_column_bytes (statement, column);
            }

            // The next step then returns SQLITE_INTERRUPT, so too large a result counts as damage
            // too.
            if (numBytes > maxBytes)
                sqlite3_interrupt (handle);
        }

    if (code != SQLITE_DONE)
    {
        // Somebody has just put another file there: the next attempt will find it
        const auto hasMoved =
            sqlite3_extended_errcode (handle) == SQLITE_READONLY_DBMOVED && file.exists();
        return DatabaseException (hasMoved ? SQLITE_BUSY : code,
                                  juce::String::fromUTF8 (sqlite3_errmsg (handle)));
    }

    ownRevision += sqlite3_stmt_readonly (statement) ? 0 : 1;
    return {};
}

/** The waits are of random length, so that two who block each other get out of step. */
bool Database::waitAfter (int attempt)
{
    // This lock ends before the pause, but execute and transaction hold the mutex throughout.
    if (const std::lock_guard lock (mutex); isImpatient || attempt == maxAttempts)
        return false;

    return pause (100 + juce::Random (juce::Time::getHighResolutionTicks()).nextInt (250));
}

Database::Failure Database::runWhileBusy (const Sql& sql, Rows& rows)
{
    for (int attempt = 1;; ++attempt)
        if (auto failure = runOnce (sql, rows);
            ! failure || ! isBusy (failure->code) || ! waitAfter (attempt))
            return failure;
}

void Database::fail (const DatabaseException& failure)
{
    // Still held during onError, which may use the database on this thread but must not wait for
    // another thread that does.
    const std::lock_guard lock (mutex);

    if (isImpatient && isBusy (failure.code))
    {
        wasBusy = true;
        return;
    }

    close();

    if (onError != nullptr)
        onError (failure.message, isDamage (failure.code));
}

std::optional<Database::Rows> Database::query (const Sql& sql)
{
    Rows rows;

    // A transaction holds the mutex to its end, so true means that it is this thread's own. A busy
    // file isn't waited for here, as transaction repeats the whole body.
    if (const std::lock_guard lock (mutex); inTransaction)
    {
        // SQLite may have rolled back by itself: a further statement would then stay on its own
        if (! transactionFailure)
            transactionFailure = runOnce (sql, rows);

        return transactionFailure ? std::nullopt : std::optional (std::move (rows));
    }

    if (const auto failure = runWhileBusy (sql, rows))
    {
        fail (*failure);
        return {};
    }

    return rows;
}

Database::Rows Database::salvage (const Sql& sql)
{
    const std::lock_guard lock (mutex);
    Rows rows;
    runOnce ("PRAGMA writable_schema = ON", rows);
    runOnce (sql, rows);
    return rows;
}

void Database::reportDamage (const juce::String& message) { fail ({ SQLITE_CORRUPT, message }); }

bool Database::execute (const Sql& sql)
{
    const std::lock_guard lock (mutex);

    if (query (sql))
        return true;
    if (inTransaction)
        throw *transactionFailure;

    return false;
}

void Database::rollBack()
{
    Rows none;

    // SQLite may have rolled back by itself, and ROLLBACK would then fail.
    if (handle != nullptr && ! sqlite3_get_autocommit (handle) && runOnce ("ROLLBACK", none))
        close(); // does the same
}

Database::Failure Database::tryTransaction (const std::function<void()>& body)
{
    const juce::ScopedValueSetter<bool> meanwhile (inTransaction, true);
    transactionFailure.reset();

    try
    {
        execute ("BEGIN TRANSACTION");
        body();

        // A failed query doesn't throw, so the body can end normally and still must not be
        // committed. A busy COMMIT leaves the transaction open and can be repeated alone.
        if (Rows none; ! transactionFailure)
            transactionFailure = runWhileBusy ("COMMIT", none);
    }
    catch (const DatabaseException& failure)
    {
        transactionFailure = failure;
    }
    catch (...)
    {
        rollBack();
        throw;
    }

    if (transactionFailure)
        rollBack();

    return transactionFailure;
}

bool Database::transaction (const std::function<void()>& body)
{
    const std::lock_guard lock (mutex);

    if (inTransaction)
    {
        // A failure reaches the outer transaction by exception or through transactionFailure. True
        // doesn't mean that anything is committed yet.
        body();
        return true;
    }

    for (int attempt = 1;; ++attempt)
    {
        const auto failure = tryTransaction (body);

        if (! failure)
            return true;

        if (! mayPass (failure->code) || ! waitAfter (attempt))
        {
            fail (*failure);
            return false;
        }
    }
}

bool Database::unlessBusy (const std::function<void()>& work)
{
    const std::unique_lock lock (mutex, std::try_to_lock);

    if (! lock)
        return false;

    // Makes waitAfter give up at once and fail only note a busy file. Other failures are reported
    // as usual, and the result is still true.
    const juce::ScopedValueSetter<bool> meanwhile (isImpatient, true);
    wasBusy = false;
    work();
    return ! wasBusy;
}

juce::String Database::getRevision()
{
    // Comes first, as opening the file raises ownRevision. data_version changes with the commits
    // of other connections, ownRevision with this one's writes: "3 17" becomes "4 17" after one of
    // them.
    const auto others = query ("PRAGMA data_version");
    const std::lock_guard lock (mutex);
    return juce::String (ownRevision) + " " + (others ? others->at (0)[0] : juce::String());
}
