#include "library/TestLibrary.h"
#include "library/sync/StandInService.h"
#include "resources/DownloadStore.h"
#include "texts/Texts.h"

namespace
{
using Answer = std::optional<StandInService::Reply>;

// The service is declared first: it is reachable before the plug-in starts, and is still there
// when the plug-in ends.
struct SyncThreads : testing::Test
{
    SyncThreads() { plugin.clear(); }

    static juce::String readTables (TestLibrary& shown)
    {
        // Sorted, so that two libraries compare equal whatever order their rows were written in.
        return shown.read ("SELECT * FROM presets ORDER BY hash") + "\n" +
               shown.read ("SELECT * FROM packs ORDER BY name") + "\n" +
               shown.read ("SELECT * FROM pack_positions ORDER BY preset, pack");
    }

    juce::String readQueue() { return plugin.read ("SELECT command, value, state FROM queue"); }

    juce::String addToService (const juce::String& name)
    {
        const auto hash = service.store (name);
        // The service's thread may be reading the tables. Interceptors can call this too, as they
        // hold the same recursive mutex on their own thread.
        const std::lock_guard lock (service.mutex);
        service.tables["presets"].push_back (
            { { "hash", hash }, { "name", name }, { "liked", "0" }, { "version", "75" } });
        return hash;
    }

    void needSound (const juce::String& path)
    {
        // Gives the next run a sound to download.
        plugin.library.database.execute (LibraryTables::files.insert ({ "noise", path, "0" }));
    }

    StandInService service;
    const TestHome home;
    TestLibrary plugin { home };
    DatabaseController& controller = plugin.controller;
    const Texts& texts = Texts::getInstance();
};

using SyncFailureThreads = SyncThreads;
} // namespace

TEST_F (SyncThreads, twoHomesEndWithTheSameLibrary)
{
    // Goes into the saved document, so the other home can prove below that it loaded the real file
    // and not just the row.
    plugin.state.masterMix.setValue (0.25f);
    plugin.presets.savePreset (awkwardText);
    const auto hash = plugin.presets.selectedHash.get();
    const auto picture = storeInDownloadCache ({ "picture", 7 }, home.folder);
    controller.addPack (awkwardText);
    controller.updatePack ({ awkwardText, "", picture });
    controller.setPresetPackPosition (hash, awkwardText, 2);

    const auto before = readTables (plugin);
    EXPECT_EQ (plugin.sync(), "");
    // A run brings the library back from the service, so equal tables show that every value
    // survived the way there and back.
    EXPECT_EQ (readTables (plugin), before);
    EXPECT_EQ (readQueue(), "");

    const TestHome otherHome;
    // This home isn't cleared: its factory content has to give way to the service's library.
    TestLibrary other (otherHome);
    EXPECT_EQ (other.sync(), "");
    EXPECT_EQ (readTables (other), before);
    EXPECT_EQ (getDownloadCacheFile (otherHome.folder, picture).loadFileAsString(), "picture");
    EXPECT_TRUE (other.presets.loadPreset (hash, {}));
    EXPECT_EQ (other.state.masterMix.value, 0.25f);

    other.controller.setPresetLiked (hash, true);
    other.controller.removePresetFromPack (hash, awkwardText);
    // The order matters: the changes must be uploaded from here before the first home can fetch
    // them.
    EXPECT_EQ (other.sync(), "");
    EXPECT_EQ (plugin.sync(), "");
    EXPECT_EQ (readTables (plugin), readTables (other));
    EXPECT_TRUE (controller.getPreset (hash).liked);
    // A position of -1 means that the preset isn't in the pack.
    EXPECT_EQ (controller.getPresetPosition (hash, awkwardText), -1);
}

