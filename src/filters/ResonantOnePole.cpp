#include "filters/ResonantOnePole.h"

namespace
{
/** A follower can push the resonance past 1, where the loop would grow louder without end. */
float onePoleFeedbackGain (float resonance)
{
    return 1.995f * std::cbrt (std::min (1.0f, resonance));
}
} // namespace

inline StereoFloat ResonantOnePole::tick (StereoFloat x, StereoFloat g, float feedback)
{
    const auto highGain = 1 / (1 + g), lowGain = g * highGain;

    const auto advance = [=] (StereoFloat& state, StereoFloat in) {
        const auto v = lowGain * (in - state);
        const auto low = state + v;
        state = low + v;
        return low;
    };

    // The input of the loop, u = x + gain * (first - second), solved for this very sample.
    const auto [lost, whole] = clippedPart (0.5f * (stage2 - stage1));
    const auto gain = highGain * feedback * (2 * whole - lost);
    const auto u =
        ((highGain * stage1 - stage2) * gain + 2 * whole * x) / (2 * whole - lowGain * gain);

    const auto first = advance (stage1, u);
    advance (stage2, first);
    const auto low = advance (plain, x);
    return low + 0.6666667f * (first - low);
}

void ResonantOnePole::process (StereoPort& audio, const FilterControls& controls,
                               FilterResponse response, int count)
{
    const auto run = [&] (auto output) {
        processFilter (*this, audio, controls, count, onePoleFeedbackGain,
                       [=] (auto& filter, StereoFloat x, StereoFloat g, float feedback) {
                           filter.tick (x, g, feedback); // it runs at twice the sample rate
                           return output (x, filter.tick (x, g, feedback));
                       });
    };

    if (response == FilterResponse::LowPass)
        run ([] (StereoFloat, StereoFloat low) { return low; });
    else
        run ([] (StereoFloat x, StereoFloat low) { return x - low; });
}
