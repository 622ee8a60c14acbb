/*
 * Runs audio through one or two state-variable filter stages. process chooses the damping map and
 * the output for the response; runStage then ticks a stage twice for each sample and makes one
 * value of both results, which becomes the input of the second stage if that is in use. The
 * integrators in the stages carry over from block to block.
 */
#include "filters/CleanFilter.h"

namespace
{
float toDamping (float resonance)
{
    return 0.0025f + 0.9975f * (1 - std::cbrt (std::min (1.0f, std::max (0.0f, resonance))));
}

struct Dampings
{
    float first, second;
};

/** Of two filters only the first one resonates freely. */
Dampings toDampings (float resonance) { return { toDamping (resonance), 0.41666f }; }

/** A notch grows wider with its resonance. */
Dampings toNotchDampings (float resonance)
{
    // Resonance 0.488 is turned into 0.512, whose cube root 0.8 gives both stages a damping of
    // about 0.202.
    const auto damping = toDamping (1 - resonance);
    return { damping, damping };
}
} // namespace

inline Chamberlin12Db::Outputs Chamberlin12Db::tick (StereoFloat x, StereoFloat g, float damping)
{
    // The band-pass value of the previous tick sets the extra damping, since the new one isn't
    // known until highPass is. Scaling by whole leaves one division rather than two.
    const auto [lost, whole] = clippedPart (0.5f * bandPass);
    const auto loss = (g + 2 * damping) * whole + 2 * lost;
    const auto highPass = ((x - integrator2) * whole - loss * integrator1) / (whole + g * loss);

    const auto integrate = [g] (StereoFloat& state, StereoFloat in) {
        // A trapezoidal step: with state 0, g 0.5 and input 1 it returns 0.5 and keeps 1.
        const auto out = state + g * in;
        state = out + g * in;
        return out;
    };

    bandPass = integrate (integrator1, highPass);
    return { highPass, bandPass, integrate (integrator2, bandPass) };
}

void CleanFilter::process (StereoPort& audio, const FilterControls& controls,
                           FilterResponse response, int numStages, int count)
{
    const auto isSteep = numStages == 2, isPeak = response == FilterResponse::Peak;
    // Peak adds the input once, after the last stage: with two stages, x = 0.2 and y = 0.1 give
    // 0.4. The other responses return y alone.
    const auto direct = isPeak ? 1.0f : 0.0f, filtered = isPeak ? float (numStages) : 1.0f;

    if (! isSteep)
        stages[1] = {}; // lest it come back with old sound

    // Output makes one sample of the two that a stage computes, as it runs at twice the rate.
    const auto run = [&] (auto dampingMap, auto output) {
        const auto runStage = [=] (auto& stage, StereoFloat x, StereoFloat g, float damping) {
            // Kept in a variable because two ticks as arguments of one call could run in either
            // order.
            const auto first = stage.tick (x, g, damping);
            return output (first, stage.tick (x, g, damping));
        };

        processFilter (*this, audio, controls, count, dampingMap,
                       [=] (auto& filter, StereoFloat x, StereoFloat g, Dampings damping) {
                           auto y = runStage (filter.stages[0], x, g, damping.first);
                           if (isSteep) // here it works while the first stage waits for itself
                               y = runStage (filter.stages[1], y, g, damping.second);
                           return direct * x + filtered * y;
                       });
    };

    switch (response)
    {
        case FilterResponse::LowPass:
            return run (toDampings, [] (auto&, const auto& second) { return second.lowPass; });
        case FilterResponse::HighPass:
            return run (toDampings, [] (auto& first, const auto& second) {
                return 0.5f * (first.highPass + second.highPass);
            });
        case FilterResponse::BandPass:
        case FilterResponse::Peak:
            return run (toDampings, [] (auto&, const auto& second) { return second.bandPass; });
        case FilterResponse::Notch:
            return run (toNotchDampings, [] (auto& first, const auto& second) {
                return 0.5f * (first.highPass + first.lowPass + second.highPass + second.lowPass);
            });
    }
}
