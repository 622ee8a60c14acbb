/*
 * Checks that sound lists of earlier layouts are brought to the present one. The first test
 * replaces files1 with the older table "files" and lets a normal start convert it; the second
 * calls upgradeDatabase on a database without a file. Both compare rows and downloaded marks per
 * kind, and a true result means that something was changed.
 */
#include "library/DatabaseUpgrade.h"

#include "library/TestLibrary.h"

static const char* const soundCounts =
    "SELECT kind, COUNT(*), SUM(downloaded) FROM files1 GROUP BY kind ORDER BY kind";

TEST (DatabaseUpgrade, completesTheListOfAnEarlierRelease)
{
    // The marks are i % 2, so rows 0 to 81 and rows 0 to 82 both hold 41 downloaded noises. The
    // list of 82 grows to 123, while the one of 83 keeps its length.
    for (const auto& [numNoises, expected] :
         { std::pair (82, "noise|123|41;reverb|128|2"), { 83, "noise|83|41;reverb|128|2" } })
    {
        const TestHome home;
        {
            TestLibrary earlier (home);
            auto& database = earlier.library.database;
            database.execute ("DROP TABLE files1");
            EXPECT_FALSE (upgradeDatabase (database));

            database.execute ("CREATE TABLE files(path TEXT, downloaded TEXT)");
            database.execute ("WITH n(i) AS (SELECT 0 UNION SELECT i + 1 FROM n LIMIT " +
                              juce::String (numNoises) +
                              ") INSERT INTO files SELECT i, i % 2 FROM n");

            // A start while the database is busy must pass without an error; the next one finds
            // the list converted.
            const BusyDatabase busy (home.databaseFile);
            EXPECT_EQ (TestLibrary (home).takeErrors(), "");
        }

        TestLibrary plugin (home);
        EXPECT_EQ (plugin.read (soundCounts), expected);
        EXPECT_FALSE (upgradeDatabase (plugin.library.database));
    }
}

TEST (DatabaseUpgrade, replacesOutdatedReverbsWhereverTheyStand)
{
    for (const auto* path : { "01 HALL/02 Textured/00 Thin Hall Thin-Medium_042.wav",
                              "02 EPIC/10 Modern/00 Wall Of Sound r12.wav" })
    {
        Database database;
        database.execute (LibraryTables::files.create());
        database.execute (LibraryTables::files.insert ({ "reverb", path, "1" }));
        database.execute (LibraryTables::files.insert ({ "noise", "rain.wav", "1" }));

        EXPECT_TRUE (upgradeDatabase (database));
        EXPECT_EQ (joinRows (database.query (soundCounts)), "noise|1|1;reverb|128|2");
    }
}
