/*
 * Covers the two views of the module chain: the screen whose tiles add modules, and the line of
 * buttons that selects, reorders, switches and removes them. Gestures go through the simulated
 * mouse, mostly followed by a tick, and results are read from the chain, the selected section and
 * the panel shown. Both views must also follow changes from elsewhere, such as a load, even in the
 * middle of a drag or a fade.
 */
#include "editor/ChainFixture.h"
#include "product/AudioProcessor.h"
#include "ui/menus/MainMenu.h"

namespace
{
using Id = ModrixId;
using Chain = std::vector<Id>;

// Tiles stand in rows of four, 209 apart across and 153 down: index 4 gives 114 + 0 * 209 and 100
// + 1 * 153, the first tile of the second row. Modules from index 11 on lie outside this grid.
struct ModrixScreens : ChainFixture
{
    /** By its place among the effects. */
    Spot tile (int index) { return { screen(), 114 + index % 4 * 209, 100 + index / 4 * 153 }; }

    // Looks for a label with exactly this text and returns the control around it, or null if there
    // is no such label.
    ClickControl* findButton (const juce::String& text)
    {
        for (auto* label : findAll<LabelElement> (screen()))
            if (label->getText() == text)
                return label->findParentComponentOfClass<ClickControl>();

        return nullptr;
    }

    // Null when a click there would reach no control, which is how the tests see that the button
    // is absent.
    ClickControl* findCloseButton() { return findAt (1040 - 15, 92 + 12); }
};

struct ModrixLines : ChainFixture
{
    // The pointer has to rest on the module's button first; a click that comes at once removes
    // nothing.
    void remove (Id id)
    {
        user.moveTo (button (id));
        clickAndTick (button (id).removeButton);
    }
};
} // namespace

TEST_F (ModrixScreens, stayUntilTheChainHasAModule)
{
    EXPECT_TRUE (screen().isShowing());
    EXPECT_FALSE (line().addButton.isVisible());
    EXPECT_EQ (findCloseButton(), nullptr);
    // An empty spot of the screen. Clicking it closes the screen only once the chain has a module.
    clickAndTick ({ screen(), 700, 20 });
    EXPECT_TRUE (screen().isVisible());

    user.moveTo (tile (4));
    EXPECT_EQ (getTip(), "Add the Filter Module.");
    clickAndTick (tile (4));
    EXPECT_EQ (getChain(), Chain { Id::Filter });
    EXPECT_TRUE (state.filter.on.get());
    EXPECT_FALSE (screen().isVisible());
    EXPECT_EQ (panel().modrixId, Id::Filter);

    // Opened again while it is still fading
    clickAndTick (line().addButton);
    // Jumps to the end of every running animation. A fade-out left over from the closing would
    // hide the screen here.
    juce::Desktop::getInstance().getAnimator().cancelAllAnimations (true);
    EXPECT_TRUE (screen().isVisible());
    EXPECT_EQ (screen().getAlpha(), 1);
    clickAndTick ({ screen(), 700, 20 });
    EXPECT_FALSE (screen().isVisible());

    // Now the fade-out is complete before the screen is opened again, so its opacity has to be
    // restored.
    juce::Desktop::getInstance().getAnimator().cancelAllAnimations (true);
    clickAndTick (line().addButton);
    EXPECT_EQ (screen().getAlpha(), 1);
    ASSERT_NE (findCloseButton(), nullptr);
    clickAndTick (*findCloseButton());
    EXPECT_FALSE (screen().isVisible());
}

TEST_F (ModrixScreens, addEachModuleByItsTileAndShowItsDefaultSection)
{
    for (int i = 0; i < int (std::size (modrixOrder)); ++i)
    {
        const auto id = modrixOrder[i];
        // The first 11 modules have tiles in the grid; the others stand in a column at 950, so
        // index 12 is at 100 + 1 * 153.
        clickAndTick (i < 11 ? tile (i) : Spot { screen(), 950, 100 + (i - 11) * 153 });

        ASSERT_EQ (getChain().back(), id);
        EXPECT_EQ (panel().modrixId, id);
        EXPECT_EQ (wave().section.localSectionIndex, getModrixConfig (id).defaultSection);
        EXPECT_EQ (state.getModrix (id).perModrixPresetName.get(), "");
        // Up to 11 modules leave room for buttons of 87; the twelfth makes them shrink to 79.
        EXPECT_EQ (button (Id::Time).getWidth(), i < 11 ? 87 : 79);

        // The add button disappears with Oscilloscope, the last to be added, when nothing is left
        // to add.
        ASSERT_EQ (line().addButton.isVisible(), id != Id::Oscilloscope);

        if (line().addButton.isVisible())
            clickAndTick (line().addButton);
    }

    EXPECT_EQ (button (Id::Oscilloscope).getBounds(), juce::Rectangle (972, 0, 64, 48));
}

