#include "library/DatabaseInitializer.h"

#include "core/Events.h"
#include "definitions/Preferences.h"
#include "library/DatabaseRescue.h"
#include "library/DatabaseUpgrade.h"
#include "library/database/DatabaseOverwriter.h"
#include "library/database/LibraryTables.h"
#include "resources/DownloadList.h"
#include "resources/FactoryArchive.h"
#include "texts/Texts.h"

#include <future>

namespace
{
/** SQLite would play the journal of one database into the next one of that name. */
juce::File getJournal (const juce::File& databaseFile)
{
    return databaseFile.getFullPathName() + "-journal";
}

/** On several threads, as each file waits for the disk. */
bool unpackAllBut (int omitted, juce::ZipFile& archive, const juce::File& folder)
{
    constexpr int numThreads = 4;

    // Of two who make the same folder at once, one would fail
    for (int i = 0; i < archive.getNumEntries(); ++i)
        getFileInside (folder, archive.getEntry (i)->filename)
            .getParentDirectory()
            .createDirectory();

    juce::ZipFile archives[numThreads] = { openFactoryArchive(), openFactoryArchive(),
                                           openFactoryArchive(), openFactoryArchive() };
    std::vector<std::future<bool>> shares;

    for (int first = 0; first < numThreads; ++first)
        shares.push_back (std::async (std::launch::async, [&, first] {
            auto& own = archives[first];

            for (int i = first; i < own.getNumEntries(); i += numThreads)
                if (i != omitted && ! unpackEntry (own, i, folder))
                    return false;

            return true;
        }));

    return std::all_of (shares.begin(), shares.end(), [] (auto& share) { return share.get(); });
}

/** Those that no upgrade makes. To SQLite, a file of one byte is a sound database without any. */
bool lacksTables (Database& database)
{
    using Tables = LibraryTables;
    const auto names = // each start waits for it
        database.query ("SELECT name FROM sqlite_master WHERE type = 'table'");
    const auto isMissing = [&] (const Table& table) {
        return std::count (names->begin(), names->end(), juce::StringArray (table.name)) == 0;
    };

    return names && (isMissing (Tables::presets) || isMissing (Tables::packs) ||
                     isMissing (Tables::packPositions) || isMissing (Tables::queue) ||
                     (isMissing (Tables::files) && isMissing (Tables::formerFiles)));
}

bool isDamaged (const juce::File& databaseFile)
{
    auto hasDamage = false;
    Database database (databaseFile);
    database.onError = [&] (auto&, bool isDamage) { hasDamage = isDamage; };

    const auto findings = readTexts (database, "PRAGMA integrity_check(1)");
    return hasDamage || (! findings.isEmpty() && findings[0] != "ok") || lacksTables (database);
}
} // namespace

DatabaseInitializer::DatabaseInitializer (const juce::File& dataFolder, const Preferences& settings,
                                          EventFactory& eventFactory)
    : folder (dataFolder),
      preferences (settings),
      events (eventFactory)
{
    database.onError = [this] (const juce::String& message, bool isDamage) {
        if (! isDamage || ! replaceDamagedFile())
            tell ("SQL Error\n" + message);
    };

    const auto isMissing = [this] { return database.file.getSize() == 0; };

    if (isMissing())
        callAlone (folder, [&] {
            if (isMissing() && getJournal (database.file).deleteFile() &&
                unpackFactoryLibrary (folder))
                preferences.setValue (Preferences::downloadFileDialog, {});
        });

    // A project that is being opened doesn't wait: the next instance will see to it
    database.unlessBusy ([this] {
        if (lacksTables (database))
            database.reportDamage ("no such table");

        if (upgradeDatabase (database))
            database.execute ("VACUUM");
    });
}

bool DatabaseInitializer::unpackFactoryLibrary (const juce::File& databaseFolder) const
{
    auto archive = openFactoryArchive();

    // The database comes last: it says that all else is there
    const auto databaseIndex = archive.getIndexOfFileName (database.file.getFileName());

    if (! unpackAllBut (databaseIndex, archive, folder) ||
        ! unpackEntry (archive, databaseIndex, databaseFolder))
        return false;

    Database fresh (databaseFolder.getChildFile (database.file.getFileName()));
    return fresh.execute (
               LibraryTables::presets.update ("liked", flagToText (false), "hash != ''")) &&
           fresh.execute ("VACUUM");
}

bool DatabaseInitializer::replaceDamagedFile()
{
    if (hasGivenUp)
        return false;

    auto isSound = false;

    callAlone (folder, [&] {
        // Somebody else may have been first
        isSound = ! isDamaged (database.file) || rescueLibrary();
    });

    hasGivenUp = ! isSound;
    return isSound;
}

bool DatabaseInitializer::rescueLibrary()
{
    // Else what others save meanwhile would be lost
    const DatabaseOverwriter overwriter (database.file);

    if (! overwriter.isLocked())
        return false;

    // Another format of the plug-in in the same process may have been first: nothing else keeps
    // them apart
    if (! isDamaged (database.file))
        return true;

    const auto workshop = folder.getChildFile ("presets rescue");
    const auto copy = workshop.getChildFile ("damaged.db");
    const auto fresh = workshop.getChildFile (database.file.getFileName());
    const auto aside = folder.getNonexistentChildFile ("presets damaged", ".db");

    workshop.deleteRecursively(); // a host that was killed may have left it
    const auto isReplaced = workshop.createDirectory() && overwriter.copyTo (copy) &&
                            unpackFactoryLibrary (workshop) && rescueUserContent (copy, fresh) &&
                            copy.moveFileTo (aside) && overwriter.overwriteWith (fresh);
    workshop.deleteRecursively();

    if (! isReplaced)
    {
        aside.deleteFile();
        return false;
    }

    preferences.setValue (Preferences::downloadFileDialog, {});
    tell (
        Texts::getInstance().errorLibraryDamaged.format ({ { "file", aside.getFullPathName() } }));
    return true;
}

void DatabaseInitializer::tell (const juce::String& error)
{
    if (toldErrors.insert (error).second)
    {
        events.send ({ EventId::Error, error });
        ++database.numErrorsShown;
    }
}
