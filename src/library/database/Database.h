#pragma once

#include <atomic>
#include <functional>
#include <juce_core/juce_core.h>
#include <mutex>
#include <optional>
#include <vector>

struct sqlite3;

/** A statement or a piece of one. Its text is the program's own; whatever comes from elsewhere is
    a value, which stands in the text as "?" and so can't change the meaning.

    All values are texts. SQLite turns one into a number where it meets a column of numbers. */
struct Sql
{
    Sql (juce::String sqlText, juce::StringArray boundValues = {})
        : text (std::move (sqlText)),
          values (std::move (boundValues))
    {
    }
    Sql (const char* sqlText) : text (sqlText) {}

    Sql& operator+= (const Sql& more);

    juce::String text;
    juce::StringArray values;
};

inline Sql operator+ (Sql first, const Sql& second) { return std::move (first += second); }

/** SQL's LIKE: "%" and "_" are wildcards, and ASCII letters match in either case. */
bool isLike (const juce::String& text, const juce::String& pattern);

/** Ends the body of a transaction. */
struct DatabaseException : std::exception
{
    DatabaseException (int sqliteCode, juce::String text)
        : code (sqliteCode),
          message (std::move (text))
    {
    }

    int code;
    juce::String message;
};

/** A connection to an SQLite file that other instances and processes use too. Any thread may call.

    It opens at the first statement and waits some seconds while the file is busy. A failure closes
    it, until the next statement. */
struct Database
{
    using Rows = std::vector<juce::StringArray>; // NULL reads as the empty text

    /** The file is never created here. Without one the database lives in memory. */
    explicit Database (juce::File databaseFile = {}) : file (std::move (databaseFile)) {}
    ~Database();

    /** None when it fails. That also fails a transaction around it. */
    std::optional<Rows> query (const Sql&);

    /** The rows that come before a failure, of which nobody hears. Also from a file that is cut
        short, which SQLite otherwise refuses as a whole. */
    Rows salvage (const Sql&);

    /** False when it fails. In a transaction it throws DatabaseException instead. */
    bool execute (const Sql&);

    /** Keeps all changes of the body or none. The body may be run several times; other threads wait
        meanwhile. A transaction inside another one is a part of that. */
    bool transaction (const std::function<void()>& body);

    /** For those who can't wait. False, and no error, when the work met a busy database. */
    bool unlessBusy (const std::function<void()>& work);

    /** Fails as for a damaged file, when SQLite itself finds nothing wrong with it. */
    void reportDamage (const juce::String& message);

    /** Differs whenever anybody may have changed anything since it was last asked for. */
    juce::String getRevision();

    const juce::File file;

    /** Hears of every failure, on the thread that had it, with the connection closed. */
    std::function<void (const juce::String& message, bool isDamaged)> onError;

    /** Whoever is behind onError counts here what it has shown to the user. */
    std::atomic<int> numErrorsShown { 0 };

    /** Waits between two attempts. It returns false to give up: when the thread has to end. */
    std::function<bool (int milliseconds)> pause = [] (int milliseconds) {
        juce::Thread::sleep (milliseconds);
        return ! juce::Thread::currentThreadShouldExit();
    };

private:
    using Failure = std::optional<DatabaseException>;

    Failure open();
    void close();
    Failure runOnce (const Sql&, Rows&);
    Failure runWhileBusy (const Sql&, Rows&);
    Failure tryTransaction (const std::function<void()>& body);
    void rollBack();
    bool waitAfter (int attempt);
    void fail (const DatabaseException&);

    std::recursive_mutex mutex; // guards what follows
    sqlite3* handle = nullptr;
    bool inTransaction = false;
    Failure transactionFailure;
    bool isImpatient = false, wasBusy = false;
    juce::int64 ownRevision = 0;
};
