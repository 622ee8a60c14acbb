/*
 * Keeps the two forms of an LFO's wave button in step: the selected one, a group with an index,
 * and the automated one, a single number. linkWaveButtons() couples them in both directions, and
 * releaseWaveButtons() clears the selection once the user wave behind it changes. The listeners
 * refer to the state they were made for, so they must not outlive it.
 */
#include "pluginstate/WaveButtons.h"

template <typename Call>
static void forEachLfo (PluginState& state, Call call)
{
    for (auto id : modrixOrder)
        for (int band = 0; band < numOptions<Defs::Band>; ++band)
            for (auto* section : state.getModrix (id).getBand (band)->sections)
                call (section->lfo);
}

StateListeners linkWaveButtons (PluginState& audioState)
{
    using Button = Defs::AutomatedWaveButton;
    StateListeners listeners;

    forEachLfo (audioState, [&] (ModrixLfoState& lfo) {
        const auto automate = [&lfo] (StateUpdateContext context, StateModel&) {
            const auto [group, index] = lfo.selectedWaveButton.value;

            // Loads are skipped in both directions, so the two buttons stay as the load wrote
            // them.
            if (context.zone == Zone::Load)
                return;
            // Number 0 means no button, so user wave 2 becomes number 3, and the listener below
            // turns 3 back into index 2.
            if (group == 0 && index >= 0)
                lfo.automatedWaveButton.setValue (Button (index + 1));
            else if (group > 0 && index >= 0) // it is no user wave, but it stays selected
                lfo.automatedWaveButton.setValue (
                    Button::None, StateUpdateContext().with (StateUpdateContext::derived));
            else
                lfo.automatedWaveButton.setValue (Button::None);
        };
        const auto select = [&lfo] (StateUpdateContext context, StateModel&) {
            const auto number = int (lfo.automatedWaveButton.value);

            // For a factory wave the listener above sets None with the derived mark. Without the
            // test for it, that None would come back here and clear the selection.
            if (context.zone != Zone::Load && ! context.has (StateUpdateContext::derived))
                lfo.selectedWaveButton.setValue (number == 0 ? SelectedWaveId()
                                                             : SelectedWaveId { 0, number - 1 });
        };
        listeners.push_back (std::make_unique<StateListener> (lfo.selectedWaveButton, automate));
        listeners.push_back (std::make_unique<StateListener> (lfo.automatedWaveButton, select));
    });

    return listeners;
}

StateListeners releaseWaveButtons (PluginState& messageState)
{
    StateListeners listeners;

    // The index is captured by value, as the listener runs long after the loop.
    for (int i = 0; i < messageState.userWaves.getNumChildren(); ++i)
        listeners.push_back (std::make_unique<StateListener> (
            messageState.userWaves[i].waveStateModel,
            [&messageState, i] (StateUpdateContext context, StateModel&) {
                const SelectedWaveId button { SelectedWaveId::userWaves, i };

                // A load may change waves too, but the selections it brings must survive.
                if (context.zone != Zone::Load)
                    forEachLfo (messageState, [&] (ModrixLfoState& lfo) {
                        if (lfo.selectedWaveButton.value == button)
                            lfo.selectedWaveButton.setValue ({});
                    });
            }));

    return listeners;
}