TEST_F (SyncThreads, aRunGoesThroughItsStepsAndTellsOfThem)
{
    needSound ("2 NATURE/12 Rain Drops v2.wav");
    service.userName = "Me";
    service.tables["adverts"] = { { { "text", "Not for this release" } } };
    // This image hash is no hash but a path, and must not be asked for; the requests are checked
    // for that below.
    service.tables["packs"] = { { { "name", "Outside" }, { "image_hash", "../../x" } } };
    // The second "@" and what follows it are kept in the preferences, but not sent.
    home.preferences.setValue (Preferences::mail, "me@example.org@2");

    // One more than goes into a single request, so the files take two.
    for (int i = 0; i < 51; ++i)
        addToService (juce::String (i));

    juce::String shown;
    const StateListener listener (plugin.library.sync.status, [&] (auto, auto&) {
        const auto& status = plugin.library.sync.status.get();
        const auto entry = juce::String (status.state) + status.text + ",";
        // The status may be told again without a change, so an entry equal to the last one is
        // dropped. Each entry is the state's number and its text, as in "3Finalize,".
        shown += shown.endsWith (entry) ? "" : entry;
    });

    EXPECT_EQ (plugin.sync(), "");
    EXPECT_EQ (shown,
               "1,2,3,3Download sound files,3Download sound file: Rain Drops,3Contact server,"
               "3Upload queue,3Download preset library,3Parse data,3Download preset files,"
               "3Get file 1/51,3Get file 51/51,3Finalize,4,0,");

    auto requests = service.takeRequests();
    // They are get_file, the download itself, get_username, get_db and twice get_files. The empty
    // queue sends nothing.
    ASSERT_EQ (requests.size(), 6u);
    EXPECT_EQ (requests[0]["kind"] + ":" + requests[0]["path"],
               "noise:2 NATURE/12 Rain Drops v2.wav");
    EXPECT_EQ (requests[3]["preset_version"] + " " + requests[3]["email"], "75 me@example.org");
    // One MD5 hash has 32 characters: the second request asks for the 51st preset alone, without
    // the pack's image.
    EXPECT_EQ (requests[5]["file_hashes"].length(), 32);

    EXPECT_EQ (home.folder.getChildFile ("files/2 NATURE/12 Rain Drops v2.wav").getSize(), 10240);
    EXPECT_EQ (plugin.library.downloads.countDownloaded ("noise"), 1);
    EXPECT_EQ (plugin.presets.filter.userName.get(), "Me");
    EXPECT_EQ (home.preferences.getValue (Preferences::username), "Me");
    // The temporary copies of the tables are gone after a good run.
    EXPECT_EQ (plugin.read ("SELECT name FROM sqlite_master WHERE name LIKE '%_tmp'"), "");
}

TEST_F (SyncThreads, linesEndInAnyOfThreeWays)
{
    service.intercept ([] (auto& request) -> Answer {
        if (request["action"] != "get_db")
            return {};

        // "\r\n" counts as one line end, but "\n\r" as two, which gives the pack with the empty
        // name between C and D. The first two tables have neither columns nor rows, which is
        // accepted.
        return StandInService::say ("OK\n#table:presets\r\n#table:pack_positions\r"
                                    "#table:packs#name\nA\r\nB\rC\n\rD");
    });

    EXPECT_EQ (plugin.sync(), "");
    EXPECT_EQ (plugin.read ("SELECT name FROM packs"), "A;B;C;;D");
}

TEST_F (SyncThreads, filesGoAlongUpToTwoMegabytes)
{
    // Exactly 2,097,152 bytes, the most that is sent along; the next file has one byte more.
    const auto large = storeInDownloadCache (juce::MemoryBlock (2 << 20, true), home.folder);
    const auto tooLarge =
        storeInDownloadCache (juce::MemoryBlock ((2 << 20) + 1, true), home.folder);
    controller.addPreset ({ large, "Large", {}, false, 75, {} });
    controller.addPreset ({ tooLarge, "Too large", {}, false, 75, {} });
    controller.renamePreset (large, "Renamed");
    EXPECT_EQ (plugin.sync(), "");

    juce::String uploads;

    for (auto request : service.takeRequests())
        if (request["action"] == "queue")
            uploads << request["command"] << " " << request["file_data"].length() << ",";

    // Unpadded Base64 makes 699050 * 4 + 3 = 2796203 characters of the 2,097,152 bytes. The preset
    // that is too large is still announced, without its file, and a change of name sends no file
    // either.
    EXPECT_EQ (uploads, "new 2796203,new 0,update 0,");
}

