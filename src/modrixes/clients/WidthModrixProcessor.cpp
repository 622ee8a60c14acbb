/*
 * Sets the stereo width of each band and then its gain, and shows the result in the width scope
 * through the shared scope processor.
 */
#include "dsp/Control.h"
#include "dsp/Gains.h"
#include "modrixes/clients/VectorScopeModrixProcessor.h"

namespace
{
struct WidthModrixModulation : AudioClient
{
    WidthModrixModulation (ModrixBand& band, WidthModrixBandState& state)
        : width (band.getSection (state.width).value),
          gain (state.gain)
    {
    }

    void process (StereoPort& audio, int n) override
    {
        applyStereoWidth (audio, width, n);
        // The control spans two octaves of gain either way: 0 gives 0.25, 0.5 gives 1 and 1 gives
        // 4.
        applyGain (audio, std::exp2 (4 * limitControl (gain.value) - 2), n);
    }

    const ControlPort& width;
    const FloatState& gain;
};
} // namespace

std::unique_ptr<ModrixProcessor> createWidthProcessor (const ModrixContext& context)
{
    return std::make_unique<VectorScopeModrixProcessor<WidthModrixModulation>> (
        context, context.state.width, context.sharedObjects.widthScope);
}
