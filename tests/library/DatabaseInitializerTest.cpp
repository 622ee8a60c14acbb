/*
 * Puts the preset database through first starts, damage, rescue and concurrent use, each case in a
 * TestHome of its own. Most tests take the same path: one TestLibrary fills the home and closes,
 * the bytes of the database file are altered, and a new TestLibrary on the same home has to cope.
 * Reads matter here, since damage inside a table comes to light only when a query reaches it.
 * Tests then look at the rows, at the collected errors and at "presets damaged.db", where the
 * unusable file is kept.
 */
#include "library/TestLibrary.h"

#include "definitions/FixedTexts.h"
#include "library/DatabaseUpgrade.h"
#include "resources/DownloadStore.h"

#include <thread>

/** The page must not be the first of the file, which may be open. */
static void damagePageWith (const juce::String& text, const juce::File& databaseFile)
{
    // The rounding below is right only while the database uses pages of this size, which is
    // SQLite's default.
    constexpr int pageSize = 4096;
    juce::MemoryBlock content;
    databaseFile.loadFileAsData (content);

    // Earlier ones can be left over in pages that hold something else by now
    const auto* const bytes = text.toRawUTF8();
    // Without a match std::find_end returns the end, which the assertion catches. That assertion
    // leaves only this helper, so the calling test would go on with an undamaged file.
    const auto found =
        std::find_end (content.begin(), content.end(), bytes, bytes + text.getNumBytesAsUTF8());
    ASSERT_NE (found, content.end());

    // The stream opens an existing file at its end and does not truncate it, so the position has
    // to be set before writing.
    juce::FileOutputStream file (databaseFile);
    // Integer division rounds down to the start of the page: a match at byte 9000 gives 9000 /
    // 4096 * 4096 = 8192. The page header stands there, so overwriting 100 bytes makes the whole
    // page unreadable to SQLite.
    file.setPosition ((found - content.begin()) / pageSize * pageSize);
    file.writeRepeatedByte ('x', 100);
}

// The inner scope closes the first instance before the second one starts. If the second start
// unpacked the library again, the like set in the first would be gone.
TEST (DatabaseInitializer, unpacksTheFactoryLibraryAtTheFirstStartOnly)
{
    const TestHome home;
    {
        TestLibrary first (home);
        EXPECT_EQ (first.controller.getPreset (defaultPresetHash).name, "Init");
        // Unpacking must not look like changes made by the user, so it leaves no commands in the
        // queue.
        EXPECT_EQ (first.read ("SELECT * FROM queue"), "");
        EXPECT_FALSE (upgradeDatabase (first.library.database));

        // SQLite keeps the text of each CREATE TABLE statement, so this notices when the unpacked
        // file and the definitions in the code drift apart, even by one column.
        for (const auto* table :
             { &LibraryTables::presets, &LibraryTables::packs, &LibraryTables::packPositions,
               &LibraryTables::queue, &LibraryTables::files })
            EXPECT_EQ (first.read ({ "SELECT sql FROM sqlite_master WHERE name = ?", table->name }),
                       table->create().text);

        first.library.downloads.verifyDownloadedFiles();
        EXPECT_FALSE (first.library.downloads.getNextPendingDownload());
        EXPECT_TRUE (first.library.downloads.isDownloaded ({ "reverb", standardHallFile }));

        const auto save = [&] {
            juce::MemoryBlock document;
            PluginStateTransmitter::save (first.state, document);
            return document;
        };
        const auto newDocument = save();
        // Moves the state away from the new document first. Otherwise the comparison would also
        // succeed if loading the preset did nothing.
        first.state.masterMix.setValue (0.5f);
        EXPECT_TRUE (first.presets.loadPreset (defaultPresetHash, {}));
        EXPECT_EQ (save(), newDocument);

        first.controller.setPresetLiked (defaultPresetHash, true);
        EXPECT_EQ (first.takeErrors(), "");
    }

    EXPECT_TRUE (TestLibrary (home).controller.getPreset (defaultPresetHash).liked);
}

// A directory in the place of a preset's file makes unpacking fail. No database may be left then,
// so that the next start unpacks everything again instead of opening a partial library.
TEST (DatabaseInitializer, triesAgainWhenAFileCouldNotBeWritten)
{
    const TestHome home;
    const auto obstacle = getDownloadCacheFile (home.folder, defaultPresetHash);
    obstacle.createDirectory();

    EXPECT_TRUE (TestLibrary (home).takeErrors().startsWith ("SQL Error\nCan't Open Database\n"));
    EXPECT_FALSE (home.databaseFile.exists());

    obstacle.deleteFile();
    // A file that is there but has the wrong content must be replaced too, or the preset could not
    // be loaded.
    obstacle.replaceWithText ("cut short");
    EXPECT_TRUE (TestLibrary (home).presets.loadPreset (defaultPresetHash, {}));
}

