/*
 * Tests the palette of factory waves, user slots and favorites above the wave editor, from the
 * click on a slot to the plugin's state, the files of the favorites and the host. A click on a
 * filled slot loads its wave and marks the slot as selected; a click on an empty user or favorite
 * slot stores the current wave there. The mark lasts until the wave differs from the slot's.
 * Filled slots also open a drop-down after a rest of the pointer, with parts to replace and to
 * delete.
 */
#include "waveeditor/palette/WaveButtons.h"

#include "definitions/FactoryWaves.h"
#include "resources/TestFiles.h"
#include "resources/WaveStateModelCache.h"
#include "waveeditor/WaveControlFixture.h"
#include "waveeditor/palette/WaveElement.h"
#include "waveeditor/palette/WaveSlots.h"

using Defs::Band;

struct WavePalette : WaveControlFixture
{
    static constexpr int user0 = SelectedWaveId::userWaves, favorite = SelectedWaveId::favorites;

    // Favorites are kept in files, so they would outlast the test and fill the slots of the next
    // one.
    ~WavePalette() override
    {
        for (int i = 0; i < FavoriteWaves::numSlots; ++i)
            favorites.setFavorite (ModrixId::Volume, i, nullptr);
    }

    WaveButtons& palette() const { return *findAll<WaveButtons> (*editor).at (0); }
    SelectedWaveId selected() const { return palette().lfo.selectedWaveButton.value; }

    // Finds a slot among those the palette has now, so the tab of a factory wave or favorite has
    // to be opened first. at() throws if there is none.
    WaveButton& slot (int group, int index) const
    {
        return *findAll<WaveButton> (palette(), [=] (auto& b) {
                    return b.id == SelectedWaveId { group, index };
                }).at (0);
    }

    static std::vector<LabelElement*> findLabels (juce::Component& parent, const juce::String& text)
    {
        return findAll<LabelElement> (parent, [&] (auto& l) { return l.getText() == text; });
    }

    void clickOn (const juce::String& text) { user.click (*findLabels (palette(), text).at (0)); }

    size_t countLit() const
    {
        // Counts on the order of the control states, where the ones from On upwards are lit.
        return findAll<WaveButton> (
                   palette(), [] (auto& b) { return b.getControlState() >= ControlState::On; })
            .size();
    }

    static bool isDroppedDown (WaveButton& b) { return b.getLookIndex() == 1; }

    /** Rests on the slot, and goes on to a part of its drop-down. */
    void chooseBelow (WaveButton& b, int x)
    {
        user.moveTo (b);
        // The drop-down opens after a delay, so the message loop has to run until it is there.
        // ASSERT leaves just this helper, not the test that called it.
        ASSERT_TRUE (runMessagesUntil ([&] { return isDroppedDown (b); }));
        user.moveTo ({ b, x, 37 });
        savePicture (*editor, "palette-drop-down", 2);
        user.click ({ b, x, 37 });
    }

    // The x of the two parts of the drop-down, for chooseBelow().
    static constexpr int replace = 10, remove = 45;

    FavoriteWaves& favorites = *services.getService<FavoriteWaves> (ServiceDomain::Base);
    const WaveValues ramp { { 0, -0.5f, 3 }, { 8192, 0.25f, 3 } }, flat { { 0, 0.5f, 3 } };
};

TEST_F (WavePalette, factoryWaveIsOneStepAndStaysSelectedUntilItIsEdited)
{
    const auto& entry = *findFactoryWave (ModrixId::Volume, 0, 1, 3);
    clickOn ("Sidechain");
    user.click (slot (2, 3));
    // The second click finds the same wave in place and adds no step.
    user.click (slot (2, 3));

    EXPECT_TRUE (wave().hasSamePoints (getCachedWave (*entry.file)));
    EXPECT_EQ (selected(), (SelectedWaveId { 2, 3 }));
    EXPECT_EQ (countLit(), 1u);
    // Has to come after the checks of the selection, because counting the steps clears it.
    EXPECT_EQ (countSteps(), 1);
    EXPECT_EQ (getTip(), entry.hint);
    EXPECT_EQ (selected(), SelectedWaveId()) << "counting has undone and redone it";

    // Selects the slot again, so that the project saved below contains the selection.
    user.click (slot (2, 3));
    savePicture (*editor, "palette");

    juce::MemoryBlock project;
    plugin->getStateInformation (project);

    user.click (button (moveLeft));
    EXPECT_EQ (countLit(), 0u);

    plugin->setStateInformation (project.getData(), int (project.getSize()));
    // Loading the project brings back the wave as well as its slot, after the edit had cleared the
    // mark.
    tick();
    EXPECT_EQ (selected(), (SelectedWaveId { 2, 3 }));
}

