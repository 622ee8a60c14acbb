/*
 * Checks both directions of the tie between an LFO's selected wave button and the host's automated
 * one, and that a button is let go when the user wave behind it is edited.
 */
#include "pluginstate/WaveButtons.h"

#include <gtest/gtest.h>

TEST (WaveButtons, followTheHostsParameterAndSetIt)
{
    const Preferences preferences { "TremloxTests" };
    PluginState state { preferences };
    const auto links = linkWaveButtons (state);
    auto& lfo = state.volume.bands[Defs::Band::Mid].volume.lfo;
    const auto getButtons = [&lfo] {
        const auto [group, index] = lfo.selectedWaveButton.value;
        return std::array { group, index, int (lfo.automatedWaveButton.value) };
    };

    // The host's number counts from 1, with 0 for None: 3 selects index 2 of group 0, and
    // selecting index 4 gives 5.
    lfo.automatedWaveButton.setValue (Defs::AutomatedWaveButton (3));
    EXPECT_EQ (getButtons(), (std::array { 0, 2, 3 }));
    lfo.automatedWaveButton.setValue (Defs::AutomatedWaveButton::None);
    EXPECT_EQ (getButtons(), (std::array { -1, 0, 0 }));
    lfo.selectedWaveButton.setValue ({ 0, 4 });
    EXPECT_EQ (getButtons(), (std::array { 0, 4, 5 }));
    lfo.selectedWaveButton.setValue ({ 7, 1 }); // no user wave
    EXPECT_EQ (getButtons(), (std::array { 7, 1, 0 }));
}

TEST (WaveButtons, areLeftWhenTheirUserWaveChanges)
{
    const Preferences preferences { "TremloxTests" };
    PluginState state { preferences };
    const auto releases = releaseWaveButtons (state);
    auto& first = state.volume.bands[Defs::Band::Mid].volume.lfo.selectedWaveButton;
    auto& second = state.pitch.bands[Defs::Band::High].formant.lfo.selectedWaveButton;
    first.setValue ({ 0, 2 });
    second.setValue ({ 0, 3 });

    // An edit of wave 2 resets the button that shows index 2 and leaves the one at 3. A change
    // that comes with a load resets nothing.
    state.userWaves[2].waveStateModel.addPoint ({ 0, 1, 1 });
    EXPECT_EQ (first.value, SelectedWaveId());
    EXPECT_EQ (second.value, (SelectedWaveId { 0, 3 }));

    state.userWaves[3].waveStateModel.applyFrom (WaveStateModel(), { Zone::Load });
    EXPECT_EQ (second.value, (SelectedWaveId { 0, 3 })); // the document knows its buttons
}
