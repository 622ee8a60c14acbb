/*
 * Each test puts the plug-in's state into a condition that a loaded document could have, runs
 * makeConsistent on it and checks what was corrected and what was left alone. The rules concern
 * the waves behind the selected buttons, the selected section and the order of the module slots,
 * the sidechain display and the reverb's file. Modules count by their VISIBLE flag, so the tests
 * set it before they expect a module to be treated as part of the chain.
 */
#include "product/StateConsistency.h"

#include "core/HostInfo.h"
#include "definitions/FactoryWaves.h"
#include "pluginstate/PluginState.h"
#include "resources/FavoriteWaves.h"
#include "resources/TestFiles.h"
#include "resources/WaveFile.h"

#include <gtest/gtest.h>

namespace
{
// The state takes the preferences and the favorites take the folder, so each must be declared
// after what it uses.
struct StateConsistency : testing::Test
{
    const Preferences preferences { "TremloxTests" };
    PluginState state { preferences };
    HostInfo host;
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const TestFolder folder;
    FavoriteWaves favorites { folder.path };
};
} // namespace

TEST_F (StateConsistency, wavesFollowTheirButtons)
{
    state.drive.VISIBLE.setValue (true);
    state.userWaves[2].waveStateModel.addPoint ({ 100, 0.5f, 1 });
    const auto factoryWave = readEmbeddedWave (*findFactoryWave (ModrixId::Drive, 0, 4, 5)->file);

    // The third button of group 0 is automated button 3, as automation counts from 1 and uses 0
    // for none. A button without a wave, such as { 0, 70 }, stays selected with no points, while a
    // favorite that is gone loses its selection.
    const struct
    {
        SelectedWaveId button, buttonAfter;
        const WaveStateModel& wave;
        int automatedButton;
    } cases[] = {
        { { 0, 2 }, { 0, 2 }, state.userWaves[2].waveStateModel, 3 },
        { { 5, 5 }, { 5, 5 }, *factoryWave, 0 },
        { { 1000, 1 }, {}, {}, 0 }, // a favorite wave that no longer exists
        { { 0, 70 }, { 0, 70 }, {}, 0 },
        { { 1, 9 }, { 1, 9 }, {}, 0 },
        { {}, {}, {}, 0 },
    };

    for (const auto& c : cases)
    {
        auto& lfo = state.drive.bands[Defs::Band::Low].drive.lfo;
        auto& hidden = state.crush.bands[Defs::Band::Low].bits.lfo;
        // Points that are already there would win over the button, so the wave of the case before
        // has to go first.
        lfo.wave.clear();
        lfo.selectedWaveButton.setValue (c.button);
        // A value that fits none of the cases, so each expected one must really have been written.
        lfo.automatedWaveButton.setValue (Defs::AutomatedWaveButton (8));
        hidden.selectedWaveButton.setValue (c.button);

        makeConsistent (state, host, favorites);
        EXPECT_EQ (lfo.selectedWaveButton.value, c.buttonAfter) << c.button.group;
        EXPECT_TRUE (lfo.wave.hasSamePoints (c.wave)) << c.button.group;
        EXPECT_EQ (int (lfo.automatedWaveButton.value), c.automatedButton) << c.button.group;
        // Crush is not visible, so its LFO must keep the button and get no points.
        EXPECT_EQ (hidden.selectedWaveButton.value, c.button);
        EXPECT_TRUE (hidden.wave.getPoints().empty());
    }
}

// The point does not belong to the wave of button { 5, 5 }. The points are what was heard, so they
// stay and the selection is cleared.
TEST_F (StateConsistency, projectsKeepTheWavesOfOlderVersions)
{
    auto& lfo = state.drive.bands[Defs::Band::Low].drive.lfo;
    state.drive.VISIBLE.setValue (true);
    lfo.wave.addPoint ({ 100, 0.5f, 1 });
    lfo.selectedWaveButton.setValue ({ 5, 5 });

    makeConsistent (state, host, favorites);
    EXPECT_EQ (lfo.wave.getPoints().size(), 1u);
    EXPECT_EQ (lfo.selectedWaveButton.value, SelectedWaveId());
}

