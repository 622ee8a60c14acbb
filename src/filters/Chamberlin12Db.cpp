/*
 * Filters stereo audio with two integrators in a loop, which yield high-pass, band-pass and
 * low-pass at once. process picks a damping map and a mix of these outputs for the response, and
 * processFilter calls the inner lambda for each sample. That lambda must work on its filter
 * argument, a copy of this object that is written back at the end; changes to the members
 * themselves would be lost.
 */
#include "filters/Chamberlin12Db.h"

namespace
{
float toDamping (float resonance)
{
    // The cube root makes the damping fall fast at first: resonance 0 gives 1, 0.125 about 0.501,
    // and 1 gives 0.0025, so it never reaches zero.
    return 0.0025f + 0.9975f * (1 - std::cbrt (std::min (1.0f, std::max (0.0f, resonance))));
}

/** A notch grows wider with its resonance. */
float toNotchDamping (float resonance) { return toDamping (1 - resonance); }
} // namespace

inline Chamberlin12Db::Outputs Chamberlin12Db::tick (StereoFloat x, StereoFloat g, float damping)
{
    const auto [lost, whole] = clippedPart (0.5f * bandPass);
    const auto loss = (g + 2 * damping) * whole + 2 * lost;
    // Solves the loop for the present sample instead of using a delayed output. With lost 0, whole
    // 1, empty integrators, x = 1 and g = damping = 0.5, loss is 1.5 and the three outputs are
    // about 0.571, 0.286 and 0.143.
    const auto highPass = ((x - integrator2) * whole - loss * integrator1) / (whole + g * loss);

    const auto integrate = [g] (StereoFloat& state, StereoFloat in) {
        const auto out = state + g * in;
        state = out + g * in;
        return out;
    };

    bandPass = integrate (integrator1, highPass);
    return { highPass, bandPass, integrate (integrator2, bandPass) };
}

void Chamberlin12Db::process (StereoPort& audio, const FilterControls& controls,
                              FilterResponse response, int count)
{
    const auto run = [&] (auto resonanceMap, auto output) {
        processFilter (*this, audio, controls, count, resonanceMap,
                       [=] (auto& filter, StereoFloat x, StereoFloat g, float damping) {
                           // It runs at twice the sample rate.
                           const auto first = filter.tick (x, g, damping);
                           const auto second = filter.tick (x, g, damping);
                           return output (x, first, second);
                       });
    };

    switch (response)
    {
        case FilterResponse::LowPass:
            return run (toDamping, [] (auto, auto&, auto& second) { return second.lowPass; });
        case FilterResponse::HighPass:
            return run (toDamping, [] (auto, auto& first, auto& second) {
                return 0.5f * (first.highPass + second.highPass);
            });
        case FilterResponse::BandPass:
            return run (toDamping, [] (auto, auto&, auto& second) { return second.bandPass; });
        case FilterResponse::Notch:
            return run (toNotchDamping, [] (auto, auto& first, auto& second) {
                return 0.5f * (first.highPass + first.lowPass + second.highPass + second.lowPass);
            });
        case FilterResponse::Peak:
            return run (toDamping,
                        [] (auto x, auto&, auto& second) { return x + second.bandPass; });
    }
}
