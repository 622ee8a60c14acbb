/*
 * Tests the library view as a whole: packs, search, likes, module tags, scrolling and loading,
 * with the filters and the selection in presets as the shared state behind them. Most tests fill
 * the library, open it, act on one control and compare the header and the names in the rows.
 * Clicks and filter changes add up within a test, so the order of the steps matters. The large
 * library is written by a single SQL statement and has no documents, so its presets can be listed,
 * selected and deleted but not loaded.
 */
#include "presetbrowser/BrowserFixture.h"
#include "presetbrowser/ModrixTags.h"
#include "presetbrowser/PresetPackFilterControl.h"
#include "presetbrowser/PresetSearchControl.h"
#include "presetbrowser/PresetTableView.h"
#include "ui/elements/SvgElement.h"

namespace
{
struct PresetBrowsers : BrowserFixture
{
    // Gate has a mix of its own, by which a test can tell that it was loaded. Mine has neither
    // author nor pack, which puts it under "MY PRESETS". The part of a pack's name before the "@"
    // is its category. The library is open afterwards.
    void addSomePresets()
    {
        addPreset ("Gate", "Ann", "Rhythmic@Chops", "volume", 0.25f);
        addPreset ("Tape Stop", "Bob", "Rhythmic@Tape", "time,pitch");
        addPreset ("Warm Tape", "Ann", "Color@Lo-Fi", "time, pitch,drive");
        addPreset ("Mine", {}, {}, "pitch");
        addPreset ("Star", "Ann", "Showcase", "reverb");
        toggleLibrary();
    }

    /** "Preset 00000" and so on, without documents. */
    void addManyPresets (int count)
    {
        // Counts i from 0 to count - 1. The count is bound as text, so it needs the cast to be
        // compared as a number. The hash is i with zeros up to 32 digits, the form that select()
        // builds again. The empty author makes them the user's own.
        controller.database.execute (
            { "WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i + 1 < "
              "CAST(? AS INTEGER)) INSERT INTO presets SELECT printf('%032d', i), "
              "printf('Preset %05d', i), '', 0, 75, 'time' FROM n",
              juce::String (count) });
        toggleLibrary();
        choosePack ("MY PRESETS");
    }

    // "Preset " has 7 characters, and the number ends at the comma: "Preset 00003,Preset 00004"
    // gives 3.
    int getFirstNumber() { return readList().substring (7).getIntValue(); }
    void select (int number)
    {
        presets.selectedHash.setValue (juce::String (number).paddedLeft ('0', 32));
    }
    // Tags are 13 pixels apart, so tag 2 is hit at x = 6 + 26 = 32.
    Spot tag (int index) { return { find<SelectableModrixTags>(), 6 + 13 * index, 6 }; }
};
} // namespace

TEST_F (PresetBrowsers, listByPackCategoryAndUser)
{
    addSomePresets();
    // Before any choice the library opens on the showcase.
    EXPECT_EQ (readHeader() + ": " + readList(), "SHOWCASE 1: Star");

    const std::pair<const char*, const char*> packs[] = {
        { "ALL PRESETS", "5: Gate,Tape Stop,Warm Tape,Mine,Star" },
        { "MY PRESETS", "1: Mine" },
        { "LO-FI", "1: Warm Tape" },
        { "TAPE", "1: Tape Stop" },
    };

    auto& column = find<PresetPackFilterControl>();
    // A chosen button that has just been clicked is still under the mouse, so both states count as
    // chosen.
    const auto findChosen = [&] {
        return findAll<ClickControl> (column, [] (auto& button) {
            return button.getControlState() == ControlState::OnOver ||
                   button.getControlState() == ControlState::On;
        });
    };

    for (const auto& [pack, list] : packs)
    {
        choosePack (pack);
        EXPECT_EQ (readHeader() + ": " + readList(), pack + juce::String (" ") + list);
        ASSERT_EQ (findChosen().size(), 1u);
        // The column's first picture marks the choice and has to move to the height of the chosen
        // button.
        EXPECT_EQ (findAll<SvgElement> (column).at (0)->getBounds().getCentreY(),
                   findChosen()[0]->getBounds().getCentreY());
    }

    // This button is a category, and lists the presets of both its packs, Chops and Tape.
    user.click (*findAll<ClickControl> (column).at (3));
    EXPECT_EQ (readHeader() + ": " + readList(), "RHYTHMIC 2: Gate,Tape Stop");

    // Rebuilding the column over and over must neither lose the choice nor add a second chosen
    // button.
    for (int i = 0; i < 30; ++i)
        column.updatePacks();

    EXPECT_EQ (findChosen(), std::vector { findAll<ClickControl> (column).at (3) });
}