TEST_F (SyncThreads, whatTheUserChangesMeanwhileIsKeptAndSentNextTime)
{
    // So far just the service has these two. Renaming one gives the run something to upload.
    const auto renamed = addToService ("Renamed"), deleted = addToService ("Deleted");
    controller.renamePreset (renamed, "First");
    juce::String added;

    service.intercept ([&] (auto& request) -> Answer {
        if (request["action"] ==
            "queue") // takes the place, and the id, of the row that is being sent
            controller.renamePreset (renamed, "Second");
        if (request["action"] == "get_db")
        {
            // The service still lists this preset in the answer it is about to write, so the
            // deletion has to win over the download.
            controller.deletePreset (deleted);
            addToService ("Added"); // the same that the user saves next
        }
        if (request["action"] == "get_files")
            added = plugin.add ("Added");
        return {};
    });

    const auto* const names = "SELECT name, liked, version FROM presets ORDER BY name";
    EXPECT_EQ (plugin.sync(), "");
    // The service has sent "First" and the deleted preset. The changes still waiting in the queue
    // must be put on top, and "Added", which came from both sides, must appear once.
    EXPECT_EQ (plugin.read (names), "Added|0|75;Second|0|75");
    // The changes made during the run wait in the order they were made, with state 0.
    EXPECT_TRUE (readQueue().startsWith ("update|Second|0;delete||0;new__begin||0;"))
        << readQueue();

    service.intercept (nullptr);
    // Now the waiting changes reach the service, so the library that comes back is the same
    // without any queue.
    EXPECT_EQ (plugin.sync(), "");
    EXPECT_EQ (plugin.read (names), "Added|0|75;Second|0|75");
    EXPECT_EQ (readQueue(), "");
}

TEST_F (SyncThreads, onlyOneInstanceSyncsAtATime)
{
    std::atomic<bool> goesOn { false };
    // Holds the first run at its first request until the test lets it go on.
    service.intercept ([&] (auto&) -> Answer {
        while (! goesOn)
            juce::Thread::sleep (2);
        return {};
    });

    TestLibrary other (home);
    EXPECT_TRUE (plugin.library.sync.startSync());

    // A minute passes in the run, and draining the queue lets the first instance work at the new
    // time before the other one tries.
    plugin.now += 60000;
    plugin.instance.messageQueue.drain();
    other.now = plugin.now + 1999;
    // With its clock 1999 ms ahead, the other instance must still take the run as alive. It
    // refuses with a message and leaves its own status alone.
    EXPECT_FALSE (other.library.sync.startSync());
    EXPECT_EQ (other.takeErrors(), texts.syncMessageOtherInstance.value());
    EXPECT_EQ (other.library.sync.status.get(), SyncStatus());

    goesOn = true;
    plugin.runUntil ([&] { return ! plugin.library.sync.isRunning(); });
    EXPECT_EQ (other.sync(), "");

    // The times stored by earlier runs now lie in the future, which must not keep the instance
    // from syncing.
    other.now -= 60 * 60 * 1000; // a clock that has been put back
    EXPECT_EQ (other.sync(), "");
}

