/*
 * Renders the waves of the modules in the chain into tables and drops the tables of the others.
 * provideWaveTables puts one listener on each module that isn't a tool, and on its visibility.
 * When that listener lets a change through, provideTables visits every section of every band and
 * clears its tables, renders them with createTables or leaves them alone.
 */
#include "pluginstate/ModuleWaves.h"

#include "pluginstate/WaveTables.h"

namespace
{
std::shared_ptr<WaveTables> createTables (const ModrixSection& section, const WaveStateModel& wave)
{
    auto tables = std::make_shared<WaveTables>();
    tables->floorPoints = section.splitsLfoMarks;
    // Sections of Time and Volume get hard corners even where they don't split their marks. The
    // floor points depend on the split alone.
    tables->hardCorners = section.splitsLfoMarks || section.modrixId == ModrixId::Time ||
                          section.modrixId == ModrixId::Volume;
    tables->render (wave);
    tables->source = wave.data;
    return tables;
}

/** Changes of their own, so that they follow a load: before it they would meet the old waves. */
void provideTables (ModrixStateBase& modrix, bool isLoaded)
{
    for (int band = 0; band < numOptions<Defs::Band>; ++band)
        for (const auto& section : getModrixConfig (modrix.modrixId).sections)
        {
            auto& lfo = modrix.getBand (band)->sections[size_t (section.localSectionIndex)]->lfo;

            // Tables of a module outside the chain are released. Within it, a change that is no
            // load renders only where tables are missing.
            if (! modrix.VISIBLE.value)
                lfo.waveData.setValue (nullptr);
            else if (lfo.waveData.object == nullptr || (isLoaded && lfo.wave.isNotFlat()))
                lfo.waveData.setValue (createTables (section, lfo.wave));
        }
}
} // namespace

StateListeners provideWaveTables (PluginState& messageState)
{
    StateListeners listeners;

    for (auto id : modrixOrder)
    {
        if (getModrixConfig (id).isTool)
            continue;

        auto& modrix = messageState.getModrix (id);

        // A load has brought the waves only when it tells the module itself
        listeners.push_back (std::make_unique<StateListener> (
            modrix, [&modrix] (StateUpdateContext context, StateModel& changed) {
                // In a load the report of the switch is passed over and that of the module does
                // the work. Outside a load either will do.
                if (&changed == &modrix || context.zone != Zone::Load)
                    provideTables (modrix, context.zone == Zone::Load);
            }));
        // The switch needs the same listener, so that showing or hiding a module takes effect
        // without a load. back() is this module's listener only after the push above.
        modrix.VISIBLE.addListener (*listeners.back());
    }

    return listeners;
}
