/*
 * Places each band between left and right in two ways, first by levels and then by a Haas delay,
 * with haasMix setting how much of each is heard. In the lower half of the mix the delay comes in
 * while the levels keep their full effect; in the upper half the levels give way. The position
 * drives both.
 */
#include "dsp/Control.h"
#include "dsp/PanLaws.h"
#include "dsp/Stereo.h"
#include "dsp/delay/HaasEffect.h"
#include "modrixes/clients/VectorScopeModrixProcessor.h"

namespace
{
/** What each channel gets of itself, and of the other one. */
struct PanMatrix
{
    StereoFloat own, other;
};

// A position of 1 is left, and 0 is right.
template <PanGains (*law) (float)>
PanMatrix balance (float position)
{
    // The laws count from the other side, so a position of 1 reaches them as 0. Nothing is taken
    // from the opposite channel, which makes this a mere weighting of the two levels.
    const auto [left, right] = law (1 - position);
    return { StereoFloat { left, right }, StereoFloat {} };
}

// Moves one channel over to the other and doesn't just turn it down. At 0.75, half of the right
// channel goes left: the left output is L + 0.5 R, and the right one keeps 0.5 R.
PanMatrix moveOver (float position)
{
    const auto side = 2 * limitControl (position) - 1;
    const auto toLeft = std::max (0.0f, side), toRight = std::max (0.0f, -side);
    return { StereoFloat { 1 - toRight, 1 - toLeft }, StereoFloat { toLeft, toRight } };
}

/** In the upper half of the Haas mix the delay takes the place of the levels. */
template <PanMatrix (*getMatrix) (float)>
void panLevels (StereoPort& audio, const ControlPort& position, const ControlPort& haasMix, int n)
{
    withControl (position, getMatrix, [&] (auto matrixAt) {
        processStereo (audio, n, [&] (StereoFloat x, int i) {
            const auto [own, other] = matrixAt (i);
            // The share is 1 up to a mix of 0.5, then falls to 0.5 at 0.75 and to 0 at 1, where
            // the sound passes this step unchanged.
            const auto share = std::min (1.0f, 2 - 2 * valueAt (haasMix, i));
            return (1 - share) * x + share * (own * x + other * StereoFloat { x[1], x[0] });
        });
    });
}

// The mode's value is the index into this table, so the order must be that of
// PanModrixModulationMode; the assertion only checks the number.
constexpr std::array panModes { panLevels<balance<panGains3Db>>, panLevels<balance<panGains4p5Db>>,
                                panLevels<balance<panGains6Db>>, panLevels<balance<panGains0Db>>,
                                panLevels<moveOver> };
static_assert (panModes.size() == numOptions<PanModrixModulationMode>);

struct PanModrixModulation : AudioClient
{
    PanModrixModulation (ModrixBand& band, PanModrixBandState& bandState)
        : state (bandState),
          position (band.getSection (state.pan).value),
          haasMix (band.smooth (state.haasMix))
    {
    }

    void prepare (double sampleRate) override { haas.prepare (sampleRate); }
    void reset() override { haas.reset(); }

    void process (StereoPort& audio, int n) override
    {
        // A position held in the middle leaves the levels out. The delay below is called in any
        // case.
        if (! isHeldAt (position, 0.5f))
            panModes[size_t (state.panMode.value)](audio, position, haasMix, n);

        const auto range = limitControl (state.haasTime.value);
        // Turns the direction round and scales it: at full range a position of 1 becomes 0, and 0
        // becomes 1. The middle stays at 0.5, and so does everything at a range of 0.
        const auto toPlace = [range] (float x) { return (0.5f - x) * range + 0.5f; };
        const auto toShare = [] (float mix) {
            // The delay's share rises steeply: a mix of 0.25 already gives 1 - 0.5^3 = 0.875, and
            // from 0.5 on it is 1.
            const auto rest = std::max (0.0f, 1 - 2 * mix);
            return 1 - rest * rest * rest;
        };

        haas.process (audio, mapControl (position, toPlace, n), mapControl (haasMix, toShare, n),
                      n);
    }

    const PanModrixBandState& state;
    const ControlPort &position, &haasMix;
    HaasEffect haas;
};
} // namespace

std::unique_ptr<ModrixProcessor> createPanProcessor (const ModrixContext& context)
{
    return std::make_unique<VectorScopeModrixProcessor<PanModrixModulation>> (
        context, context.state.pan, context.sharedObjects.panScope);
}