TEST (DatabaseInitializer, keepsADamagedFileAndStartsAfresh)
{
    for (const auto offset : { 0, 4096 }) // the header shows it at the start, a table only later
    {
        const TestHome home;
        // The temporary is destroyed at the end of the statement, so the database is closed before
        // its bytes are changed.
        TestLibrary { home }.add ("Mine");

        juce::MemoryBlock damaged;
        home.databaseFile.loadFileAsData (damaged);
        std::fill_n (damaged.begin() + offset, 4096, 'x');
        home.databaseFile.replaceWithData (damaged.getData(), damaged.getSize());

        TestLibrary plugin (home);
        // The result does not matter: the query makes SQLite read the table, since opening the
        // file alone need not reach the damaged second page.
        plugin.controller.getPreset (defaultPresetHash);
        EXPECT_TRUE (plugin.presets.loadPreset (defaultPresetHash, {}));

        const auto aside = home.folder.getChildFile ("presets damaged.db");
        const auto errors = plugin.takeErrors();
        EXPECT_TRUE (errors.endsWith (aside.getFullPathName()) && ! errors.contains ("|"))
            << errors;

        // The file put aside must be the damaged one byte for byte, with nothing repaired or
        // written in it.
        juce::MemoryBlock kept;
        aside.loadFileAsData (kept);
        EXPECT_EQ (kept, damaged);

        // An instance that still had the damaged file open leaves the new one alone
        const auto hash = plugin.add ("New");
        // Reports the damage by hand, as no statement fails here. A second replacement of the file
        // would lose the preset just added.
        plugin.library.database.onError ("malformed", true);
        EXPECT_EQ (TestLibrary (home).controller.getPreset (hash).name, "New");
    }
}

TEST (DatabaseInitializer, takesAFileWithoutItsTablesForDamaged)
{
    for (const juce::String lostTable : { "packs", "files1", "" })
    {
        const TestHome home;

        if (lostTable.isNotEmpty())
        {
            TestLibrary before (home);
            before.library.database.execute ("DROP TABLE " + lostTable);
            // The view takes the name of the dropped table, so a check that only looks for the
            // name would still find it.
            before.library.database.execute ("CREATE VIEW " + lostTable + " AS SELECT ''");
        }
        else
            home.databaseFile.replaceWithText ("S");

        TestLibrary plugin (home);
        EXPECT_TRUE (plugin.presets.loadPreset (defaultPresetHash, {}));
        EXPECT_FALSE (plugin.controller.getPackNames().isEmpty());

        const auto errors = plugin.takeErrors();
        EXPECT_TRUE (errors.endsWith ("presets damaged.db") && ! errors.contains ("|")) << errors;
    }
}

// Takes the last page off the file. Presets added through the controller also leave a trace in the
// queue, from which they can be restored; those inserted straight into the table have no second
// copy.
TEST (DatabaseInitializer, rescuesWhatIsLeftOfAFileThatIsCutShort)
{
    constexpr int numPresets = 200, pageSize = 4096;

    for (const auto hasQueue : { true, false })
    {
        const TestHome home;
        {
            TestLibrary before (home);
            auto& database = before.library.database;

            database.transaction ([&] {
                // Hash and name are both the number padded to 32 characters, which gives every row
                // a known minimum size for the estimate at the end.
                for (int i = 0; i < numPresets; ++i)
                    if (const auto name = juce::String (i).paddedLeft ('0', 32); hasQueue)
                        before.controller.addPreset ({ name, name, {}, false, 75, {} });
                    else
                        database.execute (
                            LibraryTables::presets.insert ({ name, name, "", "0", "75", "" }));
            });
        }

        juce::MemoryBlock whole;
        home.databaseFile.loadFileAsData (whole);
        home.databaseFile.replaceWithData (whole.getData(), whole.getSize() - pageSize);

        // Without the queue, those on the last page stand nowhere else
        const auto numRescued =
            TestLibrary (home).read ("SELECT COUNT(*) FROM presets WHERE author = ''");
        // A row holds at least 64 bytes of text, so a page of 4096 has room for at most 64 rows.
        // Without the queue 200 - 64 = 136 presets must survive, with it all 200.
        EXPECT_GE (numRescued.getIntValue(), numPresets - (hasQueue ? 0 : pageSize / 64));
        EXPECT_TRUE (home.folder.getChildFile ("presets damaged.db").exists());
    }
}