// The stored favorite equals the LFO's wave at first. A second point makes them differ, and then
// the selection goes rather than the edited points.
TEST_F (StateConsistency, aFavoriteStaysSelectedWhileItIsTheSameWave)
{
    auto& lfo = state.drive.bands[Defs::Band::Low].drive.lfo;
    state.drive.VISIBLE.setValue (true);
    lfo.wave.addPoint ({ 100, 0.5f, 1 });
    const SelectedWaveId button { SelectedWaveId::favorites, 4 };
    lfo.selectedWaveButton.setValue (button);

    favorites.setFavorite (ModrixId::Drive, 4, &lfo.wave);
    makeConsistent (state, host, favorites);
    EXPECT_EQ (lfo.selectedWaveButton.value, button);

    lfo.wave.addPoint ({ 200, 1, 1 });
    makeConsistent (state, host, favorites);
    EXPECT_EQ (lfo.selectedWaveButton.value, SelectedWaveId());
    EXPECT_EQ (lfo.wave.getPoints().size(), 2u);
}

// With no module visible nothing can be selected. Later Delay is visible too but has no place in
// the chain, so the selection falls back to section 0 of the first slot's module, Width.
TEST_F (StateConsistency, theSelectedSectionIsInTheChain)
{
    const auto getSelected = [this] (SectionId selected) {
        state.selectedSection.setValue (selected);
        makeConsistent (state, host, favorites);
        return state.selectedSection.value;
    };

    EXPECT_EQ (getSelected ({ ModrixId::Filter, 1 }), SectionId());

    state.moduleSlots[0].setValue (ModrixId::Width);
    state.moduleSlots[1].setValue (ModrixId::Filter);
    for (auto id : { ModrixId::Filter, ModrixId::Width, ModrixId::Delay })
        state.getModrix (id).VISIBLE.setValue (true);

    EXPECT_EQ (getSelected ({ ModrixId::Filter, 1 }), (SectionId { ModrixId::Filter, 1 }));
    EXPECT_EQ (getSelected ({ ModrixId::Delay, 1 }), (SectionId { ModrixId::Width, 0 }));

    // Every module has its slot, those of the chain first
    const int slots[] = { 7, 2, 0, 1, 3, 4, 5, 6, 8, 9, 10, 11, 12, 13, 14, 15 };
    for (int i = 0; i < 16; ++i)
        EXPECT_EQ (int (state.moduleSlots[i].value), slots[i]) << i;
}

// Only one of the four combinations hides the sidechain: a preset loaded in Logic. A project from
// the host keeps what it had. The flag is set again in every round because the round before may
// have cleared it.
TEST_F (StateConsistency, newDocumentsHideTheSidechainInLogic)
{
    for (const auto isLogic : { false, true })
        for (const auto requester : { LoadingRequester::Daw, LoadingRequester::PresetManager })
        {
            host.isLogic = isLogic;
            state.metaData.requester.setValue (requester);
            state.volume.showSidechain.setValue (true);
            makeConsistent (state, host, favorites);
            EXPECT_EQ (state.volume.showSidechain.value,
                       ! isLogic || requester == LoadingRequester::Daw);
        }
}

// The name survives while the reverb is visible and is replaced by noImpulseResponse as soon as it
// is hidden.
TEST_F (StateConsistency, aHiddenReverbHoldsNoImpulseResponse)
{
    auto& file = state.reverb.bands[Defs::Band::Low].impulseResponseFile;
    file.setValue ("01 HALL/A.wav");
    state.reverb.VISIBLE.setValue (true);
    makeConsistent (state, host, favorites);
    EXPECT_EQ (file.get(), "01 HALL/A.wav");

    state.reverb.VISIBLE.setValue (false);
    makeConsistent (state, host, favorites);
    EXPECT_EQ (file.get(), noImpulseResponse);
}