TEST_F (PresetBrowsers, loadWithADoubleClickAndComeBackWithTheProject)
{
    addSomePresets();
    choosePack ("CHOPS");
    user.click (pointAt ("Gate").nameLabel);
    // One click only selects the row, and the sound stays as it was.
    EXPECT_EQ (readChooser(), "Init");
    EXPECT_EQ (getTip(), "By Ann");

    // The host's order: prepareToPlay has to come before the first block.
    plugin->prepareToPlay (48000, 64);
    juce::AudioBuffer<float> audio (4, 64);
    juce::MidiBuffer midi;
    const auto play = [&] {
        audio.clear();
        plugin->processBlock (audio, midi);
        tick();
    };

    play();
    load ("Gate");
    play();
    EXPECT_EQ (readChooser(), "Gate");
    EXPECT_EQ (state.masterMix.value, 0.25f);
    EXPECT_EQ (pointAt ("Gate").getControlState(), ControlState::OnOver);

    juce::MemoryBlock project;
    // Taken while Gate is loaded and CHOPS is chosen. Both are changed before the project is
    // restored, so both have to come from the project.
    plugin->getStateInformation (project);
    choosePack ("MY PRESETS");
    load ("Mine");
    plugin->setStateInformation (project.getData(), int (project.getSize()));
    play();
    EXPECT_EQ (readChooser() + ", " + readHeader(), "Gate, CHOPS 1");
}

TEST_F (PresetBrowsers, filterBySearchLikeAndAge)
{
    addSomePresets();
    choosePack ("ALL PRESETS");
    auto& search = find<PresetSearchControl>();

    user.click (pointAt ("Gate").nameLabel);
    // False means that the editor has not used the key.
    EXPECT_FALSE (user.pressKey (juce::KeyPress (juce::KeyPress::spaceKey, {}, ' ')))
        << "It belongs to the host";

    user.click (search.field);
    // "#" and "%" are ignored and so is the case, which makes this a search for "tape".
    user.type ("t#aP%e");
    EXPECT_EQ (readList(), "Tape Stop,Warm Tape");
    user.type (juce::String::repeatedString ("x", 30));
    // The search text is cut at 24 characters, however much is typed.
    EXPECT_EQ (presets.filter.searchText.get().length(), 24);
    EXPECT_EQ (readHeader() + readList(), "ALL PRESETS 0");

    user.click (search.clearButton);
    EXPECT_TRUE (search.field.editor.isEmpty() && ! search.clearButton.isVisible());

    user.click (pointAt ("Mine").likeButton);
    // This button shows liked presets only, and the second click on it takes the filter off again.
    user.click (at (622, 173));
    EXPECT_EQ (readList(), "Mine");
    user.click (at (622, 173));

    // The same menu item switches the setting on and then off. "Init" is listed only while it is
    // on.
    for (const auto* stored : { "Yes", "No" })
    {
        EXPECT_TRUE (chooseFromMainMenu ("Show Legacy Presets"));
        EXPECT_EQ (preferences.getValue (Preferences::showLegacyPresets), stored);
        EXPECT_EQ (readList().contains ("Init"), *stored == 'Y');
    }
}

TEST_F (PresetBrowsers, filterByModules)
{
    addSomePresets();
    choosePack ("ALL PRESETS");
    const auto all = readList();
    // The library has "time, pitch,drive" for this preset. The entry after the space does not
    // count as pitch, so this preset also stays in the list when pitch is excluded below.
    EXPECT_EQ (pointAt ("Warm Tape").tags.used,
               ModrixSet().set (size_t (ModrixId::Time)).set (size_t (ModrixId::Drive)));

    // Each click builds on those before. Left on tag 0 demands time, right on tag 1 excludes
    // pitch, which drops Tape Stop. Right on tag 0 turns the demand into an exclusion, a second
    // right on tag 1 lifts that one, and left on the excluded tag 0 clears it.
    const std::tuple<int, int, juce::String> clicks[] = {
        { 0, user.left, "Tape Stop,Warm Tape" },
        { 1, user.right, "Warm Tape" },
        { 0, user.right, "Gate,Star" },
        { 1, user.right, "Gate,Mine,Star" },
        { 0, user.left, all },
    };

    for (const auto& [index, button, list] : clicks)
    {
        user.click (tag (index), button);
        EXPECT_EQ (readList(), list);
    }

    EXPECT_TRUE (findAll<ClearButton> (*editor).empty());

    // One drag with alt held excludes several tags, and goes on after the mouse has left the row
    // and come back. Gate and Star drop out of the list.
    user.hold (user.alt);
    user.press (tag (7));
    user.moveBy (500, 0);
    user.moveTo (tag (8));
    user.release();
    user.hold (0);
    EXPECT_EQ (presets.filter.excludedModrixes.get().count(), 5u);
    EXPECT_EQ (readList(), "Tape Stop,Warm Tape,Mine");

    const auto isCaption = [] (LabelElement& label) { return label.getText() == "Compressor"; };
    // The caption is there only while the mouse is over the tag, so it has gone after the click on
    // the clear button.
    user.moveTo (tag (11));
    EXPECT_EQ (findAll<LabelElement> (*editor->libraryView, isCaption).size(), 1u);

    user.click (find<ClearButton>());
    EXPECT_EQ (readList(), all);
    EXPECT_TRUE (findAll<LabelElement> (*editor->libraryView, isCaption).empty());
}