TEST (DatabaseInitializer, rescuesWhatStandsBeforeAndBehindADamagedPage)
{
    constexpr int numPresets = 300, pageSize = 4096;
    const TestHome home;
    const auto toName = [] (int i) { return juce::String (i).paddedLeft ('0', 32); };

    // Stays open during the damage and the rescue, because the end of the test needs a connection
    // from before.
    TestLibrary other (home);
    other.library.database.transaction ([&] {
        for (int i = 0; i < numPresets; ++i)
            other.library.database.execute (
                LibraryTables::presets.insert ({ toName (i), toName (i), "", "0", "75", "" }));
    });
    // The name from the middle of the sorted range puts the damage between readable pages, so a
    // rescue that stops at the first error would lose the second half.
    damagePageWith (toName (numPresets / 2), home.databaseFile);

    TestLibrary plugin (home);
    // Reads the whole table so that the damaged page is met and the rescue done before the rows
    // are counted.
    plugin.read ("SELECT * FROM presets");
    EXPECT_GE (plugin.read ("SELECT COUNT(*) FROM presets WHERE author = ''").getIntValue(),
               numPresets - pageSize / 64);
    // One entry for each of the five library tables. Anything the rescue left behind would raise
    // the count.
    EXPECT_EQ (plugin.read ("SELECT COUNT(*) FROM sqlite_master"), "5");

    // Whoever had the damaged file open goes on in the new content
    EXPECT_EQ (plugin.controller.getPreset (other.add ("New")).name, "New");
    EXPECT_EQ (other.takeErrors(), "");
}

TEST (DatabaseInitializer, rescuesAlsoWhatAnotherInstanceIsSaving)
{
    const TestHome home;
    TestLibrary { home };
    damagePageWith (defaultPresetHash, home.databaseFile);

    Database other (home.databaseFile);
    other.onError = [] (auto& message, bool) { ADD_FAILURE() << message; };
    // Takes the write lock at once, so the row below is written but not yet committed when the
    // plugin meets the damage.
    other.execute ("BEGIN IMMEDIATE");
    other.execute (LibraryTables::presets.insert ({ "hash", "Mine", "", "0", "75", "" }));
    std::thread saving ([&] {
        // Gives the main thread time to run into the open transaction. The rescue has to wait for
        // the commit, or it would miss the row.
        juce::Thread::sleep (200);
        EXPECT_TRUE (other.execute ("COMMIT"));
    });

    TestLibrary plugin (home);
    plugin.read ("SELECT * FROM presets");
    saving.join();
    EXPECT_EQ (plugin.controller.getPreset ("hash").name, "Mine");
}

// A rescue can fail because another connection holds the write lock or because a factory file
// cannot be written. In both cases the damaged file must stay as it is, so that a later start can
// still rescue it.
TEST (DatabaseInitializer, changesNothingWhenARescueFails)
{
    for (const auto isInUse : { true, false })
    {
        const TestHome home;
        const auto hash = TestLibrary { home }.add ("Mine");
        damagePageWith (defaultPresetHash, home.databaseFile);

        juce::MemoryBlock damaged, after;
        home.databaseFile.loadFileAsData (damaged);
        const auto obstacle = getDownloadCacheFile (home.folder, defaultPresetHash);
        // Optional, so that the lock can be released in the middle of the test: closing the
        // connection ends its transaction.
        std::optional<Database> other;

        if (isInUse)
            other.emplace (home.databaseFile).execute ("BEGIN IMMEDIATE");
        else
            EXPECT_TRUE (obstacle.deleteFile() && obstacle.createDirectory());

        // Counts only the entries directly in the home folder, which shows whether a failed rescue
        // leaves a temporary or renamed file there.
        const auto listFiles = [&] {
            return home.folder.findChildFiles (juce::File::findFilesAndDirectories, false).size();
        };
        const auto numFiles = listFiles();
        {
            TestLibrary plugin (home);
            EXPECT_EQ (plugin.read ("SELECT name FROM presets"), "failed");
            EXPECT_TRUE (plugin.takeErrors().startsWith ("SQL Error\n"));

            // Both obstacles are removed before the second read. It still has to fail, which shows
            // that the same instance does not try again.
            other.reset();

            if (obstacle.isDirectory())
                obstacle.deleteFile();

            // It would take seconds at each of the user's actions
            EXPECT_EQ (plugin.read ("SELECT name FROM presets"), "failed");
            EXPECT_EQ (listFiles(), numFiles);
        }

        home.databaseFile.loadFileAsData (after);
        EXPECT_EQ (after, damaged);

        TestLibrary next (home);
        next.read ("SELECT name FROM presets");
        EXPECT_EQ (next.controller.getPreset (hash).name, "Mine");
        EXPECT_TRUE (next.takeErrors().endsWith ("presets damaged.db"));
    }
}