TEST_F (ModrixScreens, goBackToAModuleOfTheChainAndLeaveItAsItIs)
{
    add ({ Id::Volume, Id::Filter });
    // Section 1 is selected before leaving Filter, so that coming back can be told from a fresh
    // selection.
    state.selectedSection.setValue ({ Id::Filter, 1 });
    clickAndTick (button (Id::Volume));
    state.filter.bands[Defs::Band::Mid].mix.setValue (0.25f);

    clickAndTick (line().addButton);
    // Filter is in the chain already: its tile must only select it, with the section it had and
    // the changed mix untouched.
    clickAndTick (tile (4));
    EXPECT_EQ (state.selectedSection.value, (SectionId { Id::Filter, 1 }));
    EXPECT_EQ (state.filter.bands[Defs::Band::Mid].mix.value, 0.25f);

    // A pointer resting on a tile could alter the control states read below.
    user.leave();
    screen().setVisible (true);
    EXPECT_EQ (findButton ("Filter")->getControlState(), ControlState::On);
    EXPECT_EQ (findButton ("Pan")->getControlState(), ControlState::Normal);

    // The quick presets of a module in the chain let the click through to its tile
    clickAndTick (*findButton ("Trim"));
    // Loading Trim would have set "2", as the next test shows.
    EXPECT_EQ (state.volume.loadedPerModrixPresetHash.get(), "0");
    EXPECT_EQ (panel().modrixId, Id::Volume);
}

TEST_F (ModrixScreens, addAModuleWithAQuickPresetAndResetItFromTheMenu)
{
    EXPECT_FALSE (getMainMenuItems().joinIntoString ("|").contains ("Reset "));

    // One click on a quick preset both adds its module and loads the preset.
    clickAndTick (*findButton ("Trim"));
    EXPECT_EQ (state.volume.loadedPerModrixPresetHash.get(), "2");

    add ({ Id::Dynamics, Id::Pan });
    clickAndTick (button (Id::Dynamics));
    auto& mix = state.dynamics.bands[Defs::Band::Mid].mix;
    const auto usual = mix.value;
    mix.setValue (0.25f);
    // Differs from what adding a module sets, so a reset that reached beyond the Compressor would
    // show.
    state.pan.on.setValue (false);

    user.click (editor->mainScreen->mainMenu);
    ASSERT_TRUE (user.chooseMenuItem ("Reset Compressor"));
    ASSERT_TRUE (user.chooseMenuItem ("Init"));

    EXPECT_EQ (mix.value, usual);
    EXPECT_EQ (state.dynamics.perModrixPresetName.get(), "Comp Init");
    EXPECT_EQ (getChain(), (Chain { Id::Volume, Id::Dynamics, Id::Pan }));
    EXPECT_FALSE (state.pan.on.get());
}

TEST_F (ModrixScreens, followLoadsAndGiveWayToTheTriggerPanel)
{
    const auto empty = save();
    add ({ Id::Pan, Id::Time });
    const auto filled = save();

    load (empty);
    EXPECT_TRUE (screen().isVisible());
    EXPECT_FALSE (button (Id::Pan).isVisible());

    load (filled);
    EXPECT_FALSE (screen().isVisible());
    EXPECT_EQ (button (Id::Time).getX(), 93);
    EXPECT_EQ (button (Id::Time).getControlState(), ControlState::On);

    // Opened on purpose, so that the trigger panel has a visible screen to replace.
    clickAndTick (line().addButton);
    triggerByAudio();
    state.audioTriggering.setupIsVisible.setValue (true);
    EXPECT_FALSE (screen().isVisible() || line().isVisible());

    // A new editor must take the hidden line from the state, without any change to react to.
    openEditor();
    EXPECT_FALSE (line().isVisible());
    state.audioTriggering.setupIsVisible.setValue (false);
    EXPECT_TRUE (line().isVisible());
}

TEST_F (ModrixLines, reorderTheChainWhileAButtonIsDragged)
{
    add ({ Id::Time, Id::Drive, Id::Dynamics });
    auto& dragged = button (Id::Time);

    user.press (dragged);
    // The button starts at 3. A move of 44 isn't enough to change places, but 46 in all is, and
    // the dragged button stays with the pointer at 3 + 46 = 49.
    user.moveBy (44, 0);
    EXPECT_EQ (getChain().front(), Id::Time);
    user.moveBy (2, 0);
    EXPECT_EQ (getChain(), (Chain { Id::Drive, Id::Time, Id::Dynamics }));
    EXPECT_EQ (dragged.getX(), 49);
    EXPECT_EQ (button (Id::Drive).getX(), 3);

    // Far beyond the end the button stops at 166, and on release it settles in its place at 160.
    user.moveBy (500, 0);
    EXPECT_EQ (dragged.getX(), 166);
    user.release();
    EXPECT_EQ (dragged.getX(), 160);
    EXPECT_EQ (state.selectedSection.value.modrixId, Id::Time);

    juce::AudioBuffer<float> block (4, 64);
    juce::MidiBuffer midi;
    block.clear();
    plugin->prepareToPlay (48000, 64);
    // The audio side is asked only after a block, in which it can take up the new order.
    plugin->processBlock (block, midi);
    const auto heard =
        static_cast<AudioProcessor&> (*plugin).instance.audioState.getVisibleModules();
    EXPECT_EQ (Chain (heard.begin(), heard.end()), (Chain { Id::Drive, Id::Dynamics, Id::Time }));

    user.press (dragged);
    // From 160 this would lead to -30, so the button is held at 0.
    user.moveBy (-190, 0);
    EXPECT_EQ (dragged.getX(), 0);
    EXPECT_EQ (getChain(), (Chain { Id::Time, Id::Drive, Id::Dynamics }));
    user.release();
}

