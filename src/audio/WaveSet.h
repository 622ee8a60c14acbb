#pragma once

#include "pluginstate/PluginState.h"

/** Gives the LFOs of a module the waves of other buttons, when the host or a MIDI note asks for it.
    They play them from the module's next block on. Belongs to the audio thread. */
struct WaveSet
{
    WaveSet (PluginState& audioState, ModrixId id);

    /** Who asks for a factory wave has given the LFO its points already.

        @param selectsButton  the LFO's own button follows */
    void requestWave (Defs::Band band, int localSectionIndex, SelectedWaveId button,
                      bool selectsButton);

    /** Calls lfoChanged (band, localSectionIndex) for every LFO that got a wave. */
    template <typename Call>
    void applyPendingWaves (Call lfoChanged)
    {
        for (auto& entry : entries)
            if (! (entry.requested == SelectedWaveId()))
            {
                apply (entry);
                lfoChanged (entry.band, entry.localSectionIndex);
            }
    }

private:
    struct Entry
    {
        Defs::Band band;
        int localSectionIndex;
        ModrixLfoState& lfo;
        SelectedWaveId requested {};
        bool selectsButton = false;
    };

    void apply (Entry& entry);

    PluginState& state;
    std::vector<Entry> entries;
};
