/*
 * Makes a flanger or a phaser out of the general filter wrapper. For each block, getType turns the
 * mode, the type and the number of stages into one of the wrapper's types, and the wrapper
 * processes the band with a modulated centre and feedback and a smoothed stereo offset.
 */
#include "filters/FilterWrapper.h"
#include "modrixes/clients/ModrixProcessors.h"

namespace
{
struct LiquidModrixModulation : AudioClient
{
    LiquidModrixModulation (ModrixBand& band, LiquidModrixBandState& bandState)
        : state (bandState),
          controls { band.getSection (state.center).value, band.smooth (state.stereoOffset),
                     band.getSection (state.feedback).value }
    {
    }

    void prepare (double sampleRate) override { filter.prepare (sampleRate); }
    void reset() override { filter.reset(); }

    void process (StereoPort& audio, int n) override
    {
        filter.process (audio, getType(), controls, n);
    }

    // Off goes before everything else. A flanger takes only its sign from the mode and ignores the
    // stages; whatever is left is a phaser.
    FilterWrapperType getType() const
    {
        using Type = FilterWrapperType;
        const auto isPositive = state.mode.value == LiquidModrixMode::Positive;

        if (state.typeWithBypass.value == LiquidModrixTypeWithByPass::Off)
            return Type::Off;
        if (state.typeWithBypass.value == LiquidModrixTypeWithByPass::Flanger)
            return isPositive ? Type::PositiveComb : Type::NegativeComb;

        // This relies on the phasers of each mode standing in a row in FilterWrapperType, in the
        // order of the phaserStages options: option 0 gives the type named here, and option 2 the
        // one two places further. A type put in between would shift the choice.
        const auto shortest = isPositive ? Type::WetPhaser4 : Type::MixedPhaser4;
        return Type (int (shortest) + int (state.phaserStages.value));
    }

    const LiquidModrixBandState& state;
    const FilterControls controls;
    FilterWrapper filter;
};
} // namespace

std::unique_ptr<ModrixProcessor> createLiquidProcessor (const ModrixContext& context)
{
    return createPlainProcessor<LiquidModrixModulation> (context, context.state.liquid);
}
