/*
 * Filters each band with the type that its state names. Cutoff and resonance come from modulated
 * sections and the stereo offset from a smoothed control, while the remaining settings are read
 * once per block. A band with a shown section also offers its cutoff and resonance to shared
 * objects, before the filter runs.
 */
#include "audio/SharedObjects.h"
#include "dsp/Control.h"
#include "filters/FilterDesign.h"
#include "filters/FilterWrapper.h"
#include "modrixes/clients/ModrixProcessors.h"

namespace
{
struct FilterModrixModulation : AudioClient
{
    FilterModrixModulation (ModrixBand& modrixBand, FilterModrixBandState& bandState)
        : band (modrixBand),
          state (bandState),
          controls { band.getSection (state.cutoff).value, band.smooth (state.stereoOffset),
                     band.getSection (state.resonance).value }
    {
    }

    void prepare (double sampleRate) override { filter.prepare (sampleRate); }
    void reset() override { filter.reset(); }

    void process (StereoPort& audio, int n) override
    {
        if (band.shownSection != nullptr)
        {
            band.context.sharedObjects.filterCutoff.offer (controls.cutoff, n);
            band.context.sharedObjects.filterResonance.offer (controls.resonance, n);
        }

        controls.drive = limitControl (state.drive.value);
        controls.clippingCurve = state.clippingCurve.value;
        // A stopped transport turns this on whatever the setting says, so that a filter which can
        // oscillate by itself doesn't sound on when nothing plays.
        controls.safeResonance = state.safeResonance.value || ! band.context.audioMath.isPlaying;
        filter.process (audio, state.getType(), controls, n);
    }

    bool hasTail() const override
    {
        // Only a type that can oscillate by itself goes on without an input, and only with the
        // safe setting off. The transport isn't asked, so the answer stays the same when playback
        // stops.
        return getFilterDesign (state.getType()).canSelfOscillate() && ! state.safeResonance.value;
    }

    ModrixBand& band;
    const FilterModrixBandState& state;
    FilterControls controls;
    FilterWrapper filter;
};
} // namespace

std::unique_ptr<ModrixProcessor> createFilterProcessor (const ModrixContext& context)
{
    return createPlainProcessor<FilterModrixModulation> (context, context.state.filter);
}
