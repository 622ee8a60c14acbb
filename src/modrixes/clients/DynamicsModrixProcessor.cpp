#include "audio/follower/EnvelopeFollowerProcessorTremlox.h"
#include "dsp/Control.h"
#include "dsp/Gains.h"
#include "modrixes/clients/ModrixProcessors.h"

namespace
{
/** The follower is the compressor; this applies its gain, and makes up for what that takes. */
struct DynamicsModrixModulation : AudioClient
{
    DynamicsModrixModulation (ModrixBand& band, DynamicsModrixBandState& state)
        : section (band.getSection (state.dynamics))
    {
    }

    void process (StereoPort& audio, int n) override
    {
        const auto& follower = *section.follower;
        applyGain (audio, section.value, n);

        if (! follower.state.active.value)
            return;

        applyGain (audio, toBipolarGain (follower.makeup, 24, n), n);

        if (follower.state.autoMakeup.value && ! follower.state.useSidechain.value)
            applyGain (audio, getAutoMakeup (follower, n), n);
    }

    /** Three quarters of what a signal at full scale loses, and less where a slow attack lets the
        peaks through. */
    static ControlPort getAutoMakeup (const EnvelopeFollowerProcessorTremlox& follower, int n)
    {
        const auto quickness = 1 - limitControl (follower.state.attack.value);

        ControlPort lostDecibels;
        lostDecibels.perSample = follower.threshold.perSample || follower.amount.perSample;

        for (int i = 0; i < (lostDecibels.perSample ? n : 1); ++i)
            lostDecibels.samples[0][i] = std::min (0.99f, 1 - valueAt (follower.amount, i)) *
                                         (60 - 60 * valueAt (follower.threshold, i));

        return toPowerOfTwo (lostDecibels, 0.75f * quickness * quickness / 6, 0, n);
    }

    const SectionPorts& section;
};
} // namespace

std::unique_ptr<ModrixProcessor> createDynamicsProcessor (const ModrixContext& context)
{
    return createPlainProcessor<DynamicsModrixModulation> (context, context.state.dynamics);
}
