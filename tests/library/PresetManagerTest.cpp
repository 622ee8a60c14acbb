/*
 * Checks saving, loading, stepping and restoring of presets as the user meets them, including
 * files that are missing or cannot be written. The fixture joins one library with shortcuts to its
 * PresetManager and state; a second TestLibrary on the same home stands for another instance. Most
 * results are read from describe(), which shows name, tag and edited mark in one text. The tag
 * holds the hash of the preset and the pack filter it was loaded with.
 */
#include "library/TestLibrary.h"

#include "definitions/FixedTexts.h"
#include "resources/DownloadStore.h"

namespace
{
struct PresetManagers : testing::Test
{
    // Saving selects the new preset, so its hash can be taken from selectedHash. The mix makes the
    // documents differ and later tells which one was loaded.
    juce::String save (const juce::String& name, float mix)
    {
        state.masterMix.setValue (mix);
        EXPECT_EQ (presets.savePreset (name), SaveResult::Saved);
        return presets.selectedHash.get();
    }

    /** Name, tag and edited mark. */
    static juce::String describe (TestLibrary& shown)
    {
        const auto& metaData = shown.state.metaData;
        return metaData.programName.get() + " " + metaData.programTag.get() +
               (metaData.pluginStateDirty.value ? " edited" : "");
    }

    // Takes the way of a host that stores a project and opens it again, so the tag travels inside
    // the state.
    void restoreIn (TestLibrary& other)
    {
        juce::MemoryBlock project;
        plugin.processor->getStateInformation (project);
        other.processor->setStateInformation (project.getData(), int (project.getSize()));
    }

    const TestHome home;
    TestLibrary plugin { home };
    PresetManager& presets = plugin.presets;
    PluginState& state = plugin.state;
    const juce::String init = "Init |" + juce::String (defaultPresetHash) + "|ALL|";
};
} // namespace

TEST_F (PresetManagers, saveAndLoadWithTagAndEditedMark)
{
    EXPECT_EQ (describe (plugin), init);

    state.dynamics.VISIBLE.setValue (true);
    state.pitch.VISIBLE.setValue (true);
    const auto hash = save ("Mine", 0.25f);
    EXPECT_EQ (describe (plugin), "Mine |" + hash + "|USER|");
    // The modules come in a fixed order and not in that of switching them on: dynamics was first
    // but is listed last, as "compressor".
    EXPECT_EQ (plugin.read (LibraryTables::presets.select ({ "hash = ?", hash })),
               hash + "|Mine||0|75|pitch,compressor");

    state.masterMix.setValue (0.5f);
    EXPECT_EQ (describe (plugin), "Mine *|" + hash + "|USER| edited");
    // With the old mix the state equals the saved preset again, so saving finds it there already.
    // The refused save leaves name, tag and edited mark alone.
    state.masterMix.setValue (0.25f);
    EXPECT_EQ (presets.savePreset ("Mine"), SaveResult::AlreadyExists);
    EXPECT_EQ (describe (plugin), "Mine *|" + hash + "|USER| edited");

    TestLibrary other (home);
    // The file still carries the old name. The text shown after loading must be the one from the
    // database.
    other.controller.renamePreset (hash, awkwardText);
    other.state.masterMix.setValue (0);
    EXPECT_TRUE (other.presets.loadPreset (hash, { PackFilter::Kind::Normal, "Bass" }));
    EXPECT_EQ (other.state.masterMix.value, 0.25f);
    EXPECT_EQ (other.presets.selectedHash.get(), hash);
    EXPECT_EQ (describe (other), awkwardText + " |" + hash + "|NORMAL|Bass");
    EXPECT_EQ (plugin.takeErrors() + other.takeErrors(), "");
}

TEST_F (PresetManagers, changeNothingWhenAPresetCannotBeLoaded)
{
    const auto missing = plugin.add ("Missing"), empty = plugin.add ("Empty");
    const auto deleted = save ("Deleted", 0.75f);
    getDownloadCacheFile (home.folder, missing).deleteFile();
    getDownloadCacheFile (home.folder, empty).deleteFile();
    getDownloadCacheFile (home.folder, empty).create();
    plugin.controller.deletePreset (deleted);
    // The row exists, so only the look at the hash itself can refuse this one, which as a file
    // name would lead out of the cache folder.
    plugin.controller.addPreset ({ "../presets", "Outside", {}, false, 75, {} });

    const auto before = describe (plugin);

    // The cases fail for different reasons: no file, an empty file, a deleted row, or a hash that
    // names no file. None may change the state, the name or the tag.
    for (const auto& hash : { missing, empty, deleted, plugin.add ("No document"), juce::String(),
                              juce::String ("../presets") })
    {
        EXPECT_FALSE (presets.loadPreset (hash, {})) << hash;
        EXPECT_EQ (describe (plugin), before);
        EXPECT_EQ (state.masterMix.value, 0.75f);
    }
}

