/*
 * Checks which presets the filter lets through, in which order, and how the list follows changes
 * of the database. The fixture fills a cleared library with a few presets that differ in author,
 * version, modules and packs, and listens to the filter itself. Tests set one filter value after
 * another and read the names through the list, so every expectation depends on the steps before
 * it.
 */
#include "library/TestLibrary.h"

namespace
{
using PackKind = PackFilter::Kind;

struct PresetFilters : testing::Test, PresetFilter::Listener
{
    PresetFilters()
    {
        plugin.clear();
        plugin.library.database.transaction ([this] {
            const auto pump = plugin.add ("Pump", "Factory", "time,filter");
            const auto gate = plugin.add ("Gate", "Factory", "filter,compressor");
            const auto air = plugin.add ("Air", "Factory");
            // The only one with 76 instead of 75. It is in no expected list, not even in that of
            // its own pack.
            const auto later = plugin.add ("Later", "Factory", {}, 76);
            plugin.add ("Legacy", "Factory", "time");
            plugin.add ("It's mine", {}, "pitch");
            plugin.add ("Synced", "Me");

            for (const auto& [hash, pack, position] : { PresetPackPosition { pump, "Bass@A", 9 },
                                                        { gate, "Bass@A", 10 },
                                                        { later, "Bass@A", 1 },
                                                        { pump, "Bass@B", 1 },
                                                        { air, "Bass", 1 },
                                                        { air, "Showcase", 1 } })
                plugin.controller.setPresetPackPosition (hash, pack, position);

            plugin.controller.setPresetLiked (gate, true);
        });
        // Added only after the rows are in place, so that numChanges starts at 0 for the tests.
        filter.addListener (*this);
    }

    void filterChanged (ListScrolling) override { ++numChanges; }

    juce::String getNames (int firstRow = 0, int numRows = 100)
    {
        juce::StringArray names;

        for (const auto& preset : plugin.presets.list.getPage (firstRow, numRows))
            names.add (preset.name);

        return names.joinIntoString (",");
    }

    const TestHome home;
    // Needs home, and the reference below needs plugin, so these members have to stay in this
    // order.
    TestLibrary plugin { home };
    PresetFilter& filter = plugin.presets.filter;
    int numChanges = 0;
};

// The value of the id is the index of its bit in the set.
ModrixSet setOf (ModrixId id) { return ModrixSet().set (size_t (id)); }
} // namespace

TEST_F (PresetFilters, listWhatTheUserAsksFor)
{
    // Air is the only preset in the pack "Showcase", which is what a new filter shows.
    EXPECT_EQ (getNames(), "Air");

    // Each step builds on those before
    const std::pair<std::function<void()>, const char*> steps[] = {
        { [&] {
             // Positions 9 and 10 must be sorted as numbers; as text, "10" would come before "9"
             // and Gate before Pump.
             filter.packFilter.setValue ({ PackKind::Normal, "Bass@A" });
         },
          "Pump,Gate" },
        { [&] {
             // The category covers "Bass@A" and "Bass@B" but not the pack named just "Bass", so
             // Air is missing. Pump stands in both packs and is still listed once.
             filter.packFilter.setValue ({ PackKind::Category, "Bass" });
         },
          "Gate,Pump" },
        { [&] {
             // A name with awkward characters must find nothing and cause no SQL error, which the
             // end of the test checks.
             filter.packFilter.setValue ({ PackKind::Normal, awkwardText });
         },
          "" },
        { [&] { filter.packFilter.setValue ({ PackKind::User }); }, "It's mine" },
        { [&] { filter.userName.setValue ("Me"); }, "It's mine,Synced" },
        { [&] { filter.packFilter.setValue ({ PackKind::All }); },
          "Pump,Gate,Air,It's mine,Synced" },
        { [&] { filter.showLegacyPresets.setValue (true); },
          "Pump,Gate,Air,Legacy,It's mine,Synced" },
        { [&] { filter.searchText.setValue ("T'S"); }, "It's mine" },
        { [&] { filter.searchText.setValue (awkwardText); }, "" },
        { [&] { filter.searchText.setValue ("a"); }, "Gate,Air,Legacy" },
        { [&] { filter.excludedModrixes.setValue (setOf (ModrixId::Time)); }, "Gate,Air" },
        { [&] { filter.likedOnly.setValue (true); }, "Gate" },
        { [&] { filter.likedOnly.setValue (false); }, "Gate,Air" },
        { [&] { filter.requiredModrixes.setValue (setOf (ModrixId::Dynamics)); }, "Gate" },
        { [&] { filter.requiredModrixes.setValue (setOf (ModrixId::Delay)); }, "Gate,Air" },
        { [&] { filter.requiredModrixes.setValue (setOf (ModrixId::Time)); }, "" }
    };

    for (const auto& [change, names] : steps)
    {
        change();
        EXPECT_EQ (getNames(), names);
        // Reading and resetting the counter in one go shows that each step notifies exactly once,
        // and not again while the names are read.
        EXPECT_EQ (std::exchange (numChanges, 0), 1) << names;
    }

    // The kind is already All, for which a name has no meaning, so the filter counts as unchanged
    // and nobody is notified.
    filter.packFilter.setValue ({ PackKind::All, "The name plays no part" });
    EXPECT_EQ (numChanges, 0);
    EXPECT_EQ (plugin.takeErrors(), "");
}

// The list keeps no copy of its rows: a rename and a row added by another instance show at the
// next call.
TEST_F (PresetFilters, givePagesAndPositionsOfTheRowsAsTheyAreNow)
{
    auto& list = plugin.presets.list;
    filter.packFilter.setValue ({});
    const auto gate = *list.hashAt (1);

    EXPECT_EQ (list.count(), 4);
    EXPECT_EQ (getNames (1, 2), "Gate,Air");
    // The list has 4 rows, so a page from row 3 holds only one, and a page from row 9 is empty
    // instead of an error.
    EXPECT_EQ (getNames (3, 2), "It's mine");
    EXPECT_EQ (getNames (9, 2), "");
    EXPECT_EQ (list.indexOf (gate), 1);
    EXPECT_EQ (list.indexOf ("ab"), -1);
    EXPECT_FALSE (list.hashAt (4));

    plugin.controller.renamePreset (gate, "Door");
    EXPECT_EQ (getNames (1, 1), "Door");

    // Adds a second row with the same hash. Both rows are counted, but the hash no longer gives a
    // position.
    TestLibrary (home).controller.addPreset ({ gate, "Twin", {}, false, 75, {} });
    EXPECT_EQ (list.count(), 5);
    EXPECT_EQ (list.indexOf (gate), -1);
}