TEST_F (WavePalette, shiftKeepsTheRangeOfAWaveThatHasOne)
{
    hold (user.shift);
    // The wave has no range yet, so shift makes no difference and the slot is selected.
    user.click (slot (1, 2));
    EXPECT_EQ (selected(), (SelectedWaveId { 1, 2 }));

    start (ramp);
    user.click (slot (1, 2));

    const auto scaled = values();
    const auto [low, high] = std::minmax_element (scaled.begin(), scaled.end(),
                                                  [] (auto& a, auto& b) { return a.y < b.y; });
    EXPECT_NE (scaled, ramp);
    EXPECT_NEAR (low->y, -0.5, 1e-5);
    EXPECT_NEAR (high->y, 0.25, 1e-5);
    // The scaled wave is no longer that of the slot, so nothing is lit.
    EXPECT_EQ (countLit(), 0u);
}

TEST_F (WavePalette, tabBelongsToTheModuleAndIsWrittenByClicksAlone)
{
    auto& tab = state.volume.selectedWaveGroup;
    clickOn ("Trim");
    EXPECT_EQ (tab.value, 2);

    // With the low crossover at 0 there is no low band to select.
    state.volume.split.lowFrequencyParameter.setValue (0.3f);
    state.volume.split.selectedBand.setValue (Band::Low);
    tick();
    user.click (slot (3, 2));
    EXPECT_EQ (state.volume.bands[Band::Low].volume.lfo.selectedWaveButton.value.group, 3);

    // A stored tab number is left as it is when the editor opens, even though the palette shows
    // the slots of group 1.
    tab.setValue (7);
    openEditor();
    EXPECT_TRUE (slot (1, 8).hasWave());
    EXPECT_EQ (tab.value, 7);
}

TEST_F (WavePalette, userSlotStoresAppliesReplacesAndDeletes)
{
    auto& stored = state.userWaves[4];
    auto& fifth = slot (user0, 4);

    start (ramp);
    // The wave is stored with all its points selected, to show that the slot takes the points but
    // not the selection.
    user.click (button (select));
    user.click (fifth);
    EXPECT_EQ (getValues (stored.waveStateModel), ramp);
    EXPECT_EQ (stored.waveStateModel.data->selection, nullptr);
    EXPECT_EQ (stored.targetedWaveStatus.value,
               (TargetedWaveStatus { ModrixId::Volume, 0, Band::Mid }));
    EXPECT_EQ (selected(), fifth.id);
    EXPECT_TRUE (getTip().contains ("click to load"));

    start (flat);
    // The slot is filled now, so the same click loads its wave instead of storing the current one.
    user.click (fifth);
    EXPECT_EQ (values(), ramp);

    start (flat);
    chooseBelow (fifth, replace);
    EXPECT_EQ (getValues (stored.waveStateModel), flat);
    EXPECT_EQ (selected(), fifth.id);

    user.leave();
    EXPECT_FALSE (isDroppedDown (fifth));

    chooseBelow (fifth, remove);
    EXPECT_FALSE (fifth.hasWave());
    EXPECT_FALSE (isDroppedDown (fifth));
    EXPECT_EQ (stored.targetedWaveStatus.value, TargetedWaveStatus());
    // The mark goes with the wave it stood for.
    EXPECT_EQ (selected(), SelectedWaveId());
}

TEST_F (WavePalette, dropDownNeedsAFilledSlotAndGoesWithIt)
{
    auto& layer = editor->mainScreen->overlayLayer;
    // The drop-down is a child of the overlay layer, so their number tells whether one is open.
    const auto numChildren = layer.getNumChildComponents();

    user.click (slot (user0, 0));
    user.moveTo (slot (user0, 1));

    auto hasWaited = false;
    // Nothing happens on an empty slot, so there is no event to wait for, just a time that has to
    // pass. The loop below runs until the timer has set the flag, which is a local variable.
    juce::Timer::callAfterDelay (150, [&] { hasWaited = true; });
    runMessagesUntil ([&] { return hasWaited; });
    EXPECT_EQ (layer.getNumChildComponents(), numChildren);

    // The drop-down has to go when the palette changes to another module and when the whole editor
    // closes.
    for (const auto closesEditor : { false, true })
    {
        user.moveTo (slot (user0, 0));
        ASSERT_TRUE (
            runMessagesUntil ([&] { return layer.getNumChildComponents() > numChildren; }));

        if (closesEditor)
            return closeEditor();

        show (ModrixId::Pan);
        EXPECT_EQ (layer.getNumChildComponents(), numChildren);
        // The next round has to enter the slot again to open its drop-down.
        user.leave();
    }
}

