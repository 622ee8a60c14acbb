/*
 * Runs a whole plug-in instance inside a test, on a data folder and preferences of its own. The
 * constructor starts the processor in the home, then replaces the pauses, waits and clock with
 * functions of the test. The test's thread plays the message thread: errors and update events
 * reach the instance's responder when that thread drains the queue. Several instances may share
 * one home.
 */
#include "library/TestLibrary.h"

#include "definitions/FixedTexts.h"
#include "library/DataFolder.h"
#include "resources/DownloadStore.h"

static AudioProcessor* startPluginIn (const TestHome& home)
{
    // The folder is redirected just while the plug-in is created; the setter puts the old value
    // back on return.
    const juce::ScopedValueSetter meanwhile (ProductInfo::applicationDataFolder, home.root.path);
    return static_cast<AudioProcessor*> (createPluginFilter());
}

TestHome::TestHome() { linkFactorySounds (folder); }

// The preferences lie outside the home's folder, so they have to be removed separately.
TestHome::~TestHome()
{
#if JUCE_WINDOWS
    juce::WindowsRegistry::deleteKey ("HKEY_CURRENT_USER\\Software\\Tolvane\\" +
                                      preferences.folder);
#else
    juce::File::getSpecialLocation (juce::File::userApplicationDataDirectory)
        .getChildFile ("Tolvane/" + preferences.folder)
        .deleteRecursively();
#endif
}

void TestHome::putAside (const juce::File& part) const
{
    // A number is added if the name is taken, so folders of the same name can be put aside one
    // after another.
    EXPECT_TRUE (part.moveFileTo (root.path.getNonexistentChildFile (part.getFileName(), {})));
}

TestLibrary::TestLibrary (const TestHome& home) : processor (startPluginIn (home))
{
    instance.preferences.folder = home.preferences.folder;
    instance.events.addResponder (*this, EventId::Error);
    instance.events.addResponder (*this, EventId::UpdateAvailable);
    instance.events.stopCollecting();

    // True asks for another try, so a locked file uses up its tries without costing time.
    library.database.pause = [] (int) { return true; };

    for (auto* web : { &library.sync.web, &library.updateCheck.web })
    {
        web->getMilliseconds = [this] { return now.load(); };
        web->wait = [this] (int milliseconds) { waits.push_back (milliseconds); };
    }
}

void TestLibrary::respond (const Event& event)
{
    if (event.id == EventId::Error)
        errors.add (event.text);
    else
        ++numUpdateEvents;
}

void TestLibrary::clear()
{
    library.database.transaction ([this] {
        for (const juce::String table : { "presets", "packs", "pack_positions", "queue" })
            library.database.execute ("DELETE FROM " + table);

        // Without any reverb, the next instance would add the list of those to download
        library.database.execute (
            { "DELETE FROM files1 WHERE path != ?", juce::String (standardHallFile) });
    });
}

juce::String TestLibrary::add (const juce::String& name, const juce::String& author,
                               const juce::String& custom, int version)
{
    // The name's own text serves as the document, so adding a name twice gives the same hash.
    const auto hash =
        storeInDownloadCache ({ name.toRawUTF8(), name.getNumBytesAsUTF8() }, presets.folder);
    controller.addPreset ({ hash, name, author, false, version, custom });
    return hash;
}

juce::String joinRows (const std::optional<Database::Rows>& rows)
{
    // Keeps a failed query apart from one without rows, which gives an empty string.
    if (! rows)
        return "failed";

    juce::StringArray lines;

    for (const auto& row : *rows)
        lines.add (row.joinIntoString ("|"));

    return lines.joinIntoString (";");
}

juce::String TestLibrary::read (const Sql& sql) { return joinRows (library.database.query (sql)); }

void TestLibrary::runUntil (const std::function<bool()>& isDone)
{
    for (int round = 0; ! isDone(); ++round)
    {
        // At 2 ms a round this gives up after 100 seconds or more. The assertion leaves just this
        // function, so the caller goes on.
        ASSERT_LT (round, 50000);
        instance.messageQueue.drain();
        juce::Thread::sleep (2);
    }

    // Handles what was posted between the last drain and the end of the work.
    instance.messageQueue.drain();
}

juce::String TestLibrary::sync()
{
    now += 10000;
    EXPECT_TRUE (library.sync.startSync());
    runUntil ([this] { return ! library.sync.isRunning(); });
    // Holds after failed runs too: the status must be back at its default.
    EXPECT_EQ (library.sync.status.get(), SyncStatus());
    return takeErrors();
}

juce::String TestLibrary::takeErrors()
{
    // Errors may still wait in the queue; the exchange then empties the list, so each is reported
    // once.
    instance.messageQueue.drain();
    return std::exchange (errors, {}).joinIntoString ("|");
}
