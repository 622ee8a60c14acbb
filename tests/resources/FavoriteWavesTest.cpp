/*
 * Two FavoriteWaves objects on the same folder stand for two programs, and what one of them stores
 * must reach the other through the files, along with a call to its listeners. A second test
 * exports favorites to one JSON file, changes it and imports it elsewhere. Changes from outside
 * arrive only while messages run, so the tests wait with runMessagesUntil.
 */
#include "resources/FavoriteWaves.h"

#include "resources/TestFiles.h"
#include "resources/WaveFile.h"

#include <gtest/gtest.h>
#include <juce_events/juce_events.h>

namespace
{
// Listens itself and notes every change it is told of, so a test can check the module and the
// slot.
struct FavoriteWavesOnThreads : testing::Test, AbstractBroadcaster<FavoriteWavesListener>::Listener
{
    void SetUp() override { wave.addPoint ({ 100, 0.5f, 2 }); }
    void favoriteWaveChanged (ModrixId id, int slot) override { told.emplace_back (id, slot); }

    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const TestFolder folder;
    FavoriteWaves favorites { folder / "favorites" };
    WaveStateModel wave;
    std::vector<std::pair<ModrixId, int>> told;
};
} // namespace

TEST_F (FavoriteWavesOnThreads, reachOtherPrograms)
{
    FavoriteWaves other (folder / "favorites");
    other.addListener (*this);
    EXPECT_EQ (other.getFavorite (ModrixId::Filter, 3), nullptr);

    // Slots count from 0 and file names from 1, so slot 3 is Wave4.
    const auto file = folder / "favorites/Filter/Wave4.json";
    // Forgets earlier calls, waits until the other object sees the slot filled or empty, and then
    // checks that the last call was about this slot.
    const auto becomes = [&] (bool isFilled) {
        told.clear();
        return runMessagesUntil ([&] {
                   return (other.getFavorite (ModrixId::Filter, 3) != nullptr) == isFilled;
               }) &&
               told.back() == std::pair (ModrixId::Filter, 3);
    };

    EXPECT_TRUE (favorites.setFavorite (ModrixId::Filter, 3, &wave));
    EXPECT_TRUE (file.existsAsFile());
    ASSERT_TRUE (becomes (true));
    EXPECT_TRUE (other.getFavorite (ModrixId::Filter, 3)->hasSamePoints (wave));

    favorites.setFavorite (ModrixId::Filter, 3, nullptr);
    EXPECT_TRUE (becomes (false));

    // A folder that goes doesn't end the watching of the others
    (folder / "favorites/Time").deleteRecursively();
    favorites.setFavorite (ModrixId::Filter, 3, &wave);
    EXPECT_TRUE (becomes (true));

    juce::Thread::sleep (30); // file times are coarse
    // The file ends up as valid JSON without a wave in it, which must count as an empty slot.
    file.appendText ("x");
    file.replaceWithText ("{}");
    EXPECT_TRUE (becomes (false));
}

TEST_F (FavoriteWavesOnThreads, areExportedAndImported)
{
    const auto file = folder / "export.json";
    favorites.setFavorite (ModrixId::Pitch, 8, &wave);
    EXPECT_FALSE (favorites.save (folder.path));
    ASSERT_TRUE (favorites.save (file));

    const auto json = parseJsonFile (file.loadFileAsString());
    juce::StringArray keys;

    for (const auto& member : json.getDynamicObject()->getProperties())
        keys.add (member.name.toString());

    EXPECT_EQ (keys.joinIntoString (" "),
               "version Time Crush Filter Pan Reverb Volume Width Noise Drive Liquid Pitch");
    // The list of Volume is now one entry short. On import it is passed over, so the Volume
    // favorite set below survives, while the complete list of Pan replaces its favorite with an
    // empty slot.
    json["Volume"].getArray()->removeLast();
    writeJsonFile (file, json);

    FavoriteWaves other (folder / "other");
    other.setFavorite (ModrixId::Volume, 0, &wave);
    other.setFavorite (ModrixId::Pan, 0, &wave);
    ASSERT_TRUE (other.load (file));
    // A new object on the same folder shows that the import was written to disk.
    EXPECT_TRUE (
        FavoriteWaves (folder / "other").getFavorite (ModrixId::Pitch, 8)->hasSamePoints (wave));
    EXPECT_NE (other.getFavorite (ModrixId::Volume, 0), nullptr);
    EXPECT_EQ (other.getFavorite (ModrixId::Pan, 0), nullptr);

    for (const auto* text : { "", "[]", "{", "{ \"version\": 1.0 }", "{ \"version\": 2 }" })
    {
        file.replaceWithText (text);
        EXPECT_FALSE (other.load (file)) << text;
    }
}