TEST_F (PresetBrowsers, scrollThroughTenThousandWithOnePageOfRows)
{
    addManyPresets (10000);
    auto& table = find<PresetTableView>();
    // Kept to compare with the rows at the end: scrolling has to give the same components other
    // presets, not make new ones.
    const auto rows = findAll<PresetLine> (table);
    EXPECT_EQ (readHeader(), "MY PRESETS 10000");
    EXPECT_EQ (rows.size(), 16u);

    user.wheel (table, -0.3f);
    EXPECT_EQ (getFirstNumber(), 3);

    // Rows are 27 pixels high, so this puts row 5000 at the top with its first 10 pixels cut off.
    // The synchronous notification moves the list before the next line reads it.
    table.scrollBar.setCurrentRangeStart (27 * 5000 + 10, juce::sendNotificationSync);
    EXPECT_EQ (getFirstNumber(), 5000);
    EXPECT_EQ (rows[0]->getY(), -10);

    EXPECT_TRUE (chooseFromRowMenu ("Preset 05002", "Delete") && pressButton ("Delete"));
    EXPECT_TRUE (readList().startsWith ("Preset 05000,Preset 05001,Preset 05003"));

    // Each selection starts from the scroll position of the one before. 100 is placed below one
    // row of context, at 99. 105 and 112 are in view already and move nothing, while 113 needs one
    // row more. Coming back to 100 restores the row above it. 20000 does not exist and changes
    // nothing.
    const std::pair<int, int> firstRowsOfSelections[] = { { 100, 99 },  { 105, 99 },   { 112, 99 },
                                                          { 113, 100 }, { 100, 99 },   { 0, 0 },
                                                          { 20000, 0 }, { 9999, 9986 } };

    for (const auto& [selected, first] : firstRowsOfSelections)
    {
        select (selected);
        EXPECT_EQ (getFirstNumber(), first) << selected;
    }

    EXPECT_EQ (findAll<LabelElement> (table).size(), 14u + 1) << "The label at the end";

    // A search keeps the selected preset in view: 950 matches "009" and again has one row above
    // it.
    select (950);
    presets.filter.searchText.setValue ("009");
    EXPECT_EQ (getFirstNumber(), 949);
    EXPECT_EQ (findAll<PresetLine> (table).front(), rows.front());
}

TEST_F (PresetBrowsers, showAnyNameAsItIs)
{
    const juce::String markUp ("[x|link|y] ^ ]|"),
        endless = juce::String::repeatedString ("Long ", 400);

    for (const auto& name :
         { awkwardText, markUp, endless, juce::String ("Two\nLines"), juce::String() })
    {
        // The text serves as the preset's name, the pack's name and the pack's teaser, so each
        // place that shows it is covered.
        addPreset (name, {}, "Odd@" + name);
        controller.updatePack ({ "Odd@" + name, name, {} });
    }

    // With an author it is not the user's own preset, so its row has no menu button.
    addPreset ("Theirs", markUp, awkwardText + "@Pack");
    toggleLibrary();
    // The column shows names in capitals, while the tip gives the teaser unchanged.
    choosePack (markUp.toUpperCase());
    EXPECT_EQ (getTip(), markUp);
    choosePack ("PACK");
    pointAt ("Theirs");
    EXPECT_EQ (getTip(), "By " + markUp);
    EXPECT_FALSE (pointAt ("Theirs").menuButton.isVisible());

    choosePack ("MY PRESETS");
    load (endless);
    savePicture (*editor, "browser-odd-names");

    for (const auto& name : { awkwardText, markUp, endless })
    {
        EXPECT_TRUE (chooseFromRowMenu (name, "Delete"));
        // The endless name has 2000 characters and is shortened in the dialog, so only its
        // beginning is looked for.
        EXPECT_TRUE (readDialog().contains (name.substring (0, 59))) << readDialog();
        EXPECT_TRUE (pressButton ("Delete"));
    }

    // Five presets without an author were added and three deleted.
    EXPECT_EQ (readHeader(), "MY PRESETS 2");
}

TEST_F (PresetBrowsers, sayOnceThatTheLibraryIsUnusable)
{
    addPreset ("A", "Ann", "Showcase");
    toggleLibrary();
    controller.database.execute ("DROP TABLE presets");

    // This step and the new pack filter both run into the dropped table, yet only one message may
    // come of it.
    user.click (chooser().nextButton);
    presets.filter.packFilter.setValue ({});
    tick();
    savePicture (*editor, "browser-unusable");
    EXPECT_EQ (dismissMessages(), "SQL ERROR");
    EXPECT_EQ (readChooser() + ", " + readHeader(), "Init, ALL PRESETS 0");

    chooseFromMainMenu ("Save");
    answer ("Mine", "Save");
    EXPECT_EQ (dismissMessages(), "FILE CANNOT BE WRITTEN");
    // A save that fails must not leave its name in the chooser.
    EXPECT_EQ (readChooser(), "Init");
}