// The user's presets stand in the table and, as commands, in the queue. Whichever of the two is
// destroyed, the other must give back the final name and the like, and must not revive the deleted
// preset.
TEST (DatabaseInitializer, rescuesTheUsersPresetsFromWhicheverTableIsWhole)
{
    for (const juce::String lostTable : { "presets", "queue" })
    {
        const TestHome home;
        juce::String hash;
        int offset = 0;
        {
            TestLibrary before (home);
            hash = before.add ("First name");
            before.controller.renamePreset (hash, awkwardText);
            before.controller.setPresetLiked (hash, true);
            before.controller.deletePreset (before.add ("Deleted"));
            // SQLite counts pages from 1, so a table with root page 3 starts at (3 - 1) * 4096 =
            // 8192.
            offset = before
                         .read ({ "SELECT (rootpage - 1) * page_size "
                                  "FROM sqlite_master, pragma_page_size WHERE name = ?",
                                  lostTable })
                         .getIntValue();
        }

        juce::MemoryBlock damaged;
        home.databaseFile.loadFileAsData (damaged);
        std::fill_n (damaged.begin() + offset, 100, 'x');
        home.databaseFile.replaceWithData (damaged.getData(), damaged.getSize());

        TestLibrary plugin (home);
        // This read meets the damage and fails, and the rescue follows from it. The next query
        // already works on the new file.
        EXPECT_EQ (plugin.read ("SELECT * FROM " + lostTable), "failed");
        EXPECT_EQ (plugin.read ("SELECT hash, name, liked FROM presets WHERE author = ''"),
                   hash + "|" + awkwardText + "|1")
            << lostTable;

        // Else the next sync would drop it
        EXPECT_EQ (plugin.read ("SELECT row_key FROM queue WHERE command = 'new__end'"), hash);
    }
}

TEST (DatabaseInitializer, letsProjectsWorkWithoutADataFolder)
{
    const TestHome home;
    home.putAside (home.folder);
    // Creates an empty file where the folder should be, so that no folder or database can be made
    // there.
    home.folder.create();

    TestLibrary plugin (home);
    plugin.state.masterMix.setValue (0.25f);
    juce::MemoryBlock project;
    plugin.processor->getStateInformation (project);
    // Sets another value in between, so that 0.25 can only come from the project.
    plugin.state.masterMix.setValue (1);
    plugin.processor->setStateInformation (project.getData(), int (project.getSize()));

    EXPECT_EQ (plugin.state.masterMix.value, 0.25f);
    EXPECT_EQ (plugin.presets.list.count(), 0);

    const auto errors = plugin.takeErrors();
    EXPECT_TRUE (errors.startsWith ("SQL Error\n") && ! errors.contains ("|")) << errors;

    EXPECT_EQ (plugin.presets.savePreset ("Lost"), SaveResult::WriteFailed);
    EXPECT_TRUE (plugin.takeErrors().startsWith ("File Cannot Be Written\n"));
}

// Four threads find no database at the same moment. If one of them replaced the library another
// had just made, the pack added to it would be missing from the count.
TEST (DatabaseInitializerThreads, firstStartsAtOnceMakeOneLibrary)
{
    const TestHome home;
    EventFactory events;
    std::vector<std::thread> threads;
    // Set beforehand so that its removal can be seen at the end.
    home.preferences.setValue (Preferences::downloadFileDialog, "1");

    for (int i = 0; i < 4; ++i)
        threads.emplace_back ([&, i] {
            DatabaseInitializer initializer (home.folder, home.preferences, events);
            DatabaseController (initializer.database).addPack ("Mine " + juce::String (i));
        });

    for (auto& thread : threads)
        thread.join();

    EXPECT_EQ (TestLibrary (home).read ("SELECT COUNT(*) FROM packs WHERE name LIKE 'Mine %'"),
               "4");
    EXPECT_EQ (home.preferences.getValue (Preferences::downloadFileDialog), "");
}
