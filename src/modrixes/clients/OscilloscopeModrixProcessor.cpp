#include "modrixes/clients/ModrixProcessors.h"

namespace
{
struct EmptyAudioClient : AudioClient
{
    void process (StereoPort&, int) override {}
};

/** Splits the sound only to show its bands: what goes on is the input, or a band in solo. */
struct OscilloscopeModrixProcessor : ModrixProcessorBase
{
    explicit OscilloscopeModrixProcessor (const ModrixContext& modrixContext)
        : ModrixProcessorBase (modrixContext, modrixContext.state.oscilloscope)
    {
        for (auto& band : bands)
        {
            band.client = std::make_unique<EmptyAudioClient>();
            band.sections.front().lfo.osc.runsWholeCycle = true;
        }
    }

    void process (int n) override
    {
        processBands (n);

        if (! state.split.soloSelectedBand.value)
            context.ports.modrixIo.copyFrom (context.ports.modrixInput, n);
    }
};
} // namespace

std::unique_ptr<ModrixProcessor> createOscilloscopeProcessor (const ModrixContext& context)
{
    return std::make_unique<OscilloscopeModrixProcessor> (context);
}
