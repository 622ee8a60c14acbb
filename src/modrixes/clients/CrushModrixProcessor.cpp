/*
 * Runs a Crusher on each band of the module. Five settings reach it through control ports bound
 * once in the constructor, and two more are copied from the state at the start of every block.
 */
#include "dsp/Crusher.h"
#include "modrixes/clients/ModrixProcessors.h"

namespace
{
struct CrushModrixModulation : AudioClient
{
    CrushModrixModulation (ModrixBand& band, CrushModrixBandState& bandState)
        : state (bandState),
          controls { band.getSection (state.bits).value, band.smooth (state.bitsDcOffset),
                     band.getSection (state.decimate).value, band.smooth (state.jitter),
                     band.smooth (state.treble) }
    {
    }

    void prepare (double sampleRate) override { crusher.prepare (sampleRate); }
    void reset() override { crusher.reset(); }

    void process (StereoPort& audio, int n) override
    {
        // These two are plain values and not ports, so they have to be fetched again for each
        // block, and they hold for all of its samples.
        controls.dither = state.dither.value;
        controls.preFilter = state.damp.value;
        crusher.process (audio, controls, n);
    }

    const CrushModrixBandState& state;
    Crusher::Controls controls;
    Crusher crusher;
};
} // namespace

std::unique_ptr<ModrixProcessor> createCrushProcessor (const ModrixContext& context)
{
    return createPlainProcessor<CrushModrixModulation> (context, context.state.crush);
}
