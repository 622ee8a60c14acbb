#include "library/database/DatabaseOverwriter.h"

#include <sqlite3.h>

static bool run (sqlite3* handle, const juce::String& sql)
{
    return sqlite3_exec (handle, sql.toRawUTF8(), nullptr, nullptr, nullptr) == SQLITE_OK;
}

DatabaseOverwriter::DatabaseOverwriter (const juce::File& databaseFile)
    : handle (connect (databaseFile))
{
    if (handle == nullptr)
        return;

    // Reads the file as an empty one, which can't be damaged
    sqlite3_db_config (handle.get(), SQLITE_DBCONFIG_RESET_DATABASE, 1, nullptr);
    sqlite3_busy_timeout (handle.get(), 1000);

    // The mode keeps the lock of the transaction. Set any earlier, it would also keep this one
    // reading while it waits, and whoever is writing could never finish.
    if (! run (handle.get(), "BEGIN IMMEDIATE; PRAGMA locking_mode = EXCLUSIVE; ROLLBACK") ||
        sqlite3_db_readonly (handle.get(), "main") != 0)
        handle.reset();
}

DatabaseOverwriter::Connection DatabaseOverwriter::connect (const juce::File& file)
{
    sqlite3* opened = nullptr;
    const auto code = sqlite3_open_v2 (file.getFullPathName().toRawUTF8(), &opened,
                                       SQLITE_OPEN_READWRITE, nullptr);
    Connection connection (opened, sqlite3_close);

    if (code != SQLITE_OK)
        connection.reset();

    return connection;
}

bool DatabaseOverwriter::copyTo (const juce::File& target) const
{
    sqlite3_file* file = nullptr;
    sqlite3_int64 size = 0;
    sqlite3_file_control (handle.get(), nullptr, SQLITE_FCNTL_FILE_POINTER, &file);

    juce::FileOutputStream copy (target);
    juce::HeapBlock<char> part (1 << 20);

    if (file->pMethods->xFileSize (file, &size) != SQLITE_OK || copy.failedToOpen())
        return false;

    for (sqlite3_int64 start = 0; start < size; start += 1 << 20)
    {
        const auto count = int (std::min (size - start, sqlite3_int64 (1 << 20)));

        if (file->pMethods->xRead (file, part, count, start) != SQLITE_OK ||
            ! copy.write (part, size_t (count)))
            return false;
    }

    copy.flush();
    return copy.getStatus().wasOk() && target.getSize() == size;
}

bool DatabaseOverwriter::overwriteWith (const juce::File& otherDatabase) const
{
    const auto source = connect (otherDatabase);
    auto* const backup = source != nullptr
                             ? sqlite3_backup_init (handle.get(), "main", source.get(), "main")
                             : nullptr;

    if (backup == nullptr)
        return false;

    const auto isWhole = sqlite3_backup_step (backup, -1) == SQLITE_DONE;

    if (sqlite3_backup_finish (backup) != SQLITE_OK || ! isWhole)
        return false;

    // Others look for the tables in their old places unless this number is new to them
    const auto version = juce::Random (juce::Time::currentTimeMillis()).nextInt (0x7fffffff);
    sqlite3_db_config (handle.get(), SQLITE_DBCONFIG_RESET_DATABASE, 0, nullptr);
    run (handle.get(), "PRAGMA schema_version = " + juce::String (version));
    return true;
}
