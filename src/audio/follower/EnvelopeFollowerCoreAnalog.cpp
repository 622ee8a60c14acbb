/*
 * Turns a stereo input into gain reduction in decibels. Each block first gets its overshoots above
 * the threshold, many samples at a time, and then a loop that runs sample by sample, since each
 * result feeds back into the next one. In that loop the overshoot passes the slope, the knee, the
 * hold and the release stages, in this order. The state is carried from block to block, so blocks
 * have to come in order, after prepare.
 */
#include "audio/follower/EnvelopeFollowerCoreAnalog.h"

#include "dsp/Control.h"
#include "dsp/Interpolation.h"
#include "dsp/VectorMaths.h"

#include <utility>

namespace
{
constexpr auto feedback = 0.02f; // the share of the gain reduction that the input gets too
constexpr auto autoReleaseSeconds = 0.7f;

/** Falls at every sample. A target above the state lifts it on top of that. */
float step (float state, float target, float attack, float release)
{
    const auto way = target - state, released = state - state * release;
    // The last factor makes small ways slow: at 2 dB it is about 0.016, at 10 dB about 0.96, so a
    // big overshoot is caught at nearly the full attack rate.
    return way > 0 ? released + attack * way * padeTanh (0.002f * way * (way * way)) : released;
}
} // namespace

void EnvelopeFollowerCoreAnalog::prepare (double newSampleRate)
{
    sampleRate = newSampleRate;
    dcGain = OnePole::toGain (2, float (sampleRate));
    holdWindow.prepare (sampleRate);
}

void EnvelopeFollowerCoreAnalog::reset()
{
    gainReduction = mainState = autoState = 0;
    dcFilter = {};
    holdWindow.reset();
}

/** Without the feedback, which is added to the decibels: so no sample waits for a logarithm. */
void EnvelopeFollowerCoreAnalog::findOvershoots (const StereoPort& input,
                                                 const ControlPort& threshold,
                                                 ControlPort& overshoots, int count)
{
    auto* const levels = overshoots.channel (0);
    auto filter = dcFilter;

    for (int i = 0; i < count; ++i)
    {
        const auto x =
            filter.highPass (StereoFloat { input.samples[0][i], input.samples[1][i] }, dcGain);
        levels[i] = std::max (std::abs (x[0]), std::abs (x[1]));
    }

    dcFilter = filter;

    // Full scale gives 0 dB and half of it -6, before the threshold is taken off. The floor keeps
    // silence from giving minus infinity. The last step may write past count, up to a whole
    // vector.
    for (int i = 0; i < count; i += numLanes)
        store (levels + i, 6 * log2 (atLeast (load (levels + i), 1e-12f)) -
                               (threshold.perSample ? load (threshold.channel (0) + i)
                                                    : spread (threshold.samples[0][0])));
}

void EnvelopeFollowerCoreAnalog::process (const StereoPort& input, ControlPort& output,
                                          const Controls& controls, int count)
{
    const auto attack = toCoefficient (controls.attackSeconds / 1.1, sampleRate);
    const auto release = toCoefficient (controls.releaseSeconds / 1.1, sampleRate);
    const auto autoRelease = toCoefficient (autoReleaseSeconds / 1.1, sampleRate);
    const auto isAutomatic = controls.autoRelease;

    // While the automatic release is off, its state follows the output. So both halves of the mean
    // start out equal when it is turned on, and the reduction doesn't jump.
    if (! std::exchange (hadAutoRelease, isAutomatic))
        autoState = gainReduction;

    ControlPort overshoots;
    findOvershoots (input, controls.threshold, overshoots, count);
    auto reduction = gainReduction, main = mainState, automatic = autoState;

    const auto toSize = [] (float x) { return std::abs (x); };

    withControl (controls.slope, toSize, [&] (auto slope) {
        holdWindow.process (controls.holdSeconds, count, [&] (int i, auto hold) {
            // The reduction here is still that of the sample before.
            const auto excess = (overshoots.samples[0][i] - feedback * reduction) * slope (i);
            // The knee takes almost everything from a small excess and half a decibel from a large
            // one: 0.1 becomes about 0.001, and 10 becomes 9.5.
            const auto target =
                hold (excess > 0 ? std::max (0.0f, excess - 0.5f * padeTanh (2 * excess)) : 0);

            reduction = main = step (main, target, attack, release);
            if (isAutomatic)
            {
                automatic = step (automatic, target, attack, autoRelease);
                reduction = 0.5f * (main + automatic);
            }

            output.samples[0][i] = reduction;
        });
    });

    gainReduction = reduction;
    mainState = main;
    autoState = automatic;
    output.perSample = true;
}