TEST_F (WavePalette, midiSwitchShowsNotesAndAPlayedOneLoadsSelectsAndFlashes)
{
    auto& second = slot (user0, 1);
    start (ramp);
    user.click (second);
    start (flat);
    EXPECT_TRUE (findLabels (second, "D").empty());
    // This place belongs to the slot only while the notes are shown.
    EXPECT_FALSE (second.hitTest (25, 26));

    clickOn ("MIDI Switch");
    EXPECT_EQ (findLabels (second, "D").size(), 1u);
    EXPECT_TRUE (second.hitTest (25, 26));

    juce::AudioBuffer<float> audio (4, 512);
    juce::MidiBuffer midi;

    for (int block = 0; block < 3; ++block)
    {
        audio.clear();
        // Without this the note of the second block would be played again in the third.
        midi.clear();

        // Note 62 is a D, the note of this slot.
        if (block == 1)
            midi.addEvent (juce::MidiMessage::noteOn (1, 62, 1.0f), 0);

        plugin->processBlock (audio, midi);
    }

    // The audio side has chosen the slot; the tick brings that to the editor.
    tick();
    EXPECT_EQ (values(), ramp);
    EXPECT_EQ (selected(), second.id);
    // The second label belongs to the flash and is gone after the ticks below.
    EXPECT_EQ (findLabels (second, "D").size(), 2u);
    savePicture (*editor, "palette-midi", 2);

    for (int i = 0; i < 24; ++i)
        tick();

    EXPECT_EQ (findLabels (second, "D").size(), 1u);

    // A filled slot tells of its own target, an empty one of the palette's
    show (ModrixId::Pan);
    EXPECT_TRUE (slot (user0, 1).getTip().contains ("Volume (mid band)"));
    EXPECT_TRUE (slot (user0, 2).getTip().contains ("Pan (mid band)"));
    EXPECT_TRUE (slot (user0, 2).getTip().contains ("D#"));
}

TEST_F (WavePalette, tellsTheHostOfTheUserWavesAndOpensTheMidiSetup)
{
    const auto index = editor->getControlParameterIndex (slot (user0, 3));
    ASSERT_GE (index, 0);
    // A factory slot has no parameter the host could know.
    EXPECT_EQ (editor->getControlParameterIndex (slot (1, 3)), -1);

    user.click ({ palette(), 1028, 8 });
    EXPECT_TRUE (readDialog().contains ("MIDI"));
}

TEST_F (WavePalette, favoriteThatChangesElsewhereIsShownAndDeselectedWhereItDiffers)
{
    auto& low = state.volume.bands[Band::Low].volume.lfo;
    clickOn ("Favorites");
    start (ramp);
    user.click (slot (favorite, 2));

    ASSERT_NE (favorites.getFavorite (ModrixId::Volume, 2), nullptr);
    EXPECT_TRUE (favorites.getFavorite (ModrixId::Volume, 2)->hasSamePoints (wave()));
    EXPECT_EQ (selected(), (SelectedWaveId { favorite, 2 }));

    // The low band gets another wave but points to the same favorite as the selected mid band.
    // When that wave is written into the slot, the mark stays right for the low band and turns
    // wrong for the mid band, which still plays the ramp.
    low.wave.setPoints (flat);
    low.selectedWaveButton.setValue (selected());
    favorites.setFavorite (ModrixId::Volume, 2, &low.wave);
    EXPECT_EQ (selected(), SelectedWaveId());
    EXPECT_EQ (low.selectedWaveButton.value.group, favorite);

    user.click (slot (favorite, 2));
    EXPECT_EQ (values(), flat);

    chooseBelow (slot (favorite, 2), remove);
    EXPECT_FALSE (favorites.getFile (ModrixId::Volume, 2).exists());
    EXPECT_FALSE (slot (favorite, 2).hasWave());
    // Deleting the favorite clears the mark in the band that isn't shown, too.
    EXPECT_EQ (low.selectedWaveButton.value, SelectedWaveId());
}

TEST_F (WavePalette, favoriteThatCannotBeWrittenIsReported)
{
    const auto file = favorites.getFile (ModrixId::Volume, 0);
    // Creating a child turns the path of the favorite into a folder, so no file can be written
    // there.
    ASSERT_TRUE (file.getChildFile ("in the way").create());

    clickOn ("Favorites");
    user.click (slot (favorite, 0));
    EXPECT_TRUE (readDialog().contains (file.getFileName()));
    // The folder isn't empty, so it has to be deleted with what is in it.
    file.deleteRecursively();
}

TEST_F (WavePalette, thumbnailKeepsASpikeThatIsNarrowerThanAPixel)
{
    // The spike is 4 of 8192 units wide, less than a pixel in any picture under 2048 pixels.
    // Reading the wave once per pixel could step over it.
    start ({ { 0, -1, 3 }, { 4030, -1, 3 }, { 4032, 1, 3 }, { 4034, -1, 3 } });
    user.click (slot (user0, 0));

    const auto picture = takePicture (*findAll<WaveElement> (slot (user0, 0)).at (0));
    EXPECT_GT (picture.getPixelAt (25, 6).getAlpha(), 100);
    // Five pixels to the left the top is empty and the line runs along the bottom, so the spike
    // hasn't been smeared out.
    EXPECT_EQ (picture.getPixelAt (20, 6).getAlpha(), 0);
    EXPECT_GT (picture.getPixelAt (20, 17).getAlpha(), 100);
}
