/*
 * Takes a database file through locks, failed transactions, a full disk, endless queries and
 * replacement by another file. The fixture's pause function doesn't sleep: it counts, and can
 * release the lock at a chosen pause. A second connection reads what has really been stored. The
 * last test uses two plug-in instances and three threads on one home instead.
 */
#include "library/TestLibrary.h"

#include <thread>

namespace
{
struct Databases : testing::Test
{
    Databases()
    {
        // The file has to exist first: an insert into a missing one fails, as a test below shows.
        database.file.create();
        database.onError = [this] (auto& message, bool) { errors.add (message); };
        database.pause = [this] (int milliseconds) {
            // Ten such pauses would come to between 1 and 3.5 seconds.
            EXPECT_TRUE (milliseconds >= 100 && milliseconds < 350);
            // With pausesUntilFree at 0 the lock stays, since the first pause already counts as 1.
            if (++numPauses == pausesUntilFree)
                busy.reset();
            return true;
        };
        database.execute ("CREATE TABLE t(x TEXT UNIQUE)");
    }

    bool insert (const juce::String& x)
    {
        return database.execute ({ "INSERT INTO t VALUES(?)", x });
    }

    /** What others see, and so what a crash would leave. */
    juce::String readStored()
    {
        return joinRows (Database (database.file).query ("SELECT x FROM t"));
    }

    const TestFolder folder;
    Database database { folder / "\xc3\xa4.db" };
    std::optional<BusyDatabase> busy;
    juce::StringArray errors;
    int numPauses = 0, pausesUntilFree = 0;
};
} // namespace

TEST_F (Databases, keepValuesAsTheyAre)
{
    const auto text = awkwardText + "\r\n'";
    EXPECT_TRUE (insert (text));
    EXPECT_EQ (readStored(), text);
    // NULL is read as an empty string. The byte e4 alone isn't valid UTF-8 and is read as the
    // character U+00E4.
    EXPECT_EQ (joinRows (Database().query ("SELECT NULL, 7, CAST(x'41e4' AS TEXT)")),
               juce::String::fromUTF8 ("|7|A\xc3\xa4"));
}

TEST_F (Databases, waitForABusyFileButNotForEver)
{
    busy.emplace (database.file);
    EXPECT_FALSE (insert ("lost"));
    // The statement is given up after ten pauses, and reported once.
    EXPECT_EQ (numPauses, 10);
    EXPECT_EQ (errors, juce::StringArray ("database is locked"));

    // Within unlessBusy() a lock ends the work at once, without a pause or an error.
    EXPECT_FALSE (database.unlessBusy ([&] { database.transaction ([&] { insert ("lost"); }); }));
    EXPECT_EQ (numPauses, 10);

    // Ten pauses are counted already, so the lock goes at the third pause of this transaction.
    pausesUntilFree = 13;
    EXPECT_TRUE (database.transaction ([&] { insert ("kept"); }));
    EXPECT_EQ (readStored(), "kept");
    EXPECT_EQ (errors.size(), 1);

    EXPECT_FALSE (database.query ("nonsense"));
    // Wrong SQL isn't tried again, as waiting wouldn't mend it.
    EXPECT_EQ (numPauses, 13);
    EXPECT_EQ (errors.size(), 2);
}

TEST_F (Databases, keepNothingOfATransactionThatFails)
{
    // Each one runs after "a" has been inserted. The first two break the UNIQUE rule and leave the
    // body there; after the failed query the body goes on as far as insert ("b"), which must leave
    // it.
    const std::function<void()> failures[] = {
        [&] { insert ("a"); },                                     // not unique
        [&] { database.transaction ([&] { insert ("a"); }); },     // in an inner one
        [&] { EXPECT_FALSE (database.query ("SELECT y FROM t")); } // doesn't throw
    };

    for (const auto& fail : failures)
    {
        EXPECT_FALSE (database.transaction ([&] {
            insert ("a");
            fail();
            insert ("b");
            ADD_FAILURE() << "The body went on";
        }));
        EXPECT_EQ (readStored(), "");
    }

    // One error per body: neither the inner transaction nor the insert after the failed query adds
    // another.
    EXPECT_EQ (errors.size(), 3);
    EXPECT_EQ (numPauses, 0);

    // An exception that isn't the database's own passes through to the caller, but "a" is still
    // rolled back, and the next insert works as usual.
    EXPECT_THROW (database.transaction ([&] {
        insert ("a");
        throw std::runtime_error ("foreign");
    }),
                  std::runtime_error);

    insert ("c");
    EXPECT_EQ (readStored(), "c");
}

