/*
 * Keeps one waiting wave request for each LFO of a module, where a newer request for the same LFO
 * replaces the older one, and copies the user wave's points only once the waiting requests are
 * applied.
 */
#include "audio/WaveSet.h"

WaveSet::WaveSet (PluginState& audioState, ModrixId id) : state (audioState)
{
    for (const auto& section : getModrixConfig (id).sections)
        for (int band = 0; band < numOptions<Defs::Band>; ++band)
        {
            const SectionId sectionId { id, section.localSectionIndex };
            entries.push_back ({ Defs::Band (band), section.localSectionIndex,
                                 state.getSectionState (sectionId, Defs::Band (band)).lfo });
        }
}

void WaveSet::requestWave (Defs::Band band, int localSectionIndex, SelectedWaveId button,
                           bool selectsButton)
{
    // Relies on the order in which the constructor fills the list, sections outside and bands
    // inside: with 3 bands, band 1 of section 2 is entry 7.
    auto& entry = entries[size_t (localSectionIndex * numOptions<Defs::Band> + int (band))];

    if (button == entry.requested)
        return; // also what apply sets off

    const auto isWave =
        button.group >= 0 && button.localIndex >= 0 && button.group != SelectedWaveId::favorites;
    entry.requested = isWave ? button : SelectedWaveId();
    entry.selectsButton = selectsButton;
}

void WaveSet::apply (Entry& entry)
{
    if (entry.requested.group == SelectedWaveId::userWaves)
        if (const auto* userWave = state.getUserWave (entry.requested.localIndex))
            if (! entry.lfo.wave.hasSamePoints (userWave->waveStateModel))
                entry.lfo.wave.setFrom (userWave->waveStateModel);

    if (entry.selectsButton)
        entry.lfo.selectedWaveButton.setValue (entry.requested);

    // Cleared last, so that a request for the same button, set off by the lines above, still
    // matches and is ignored.
    entry.requested = {};
}
