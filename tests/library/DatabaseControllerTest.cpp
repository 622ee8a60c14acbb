/*
 * Tests DatabaseController on a library of its own, by reading back rows, the queue of changes for
 * the sync and the errors. The controller writes a change to its table and to the queue, so the
 * tests look at both sides. Each test starts from a cleared library.
 */
#include "library/TestLibrary.h"

namespace
{
struct DatabaseControllers : testing::Test
{
    DatabaseControllers() { plugin.clear(); }

    juce::String readQueue()
    {
        return plugin.read ("SELECT command, row_key, row_subkey, column, value FROM queue");
    }

    const TestHome home;
    // Needs home, so it has to be declared after it; controller in turn refers into plugin.
    TestLibrary plugin { home };
    DatabaseController& controller = plugin.controller;
};
} // namespace

TEST_F (DatabaseControllers, changeAndFindRowsWithAnyTextInThem)
{
    // One pack name begins with the other, so a search that matches only the start would mix the
    // two up.
    const auto text = awkwardText + "\nMore", pack = text + "@" + text;
    const auto hash = plugin.add ("Mine"), other = plugin.add ("Other", "Somebody");

    controller.renamePreset (hash, text);
    controller.setPresetAuthor (hash, text);
    controller.setPresetLiked (hash, true);
    controller.addPack (pack);
    controller.addPack (text);
    controller.updatePack ({ pack, text, "ab" });
    controller.setPresetPackPosition (hash, pack, 100);
    // The second position replaces the first, so 3 is expected below and not 100.
    controller.setPresetPackPosition (hash, pack, 3);
    controller.setPresetPackPosition (hash, text, 7);

    const auto preset = controller.getPreset (hash);
    EXPECT_TRUE (preset.name == text && preset.author == text && preset.liked &&
                 preset.version == 75);
    EXPECT_FALSE (controller.getPreset (other).liked);

    EXPECT_TRUE (controller.authorExists (text));
    EXPECT_FALSE (controller.authorExists ("somebody"));
    EXPECT_EQ (controller.findSimilarAuthor ("MEBO"), "Somebody");
    // If the text were pasted into the SQL, its quotes would end the string and the condition
    // would fit any author.
    EXPECT_EQ (controller.findSimilarAuthor ("' OR '' = '"), "");

    EXPECT_EQ (controller.getPackNames(), juce::StringArray (pack, text));
    ASSERT_EQ (controller.getPacksOfCategory (text).size(), 1u);
    EXPECT_EQ (controller.getPacksOfCategory (text)[0].teaser, text);
    EXPECT_EQ (controller.getPackInfo (pack).imageHash, "ab");
    EXPECT_EQ (controller.getPackInfo ("None").name, "None");
    EXPECT_EQ (controller.getPresetPosition (hash, pack), 3);
    EXPECT_EQ (controller.getPresetPosition (other, pack), -1);

    controller.removePresetFromPack (hash, pack);
    controller.deletePreset (hash);
    EXPECT_EQ (plugin.read ("SELECT name FROM presets"), "Other");
    // Deleting the preset leaves its place in the other pack, at position 7.
    EXPECT_EQ (controller.getPacksOfPreset (hash), juce::StringArray (text));
    EXPECT_EQ (controller.getPackPositions (hash).at (0).position, 7);
    EXPECT_EQ (plugin.takeErrors(), "");
}

TEST_F (DatabaseControllers, queueTheLatestOfEachChange)
{
    controller.setPresetPackPosition ("a", "P", 1);
    controller.setPresetPackPosition ("a", "P", 2);
    controller.renamePreset ("a", "One");
    controller.renamePreset ("b", "Two");
    controller.setPresetPackPosition ("a", "P", 3);

    // The new entry keeps position 1. Position 2 was queued as an update and gave way to 3, which
    // stands last because it came last.
    EXPECT_EQ (readQueue(), "new__begin|a|P||;new__part|a|P|position|1;new__end|a|P||;"
                            "update|a||name|One;update|b||name|Two;update|a|P|position|3");

    controller.removePresetFromPack ("a", "P");
    // The removal drops all queued changes of this preset in this pack and leaves one delete,
    // while the two new names stay.
    EXPECT_EQ (readQueue(), "update|a||name|One;update|b||name|Two;delete|a|P||");
}

TEST_F (DatabaseControllers, addNoRowThatTheNextSyncWouldDrop)
{
    // Lets the queue take just one row for each key, so that saving a preset fails halfway. The
    // preset itself must then be gone too.
    plugin.library.database.execute ("CREATE UNIQUE INDEX i ON queue(row_key)");

    EXPECT_EQ (plugin.presets.savePreset ("Mine"), SaveResult::WriteFailed);
    EXPECT_EQ (plugin.read ("SELECT * FROM presets"), "");
    EXPECT_EQ (plugin.takeErrors(), "SQL Error\nUNIQUE constraint failed: queue.row_key");
}
