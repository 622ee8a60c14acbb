/*
 * Divides the sound by the threshold, so that every level is measured against 1, and multiplies it
 * back at the end. Each sample's overshoot becomes a reduction, whose attack and release depend on
 * the controls and on followers kept in levels. The first stage smooths the reductions over its
 * look-ahead and applies them to the delayed sound; the second does the same with what still
 * exceeds 1, and a clamp takes the rest. prepare must come first, as it sets the sample rate and
 * the sizes of all buffers.
 */
#include "dsp/LookaheadLimiter.h"

#include "dsp/Control.h"
#include "dsp/Interpolation.h"
#include "dsp/PowerOfTwo.h"

#include <cmath>

namespace
{
constexpr auto longestLookahead = 0.006f, transientLookahead = 0.0002f; // in seconds

// Levels are about in decibels: 6 stand for a factor of 2.
float toGain (float level) { return std::exp2 (-level / 6); }

float getPeak (StereoFloat x) { return std::max (std::abs (x[0]), std::abs (x[1])); }

/** By how much a signal exceeds 1. */
float getOvershoot (StereoFloat x)
{
    // A peak of 2 gives 6. The cap keeps an infinite peak from putting an infinite level into the
    // followers, which would never fall again.
    const auto peak = getPeak (x);
    return peak > 1 ? 6 * std::log2 (std::min (peak, 1e9f)) : 0;
}

/** Moves a value towards its target, by another share of the way up than down. */
void follow (float& value, float target, float attack, float release)
{
    value += (target > value ? attack : release) * (target - value);
}

/** Falls towards 0 instead, down to the target. */
void decayTowards (float& value, float target, float attack, float release)
{
    // With a value of 6, a target of 3 and a release of 0.1 it goes to 5.4, where follow would
    // give 5.7. It thus arrives at a target above 0 instead of only nearing it.
    value = target >= value ? value + attack * (target - value)
                            : std::max (target, (1 - release) * value);
}
} // namespace

void LimiterEnvelope::prepare (int longestLength)
{
    peaks.resize (longestLength);
    for (auto& average : averages)
        average.prepare (std::max (1, longestLength / 2));
}

// The three averages share the length out as a half and two quarters. For a length of 8 they hold
// 5, 3 and 3 values and settle 4 + 2 + 2 = 8 samples after a step, just when the delayed peak
// comes out. This needs a multiple of 4. The lower limit of 1 matters only for a length of 0, for
// which the stage bypasses the envelope.
void LimiterEnvelope::setLength (int newLength)
{
    length = newLength;
    peaks.clear();
    averages[0].setLength (std::max (1, length / 2));
    averages[1].setLength (std::max (1, length / 4));
    averages[2].setLength (std::max (1, length / 4));
}

float LimiterEnvelope::process (float level)
{
    peaks.push (level);
    level = peaks.getMax (length);
    for (auto& average : averages)
        level = average.process (level);
    return level;
}

void LookaheadLimiter::Stage::prepare (int longestDelay)
{
    envelope.prepare (longestDelay);
    for (auto& ring : rings)
        ring.setSize (powerOfTwoFrom (longestDelay));
}

void LookaheadLimiter::Stage::setDelay (int newDelay)
{
    envelope.setLength (newDelay);
    for (auto& ring : rings)
        ring.clear();
}

void LookaheadLimiter::Stage::process (StereoPort& audio, ControlPort& gain, const float* levels,
                                       bool isActive, int count)
{
    // Without a delay the levels turn into gains directly. An inactive stage gets levels of 0,
    // which make a gain of 1, so the sound passes unchanged.
    const auto delay = isActive ? envelope.length : 0;
    float gains[maxSubBlockSize];
    for (int i = 0; i < count; ++i)
    {
        gains[i] = toGain (delay > 0 ? envelope.process (levels[i]) : levels[i]);
        gain.samples[0][i] *= gains[i];
    }

    for (const auto c : { 0, 1 })
    {
        auto* samples = audio.channel (c);
        // Delayed first and then scaled, so that the smoothed gain meets the peak it was made for.
        rings[c].process (samples, samples, delay, count);
        for (int i = 0; i < count; ++i)
            samples[i] *= gains[i];
    }
}

void LookaheadLimiter::prepare (double newSampleRate)
{
    sampleRate = float (newSampleRate);
    lowPassGain = OnePole::toGain (3000, sampleRate);

    first.prepare (toDelay (longestLookahead));
    first.setDelay (toDelay (longestLookahead * lookahead));
    second.prepare (toDelay (transientLookahead));
    second.setDelay (toDelay (transientLookahead));
}

void LookaheadLimiter::reset()
{
    levels = {};
    // Setting the same length again empties the peaks, the averages and the rings.
    for (auto* stage : { &first, &second })
        stage->setDelay (stage->envelope.length);
}

