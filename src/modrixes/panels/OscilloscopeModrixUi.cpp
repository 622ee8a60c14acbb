/*
 * Makes the oscilloscope's panel, kept at full size, whose display is marked for rebuilding when
 * the trigger's setup appears or goes, because the display reads that flag just once, in its
 * constructor.
 */
#include "modrixes/panels/ModrixUis.h"
#include "modrixes/panels/OscilloscopeModrixWaveUi.h"

namespace
{
struct OscilloscopeModrixUi : ModrixUi
{
    explicit OscilloscopeModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Oscilloscope, uiContext)
    {
        setWaveFullSize (true);
        alwaysFullSize = true;

        // The display makes room for the trigger panel
        listenTo (state.audioTriggering.setupIsVisible, [this] (auto) { waveDirty = true; });
    }

    std::unique_ptr<ModrixWaveUi> createWaveUi() override
    {
        return std::make_unique<OscilloscopeModrixWaveUi> (*this);
    }
};
} // namespace

std::unique_ptr<ModrixUi> createOscilloscopeUi (const ModrixUiContext& context)
{
    return std::make_unique<OscilloscopeModrixUi> (context);
}
