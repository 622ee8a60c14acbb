/*
 * Supplies the Dynamics module's panel, which overrides nothing but the wave display, with the
 * kind that shows levels; createDynamicsUi() hands it out as a plain ModrixUi.
 */
#include "modrixes/panels/ModrixUis.h"

namespace
{
/** Its controls are those of its envelope follower. */
struct DynamicsModrixUi : ModrixUi
{
    explicit DynamicsModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Dynamics, uiContext)
    {
    }

    std::unique_ptr<ModrixWaveUi> createWaveUi() override
    {
        return std::make_unique<ModrixWaveUi> (*this, ModrixWaveUi::Kind::Levels);
    }
};
} // namespace

std::unique_ptr<ModrixUi> createDynamicsUi (const ModrixUiContext& context)
{
    return std::make_unique<DynamicsModrixUi> (context);
}
