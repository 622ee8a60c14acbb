/*
 * Brings a loaded state into agreement with itself, with the wave palette and with the host.
 * makeConsistent first goes through the LFOs of the visible modules, where followSelectedButton
 * compares the wave with the selected button. It then repairs the selected section and the order
 * of modules, and finally clears what doesn't apply. All changes are made in the loaded tree
 * itself.
 */
#include "product/StateConsistency.h"

#include "core/HostInfo.h"
#include "definitions/FactoryWaves.h"
#include "pluginstate/PluginState.h"
#include "resources/FavoriteWaves.h"
#include "resources/WaveStateModelCache.h"

namespace
{
void updateWave (ModrixLfoState& lfo, const WaveStateModel& wave)
{
    if (! lfo.wave.hasSamePoints (wave))
        lfo.wave.setFrom (wave);
}

/** The wave palette's buttons can have changed since the document was saved. */
void followSelectedButton (PluginState& state, SectionId section, ModrixLfoState& lfo,
                           FavoriteWaves& favorites)
{
    const auto [group, index] = lfo.selectedWaveButton.value;
    // Cleared for any kind of button. Only a user wave that is found sets it again, counted from
    // one: index 0 becomes button 1.
    lfo.automatedWaveButton.setValue (Defs::AutomatedWaveButton::None);

    if (group == SelectedWaveId::userWaves)
    {
        // Here the button wins: the LFO takes over the user wave as it is now. If that wave is
        // gone, the LFO keeps its points and its selection.
        if (const auto* userWave = state.getUserWave (index))
        {
            updateWave (lfo, userWave->waveStateModel);
            lfo.automatedWaveButton.setValue (Defs::AutomatedWaveButton (index + 1));
        }
    }
    else if (group == SelectedWaveId::favorites)
    {
        // Here the wave wins: if the favourite is missing or has other points, the LFO keeps its
        // wave and just loses the selection.
        const auto favorite = favorites.getFavorite (section.modrixId, index);

        if (favorite == nullptr || ! lfo.wave.hasSamePoints (*favorite))
            lfo.selectedWaveButton.setValue ({});
    }
    else if (const auto* factoryWave = findFactoryWave (section.modrixId, section.localSectionIndex,
                                                        std::max (group, 0) - 1, index))
    {
        // The lookup counts groups from zero, so group 1 was searched as 0, and 0 or less as -1.
        // An LFO without points is filled from the file; one with other points keeps them and is
        // deselected.
        const auto& wave = getCachedWave (*factoryWave->file);

        // Factory waves change between versions of the program; a project sounds as it did
        if (lfo.wave.getPoints().empty())
            updateWave (lfo, wave);
        else if (! lfo.wave.hasSamePoints (wave))
            lfo.selectedWaveButton.setValue ({});
    }
}
} // namespace

void makeConsistent (PluginState& loaded, const HostInfo& host, FavoriteWaves& favorites)
{
    const auto visibleModules = loaded.getVisibleModules();

    for (auto id : visibleModules)
        for (int band = 0; band < numOptions<Defs::Band>; ++band)
            for (auto* section : loaded.getModrix (id).getBand (band)->sections)
                followSelectedButton (loaded, section->sectionId, section->lfo, favorites);

    // A selection in a hidden module moves to section 0 of the first visible one, or of Time when
    // none is visible.
    if (std::find (visibleModules.begin(), visibleModules.end(),
                   loaded.selectedSection.value.modrixId) == visibleModules.end())
        loaded.selectedSection.setValue (
            { visibleModules.count > 0 ? *visibleModules.begin() : ModrixId::Time, 0 });

    loaded.arrangeModules (visibleModules);
    loaded.updateMidiTriggeringActive();
    loaded.updateAudioTriggeringActive();

    // What the host itself loads keeps its sidechain displays; in Logic, a state from another
    // requester has them switched off.
    if (host.isLogic && loaded.metaData.requester.value != LoadingRequester::Daw)
    {
        loaded.volume.showSidechain.setValue (false);
        loaded.oscilloscope.showSidechain.setValue (false);
    }

    // A hidden Reverb names no impulse response in any band, whatever the document said.
    if (! loaded.reverb.VISIBLE.value)
        for (auto& band : loaded.reverb.bands)
            band.impulseResponseFile.setValue (noImpulseResponse);
}