TEST_F (SyncFailureThreads, aFailureAtAnyStepLosesNothing)
{
    // Gives the steps something to do: the sound is for "get_file" and "GET", "Theirs" for
    // "get_files", "Mine" for "new" and its liking for "update". A step without work would send no
    // request, and its failure would never come.
    needSound ("a.wav");
    const auto theirs = addToService ("Theirs");
    const auto mine = plugin.add ("Mine");
    controller.setPresetLiked (mine, true);
    home.preferences.setValue (Preferences::downloadFileDialog, "1");

    const auto before = readTables (plugin);
    const auto refusal = StandInService::say ("Error\nNo");
    const auto refused = texts.errorInternetServerError.format ({ { "serverResponse", "No" } });

    // Small as it is sent
    const auto libraryWith = [] (const std::string& filling) {
        // 300,000 equal characters pack into very little, so the size shows only once the answer
        // is unpacked.
        return StandInService::say ("OK\n" + filling +
                                    "\n#table:presets\n#table:packs\n#table:pack_positions");
    };

    // The rows follow the order of a run, since a run gets past the steps before the failing one
    // and their work stays done. The sound, for instance, is there once the "GET" row is over.
    const struct
    {
        const char* step; // an action, or the command of an upload
        StandInService::Reply reply;
        juce::String error;
    } failures[] = { { "get_file", StandInService::say ("OK\nfile:///etc/passwd"),
                       texts.errorInternetProtocolError.value() },
                     { "GET", { "", 404 }, texts.errorInternet404.value() },
                     { "get_username", refusal, refused },
                     { "new", refusal, refused },
                     { "update", refusal, refused },
                     { "get_db", refusal, refused },
                     { "get_db", libraryWith (std::string (300000, '\n')),
                       texts.errorInternetProtocolError.value() },
                     { "get_db", libraryWith (std::string (300000, '#')),
                       texts.errorInternetProtocolError.value() },
                     { "get_files", refusal, refused },
                     { "get_files", StandInService::say ("OK\nTGllcw"),
                       texts.errorInternetConnectionBroken.value() },
                     // The copies of the run before are still there
                     { "get_db", StandInService::say ("OK\n#table:presets#hash"),
                       texts.errorInternetProtocolError.value() } };

    for (const auto& failure : failures)
    {
        service.intercept ([&] (auto& request) -> Answer {
            // All uploads share the action "queue", so they are told apart by their command.
            const auto fails =
                request["action"] == failure.step || request["command"] == failure.step;
            return fails ? Answer (failure.reply) : std::nullopt;
        });

        EXPECT_EQ (plugin.sync(), failure.error) << failure.step;
        // Whatever the step, the library in use stays as it was; uploads alone may have gone
        // further.
        EXPECT_EQ (readTables (plugin), before) << failure.step;

        if (juce::String (failure.step) == "update")
        {
            // "new" has been sent and is gone from the queue. The refused row stays, with state 1,
            // and later runs send it again.
            EXPECT_EQ (readQueue(), "update|1|1");
        }
    }

    // The wrong contents that came for this hash must not have been stored under it.
    EXPECT_FALSE (getDownloadCacheFile (home.folder, theirs).exists());
    // No run has succeeded so far, so failing ones have emptied the value set above.
    EXPECT_EQ (home.preferences.getValue (Preferences::downloadFileDialog), "");

    service.intercept (nullptr);
    // One good run now finishes what the failures left, without a trace of them in the result.
    EXPECT_EQ (plugin.sync(), "");
    EXPECT_EQ (plugin.read ("SELECT name, liked FROM presets"), "Theirs|0;Mine|1");
}

TEST_F (SyncFailureThreads, aDatabaseThatFailsOrHoldsNonsenseEndsTheRunAndStaysWhole)
{
    addToService ("Theirs");
    controller.addPack ("Mine");
    const auto before = readTables (plugin);
    auto& database = plugin.library.database;

    // An old copy that can't be dropped
    database.execute ("CREATE VIEW presets_tmp AS SELECT * FROM presets");
    // A view has the name of the table copy, and SQLite doesn't drop a view as a table. The run
    // must end with the error before it touches the real tables.
    EXPECT_TRUE (plugin.sync().startsWith ("SQL Error\n"));
    EXPECT_EQ (readTables (plugin), before);
    database.execute ("DROP VIEW presets_tmp");

    // While the copies are put in place
    service.intercept ([&] (auto& request) -> Answer {
        // Comes after the upload step, so this run doesn't send the row. It meets the row when the
        // waiting changes are put on the copies, and the column it names doesn't exist.
        if (request["action"] == "get_files")
            database.execute (LibraryTables::queue.insert (
                { "update", "packs", "Mine", "", "name = 1; --", "", "0" }));
        return {};
    });

    // The failed lookup in a map throws on the worker's thread. The exception must be caught there
    // and reach the user as an error.
    const auto exception = "Worker SyncThread, exception: invalid map<K, T> key";
    EXPECT_EQ (plugin.sync(), exception);
    EXPECT_EQ (readTables (plugin), before);

    // While the queue is sent
    database.execute ("UPDATE queue SET table_name = 'unknown'");
    // The row from the last run is still queued and now names an unknown table, so this run
    // already fails at the upload.
    EXPECT_EQ (plugin.sync(), exception);
    EXPECT_EQ (readTables (plugin), before);
}