TEST_F (Databases, stayWholeOnAFullDisk)
{
    database.query ("PRAGMA max_page_count = 4");

    EXPECT_FALSE (database.transaction ([&] {
        insert ("small");
        // These 50,000 characters don't fit into four pages, and the small row before them must go
        // too.
        insert (juce::String::repeatedString ("large", 10000));
    }));

    // A full disk is waited for like a lock, with ten pauses and then a single error.
    EXPECT_EQ (numPauses, 10);
    EXPECT_EQ (errors, juce::StringArray ("database or disk is full"));
    EXPECT_EQ (readStored(), "");
}

TEST_F (Databases, runNothingEndlessThatAFileBringsAlong)
{
    // The recursion yields 1 for ever and the filter wants 2, so no row comes and the query never
    // ends by itself.
    const juce::String endless =
        "WITH RECURSIVE c(x) AS (SELECT 1 UNION ALL SELECT x FROM c) SELECT x FROM c WHERE x = 2";
    database.execute ("CREATE VIEW v AS SELECT 1");
    database.execute ("CREATE TRIGGER r BEFORE INSERT ON t BEGIN INSERT INTO t " + endless +
                      "; END");

    // Succeeds just because the trigger doesn't run; its SELECT would not end.
    EXPECT_TRUE (insert ("kept"));
    EXPECT_FALSE (database.query ("SELECT * FROM v"));
    EXPECT_FALSE (database.query (endless));
    // The LIMIT stops this one at 15 rows, but each has 20,000,000 characters, 300 million in all.
    // It must be interrupted as well.
    EXPECT_FALSE (database.query ("WITH RECURSIVE c(x) AS (SELECT 1 UNION ALL SELECT x + 1 FROM c) "
                                  "SELECT hex(zeroblob(10000000)) FROM c LIMIT 15"));
    EXPECT_EQ (errors.joinIntoString (";"),
               "access to view \"v\" prohibited;interrupted;interrupted");
}

#if ! JUCE_WINDOWS // it lets nobody move an open file
TEST_F (Databases, goOnInTheFileThatReplacesTheirs)
{
    const auto fresh = folder / "fresh.db";
    // The copy is taken before "old" goes in, so moving it over the file takes "old" away. The
    // open database must notice this at its next statement, here a write and further down a read.
    database.file.copyFileTo (fresh);
    insert ("old");
    fresh.moveFileTo (database.file);
    EXPECT_TRUE (insert ("new"));
    EXPECT_EQ (readStored(), "new");

    database.file.copyFileTo (fresh);
    insert ("newer");
    fresh.moveFileTo (database.file);
    EXPECT_EQ (joinRows (database.query ("SELECT x FROM t")), "new");
    EXPECT_EQ (errors.size(), 0);

    // Nobody waits for one where there is none
    database.file.deleteFile();
    // Reading still works through the open file, while a write fails at once.
    EXPECT_EQ (joinRows (database.query ("SELECT x FROM t")), "new");
    EXPECT_FALSE (insert ("lost"));
    EXPECT_EQ (errors.size(), 1);
    EXPECT_EQ (numPauses, 0);
}
#endif

TEST (DatabaseThreads, instancesLoseNoneOfEachOthersPresets)
{
    const TestHome home;
    TestLibrary first (home), second (home);
    first.clear();

    std::vector<std::thread> threads;

    // These threads really compete for the file. Without a true sleep the ten tries could be over
    // before another thread has finished.
    for (auto* plugin : { &first, &second })
        plugin->library.database.pause = [] (int) { return juce::Thread::sleep (100), true; };

    // Two threads share an instance and the third has the other one. The names run from "0 0" to
    // "2 7", so 3 * 8 = 24 different presets must arrive.
    for (auto* plugin : { &first, &first, &second })
        threads.emplace_back ([plugin, name = juce::String (threads.size())] {
            for (int i = 0; i < 8; ++i)
                plugin->controller.getPreset (plugin->add (name + " " + juce::String (i)));
        });

    for (auto& thread : threads)
        thread.join();

    EXPECT_EQ (first.takeErrors() + second.takeErrors(), "");
    EXPECT_EQ (second.read ("SELECT COUNT(*) FROM presets"), "24");
    EXPECT_EQ (second.read ("SELECT COUNT(*) FROM queue WHERE command = 'new__end'"), "24");
}