void LookaheadLimiter::process (StereoPort& audio, ControlPort& gain, const Controls& controls,
                                int count)
{
    // Only on a change, since setDelay drops the sound that is still in the rings.
    if (lookahead != controls.lookahead)
    {
        lookahead = controls.lookahead;
        first.setDelay (toDelay (longestLookahead * lookahead));
    }

    audio.expandConstant (count);
    auto *left = audio.channel (0), *right = audio.channel (1);
    float reductions[maxSubBlockSize];

    withControl (
        controls.threshold, [] (float t) { return 1 / t; },
        [&] (auto inverseThreshold) {
            for (int i = 0; i < count; ++i)
            {
                left[i] *= inverseThreshold (i);
                right[i] *= inverseThreshold (i);
            }
        });

    for (int i = 0; i < count; ++i)
    {
        const StereoFloat x = { left[i], right[i] };
        // An attack of 1 takes a reduction to its target in a single sample.
        const auto attack = controls.keepsTransients ? getAttack (x, controls.transientAttack) : 1;
        reductions[i] = getReduction (getOvershoot (x), attack, controls);
    }

    // Each stage multiplies its own gain into this one, so it has to start at 1.
    gain.setConstant (1);
    gain.expandConstant (count);
    first.process (audio, gain, reductions, true, count);

    // Both channels now hold the output of the first stage, so this measures only what that has
    // left over.
    for (int i = 0; i < count; ++i)
        reductions[i] =
            controls.limitsTransients ? getOvershoot (StereoFloat { left[i], right[i] }) : 0;
    second.process (audio, gain, reductions, controls.limitsTransients, count);

    withControl (
        controls.threshold, [] (float t) { return t; },
        [&] (auto threshold) {
            for (int i = 0; i < count; ++i)
            {
                left[i] = std::clamp (left[i], -1.0f, 1.0f) * threshold (i);
                right[i] = std::clamp (right[i], -1.0f, 1.0f) * threshold (i);
            }
        });
}

/** In steps of four samples. */
int LookaheadLimiter::toDelay (float seconds) const
{
    // At 48 kHz, 0.0002 s are 9.6 samples, which round to 10 and then go up to 12.
    return (int (std::lround (seconds * sampleRate)) + 3) / 4 * 4;
}

/** The share of its way that a follower makes in one sample, for 86 % of it in the time given. */
float LookaheadLimiter::toCoefficient (float seconds) const
{
    // After that many samples 0.368 * 0.368 = 0.135 of the way is left. A time of 0 gives 1, which
    // is a jump.
    const auto samples = seconds * sampleRate;
    return samples > 0 ? 1 - std::exp2 (2 * std::log2 (0.368f) / samples) : 1;
}

/** The treble's share in the sound rises with a transient: the reduction then sets in later. */
float LookaheadLimiter::getAttack (StereoFloat x, float transientAttack)
{
    const auto release = toCoefficient (0.1f);
    follow (levels.treble, getPeak (levels.lowPass.highPass (x, lowPassGain)), 1, release);
    follow (levels.whole, getPeak (x), 1, release);
    // The lower limit avoids a division by 0 in silence.
    const auto share = levels.treble / std::max (1.0f / 1024, levels.whole);
    // The average rises slowly but falls at once, so the share stands above it only for a while
    // after the treble has grown.
    follow (levels.averageShare, share, toCoefficient (0.07f), 1);

    const auto rise = std::clamp (share - levels.averageShare, 0.0f, 1.0f);
    // A rise of 0.5 with a control of 1 gives 5 ms, and with a control of 0.5 only 0.625 ms.
    // Without a rise the time is 0 and the coefficient 1.
    return toCoefficient (0.01f * smoothStep (rise) * transientAttack * transientAttack *
                          transientAttack);
}

float LookaheadLimiter::getReduction (float overshoot, float attack, const Controls& controls)
{
    auto& reductions = levels.reductions;

    if (! controls.autoRelease)
    {
        // The cube gives fine steps to short times: 0.5 stands for 0.125 s, and 1 for 1 s.
        const auto seconds = controls.release * controls.release * controls.release;
        decayTowards (reductions[0], overshoot, attack, toCoefficient (seconds));
        return reductions[0];
    }

    // The more often and the further the signal exceeds the threshold, the slower is the release.
    const auto detection = toCoefficient (0.25f);
    const auto isOver = overshoot > 0 ? 1.0f : 0.0f;
    // A steady overshoot of 6 leads this to 1 + 6 / 12 = 1.5, which brings the release time below
    // close to its longest, 33 ms. After rare peaks it is near 0, and the time near 1 ms.
    follow (levels.autoRelease, isOver + overshoot / 12, detection, detection);

    const auto slowness = padeTanh (levels.autoRelease * levels.autoRelease);
    const auto coefficient = toCoefficient (0.001f + 0.032f * slowness);
    auto target = overshoot;
    // Each follower is the target of the next, which rounds the start of the release. With an
    // attack of 1 all three still jump up in the same sample.
    for (auto& reduction : reductions)
    {
        decayTowards (reduction, target, attack, coefficient);
        target = reduction;
    }
    decayTowards (levels.slowReduction, overshoot, attack, toCoefficient (1));
    // Goes up to three quarters of the way to the follower with a release of 1 s. After rare peaks
    // that one hardly counts.
    return target + 0.75f * padeTanh (levels.autoRelease) * (levels.slowReduction - target);
}
