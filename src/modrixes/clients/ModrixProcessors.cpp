/*
 * Makes the processor for a module id by looking up its factory in a table.
 */
#include "modrixes/clients/ModrixProcessors.h"

std::unique_ptr<ModrixProcessor> createModrixProcessor (ModrixId id, const ModrixContext& context)
{
    constexpr std::pair<ModrixId, ModrixProcessorFactory*> factories[] = {
        { ModrixId::Time, createTimeProcessor },
        { ModrixId::Pitch, createPitchProcessor },
        { ModrixId::Drive, createDriveProcessor },
        { ModrixId::Noise, createNoiseProcessor },
        { ModrixId::Filter, createFilterProcessor },
        { ModrixId::Liquid, createLiquidProcessor },
        { ModrixId::Crush, createCrushProcessor },
        { ModrixId::Volume, createVolumeProcessor },
        { ModrixId::Pan, createPanProcessor },
        { ModrixId::Reverb, createReverbProcessor },
        { ModrixId::Width, createWidthProcessor },
        { ModrixId::Dynamics, createDynamicsProcessor },
        { ModrixId::Oscilloscope, createOscilloscopeProcessor },
    };
    // A module added to modrixOrder without a factory stops the build here. Only the numbers are
    // compared, not the ids.
    static_assert (std::size (factories) == std::size (modrixOrder));

    for (const auto& [factoryId, create] : factories)
        if (factoryId == id)
            return create (context);

    // Only an id that the table lacks gets this far, so callers must expect null for it.
    return nullptr;
}