TEST_F (ModrixLines, keepTheOrderForAShakyClickBehindTheNarrowButtons)
{
    const Chain chain { Id::Dynamics, Id::Oscilloscope, Id::Volume, Id::Pan };
    add ({ Id::Dynamics, Id::Oscilloscope, Id::Volume, Id::Pan });

    for (const auto id : chain)
    {
        // Two pixels either way are still a click, also next to buttons of another width.
        for (const auto shake : { -2, 2 })
        {
            user.press (button (id));
            user.moveBy (shake, 0);
            user.release();
            ASSERT_EQ (getChain(), chain);
        }
    }

    user.press (button (Id::Volume));
    // Here 40 is enough, though 44 wasn't for Time and Drive: the Oscilloscope's button is
    // narrower, so its middle is reached sooner.
    user.moveBy (-40, 0);
    user.release();
    EXPECT_EQ (getChain(), (Chain { Id::Dynamics, Id::Volume, Id::Oscilloscope, Id::Pan }));
}

TEST_F (ModrixLines, closeTheLibraryForAModuleOrForTheirScreen)
{
    add ({ Id::Time, Id::Drive });
    auto& library = *editor->libraryView;

    library.setVisible (true);
    clickAndTick (button (Id::Time));
    EXPECT_FALSE (library.isVisible());
    EXPECT_TRUE (panel().isShowing());

    // The add button is hidden while the screen shows, but with the library open it must work
    // again, as the way back to the screen.
    screen().setVisible (true);
    EXPECT_FALSE (line().addButton.isVisible());
    library.setVisible (true);
    clickAndTick (line().addButton);
    EXPECT_TRUE (screen().isShowing());
}

TEST_F (ModrixLines, switchAModuleWithoutSelectingIt)
{
    add ({ Id::Time, Id::Drive });
    auto& power = button (Id::Time).powerButton;
    EXPECT_FALSE (power.isVisible());

    user.moveTo (button (Id::Time));
    clickAndTick (power);
    EXPECT_FALSE (state.time.on.get());
    EXPECT_EQ (panel().modrixId, Id::Drive);
    // The look depends on the pointer too: 2 while it is over the module, 0 after it has left,
    // with the module off both times.
    EXPECT_EQ (button (Id::Time).getLookIndex(), 2);

    user.moveTo (button (Id::Drive));
    EXPECT_FALSE (power.isVisible());
    EXPECT_EQ (button (Id::Time).getLookIndex(), 0);
}

TEST_F (ModrixLines, removeOnlyByADeliberateClickAndSelectTheNextModule)
{
    add ({ Id::Time, Id::Drive, Id::Pan });
    clickAndTick (button (Id::Pan).removeButton); // at once
    // Proves that the click did reach the button, so the unchanged chain isn't due to a miss.
    ASSERT_EQ (button (Id::Pan).removeButton.getMouseState(), MouseState::Over);
    EXPECT_EQ (getChain().size(), 3u);

    remove (Id::Pan);
    // Pan was the last in the chain, so the next module is the first one again.
    EXPECT_EQ (panel().modrixId, Id::Time);

    // The next button slides under the pointer
    user.moveTo (button (Id::Time));
    // The first click removes Time and brings Drive under the pointer; the second must not remove
    // Drive as well.
    user.doubleClick (button (Id::Time).removeButton);
    tick();
    EXPECT_EQ (getChain(), Chain { Id::Drive });
    EXPECT_EQ (panel().modrixId, Id::Drive);

    remove (Id::Drive);
    EXPECT_TRUE (screen().isVisible());
    EXPECT_EQ (state.metaData.programName.get(), "Init");
}

TEST_F (ModrixLines, surviveALoadOrTheWindowsEndInMidDrag)
{
    add ({ Id::Pan });
    const auto panAlone = save();
    add ({ Id::Time });

    user.press (button (Id::Time));
    user.moveBy (-5, 0);
    // Takes the dragged module out of the chain. The rest of the drag must neither fail nor select
    // it.
    load (panAlone);
    user.moveBy (-80, 0);
    user.release();
    tick();
    EXPECT_EQ (panel().modrixId, Id::Pan);

    screen().setVisible (true);
    user.press (button (Id::Pan));
    user.moveBy (20, 0); // the screen begins to fade
    // The button is still down and the fade still running, so both the release and the end of the
    // animation come after their components are gone.
    closeEditor();
    user.release();
    juce::Desktop::getInstance().getAnimator().cancelAllAnimations (true);
}
