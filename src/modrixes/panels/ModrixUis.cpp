/*
 * Creates a module's panel by using its id as an index into a table of factories, whose order must
 * match ModrixId since the assertion compares just the counts.
 */
#include "modrixes/panels/ModrixUis.h"

std::unique_ptr<ModrixUi> createModrixUi (ModrixId id, const ModrixUiContext& context)
{
    // By module id
    constexpr ModrixUiFactory* factories[] = {
        createTimeUi,         createCrushUi,  createFilterUi,   createPanUi,
        createReverbUi,       createVolumeUi, createDelayUi,    createWidthUi,
        createNoiseUi,        createDriveUi,  createDynamicsUi, createLiquidUi,
        createOscilloscopeUi, createShiftUi,  createLimiterUi,  createPitchUi,
    };
    static_assert (std::size (factories) == numOptions<ModrixId>);

    return factories[size_t (id)](context);
}