TEST_F (PresetManagers, reportAsSavedOnlyWhatCanBeLoaded)
{
    const auto hash = save ("Mine", 0.25f);
    const auto file = getDownloadCacheFile (home.folder, hash);
    plugin.controller.deletePreset (hash);
    file.deleteFile();

    // A directory with the name of the file makes writing fail. The row must not be added then, or
    // the list would show a preset that cannot be loaded.
    file.createDirectory();
    EXPECT_EQ (presets.savePreset ("Mine"), SaveResult::WriteFailed);
    EXPECT_EQ (plugin.controller.getPreset (hash).hash, "");

    file.deleteFile();
    file.replaceWithText ("cut short");
    EXPECT_EQ (presets.savePreset ("Mine"), SaveResult::Saved);
    EXPECT_TRUE (presets.loadPreset (hash, {}));

    // The row alone is not the preset
    file.deleteFile();
    // The answer is AlreadyExists because of the row, yet the missing file is written again, as
    // the next line shows.
    EXPECT_EQ (presets.savePreset ("Mine"), SaveResult::AlreadyExists);
    EXPECT_TRUE (presets.loadPreset (hash, {}));

    file.deleteFile();
    EXPECT_EQ (presets.overwritePreset (hash, "Mine"), SaveResult::Saved);
    EXPECT_TRUE (presets.loadPreset (hash, {}));
}

TEST_F (PresetManagers, followTheTagOfAProjectWithoutWaitingForTheDatabase)
{
    const auto hash = save ("Mine", 0.25f);
    presets.loadPreset (hash, { PackFilter::Kind::Category, "Bass" });
    state.masterMix.setValue (0.5f);

    // Keeps the database busy during the restore, which hosts expect to be quick.
    std::optional<BusyDatabase> busy (home.databaseFile);
    TestLibrary other (home);
    // The comma expression records a failure and then returns false, so a wait would fail the test
    // at once.
    other.library.database.pause = [] (int) { return ADD_FAILURE() << "It waits", false; };

    restoreIn (other);
    EXPECT_EQ (other.takeErrors(), "");
    EXPECT_EQ (other.state.masterMix.value, 0.5f);
    // The state is restored at once, but the selection still shows the default preset until the
    // database can be asked.
    EXPECT_EQ (other.presets.selectedHash.get(), defaultPresetHash);

    busy.reset();
    // The selection and the pack filter follow from the message queue, once the lock is gone.
    other.instance.messageQueue.drain();
    EXPECT_EQ (other.presets.selectedHash.get(), hash);
    EXPECT_EQ (other.presets.filter.packFilter.get(),
               (PackFilter { PackFilter::Kind::Category, "Bass" }));
    EXPECT_EQ (describe (other), "Mine *|" + hash + "|CATEGORY|Bass edited");

    // Tags that mean nothing here
    for (const auto& tag : { "|" + hash + "|NORMAL|A|B", juce::String ("|abcd|USER|") })
    {
        other.presets.selectedHash.setValue ("before");
        // Set on the first instance, so that the bad tag reaches the other one through a project.
        state.metaData.programTag.setValue (tag);
        restoreIn (other);
        EXPECT_EQ (other.presets.selectedHash.get(), "before");
    }

    // Loading an empty document gives the initial state, whose tag is empty as well.
    other.instance.transmitter.applyResult (other.instance.transmitter.load ({}));
    EXPECT_EQ (describe (other), "Init ");
}

TEST_F (PresetManagers, stepThroughTheListAndStopAtItsEnds)
{
    plugin.clear();
    const auto first = save ("First", 0.25f), last = save ("Last", 0.5f);
    presets.filter.packFilter.setValue ({ PackFilter::Kind::User });

    // The ends do not wrap around: a step back from the first loads the first again, a step on
    // from the last loads nothing. A selection that is not in the list leads to the first row in
    // either direction.
    const struct
    {
        juce::String from;
        int offset;
        float mix; // 1: nothing is loaded
    } cases[] = { { first, 1, 0.5f }, { last, -1, 0.25f }, { first, -1, 0.25f }, { last, 1, 1 },
                  { "", 1, 0.25f },   { "ab", 1, 0.25f },  { "ab", -1, 0.25f } };

    for (const auto& [from, offset, mix] : cases)
    {
        // Neither preset has this mix, so a value of 1 afterwards means that no preset was loaded.
        state.masterMix.setValue (1);
        presets.selectedHash.setValue (from);
        presets.step (offset);
        EXPECT_EQ (state.masterMix.value, mix) << from << " " << offset;
    }
}

// Removing one of two modules is an edit of the selected preset. Removing the last one loads the
// default preset, with its tag and without an edited mark.
TEST_F (PresetManagers, returnToInitWithTheLastModule)
{
    state.pan.VISIBLE.setValue (true);
    state.crush.VISIBLE.setValue (true);
    const auto hash = save ("Mine", 1);

    presets.removeModrix (ModrixId::Pan);
    EXPECT_EQ (describe (plugin), "Mine *|" + hash + "|USER| edited");

    presets.removeModrix (ModrixId::Crush);
    EXPECT_EQ (describe (plugin), init);
    EXPECT_EQ (presets.selectedHash.get(), defaultPresetHash);
}
