/*
 * Takes the edges off LFO values and off sound, changing each block in place and carrying state
 * into the next. One filter smooths steadily; the other smoothers wait to be armed and then work
 * until a ramp has run from 1 down to 0, over several blocks if need be. An arming counts for the
 * first sample of the next block, so the caller has to split blocks there. The two that hide a
 * jump after the fact drop an arming that meets a fresh state, as there is no earlier output to
 * start from.
 */
#include "audio/lfo/LfoSmoothers.h"

#include "definitions/ControlScales.h"
#include "dsp/Control.h"
#include "dsp/Interpolation.h"
#include "dsp/OnePole.h"

#include <utility>

namespace
{
constexpr auto jumpSeconds = 0.0015f, bridgeSeconds = 0.006f;
constexpr auto negligible = 1e-6f;

float getLast (const ControlPort& control, int n) { return valueAt (control, n - 1); }

/** Close to 1 - exp (-2 pi x), for a cutoff of x times the sample rate. */
double toFilterGain (double x)
{
    // The polynomial leaves the range of a gain at high cutoffs: x = 0.5 gives about 2, which the
    // limit turns into 1.
    return std::min (1.0,
                     x * (5.994882583618164 + x * (-11.9692964553833 + x * 15.959061622619629)));
}

/** The tangent at an end of a curve that rises by so much: near the slope, but without overshoot.
 */
float limitTangent (float slope, float rise)
{
    // A flat end, or one that heads away from the target, gets a level tangent, which also keeps
    // the divisions below away from a mean of zero.
    if (std::abs (slope) < negligible || std::abs (rise) < negligible || slope * rise < 0)
        return 0;

    const auto mean = (rise + slope) / 2;
    // Picks the smallest of the mean, three times the slope and three times the rise. With a rise
    // of 1, a slope of 9 has a mean of 5 and is cut to 3; a slope of 0.1 has a mean of 0.55 and is
    // cut to 0.3.
    return mean * std::min ({ 1.0f, 3 * slope / mean, 3 * rise / mean });
}
} // namespace

void LfoSmoothingFilter::prepare (double newSampleRate)
{
    sampleRate = newSampleRate;
    // Any amount but 0 now differs from the stored one, so the next setAmount computes the gains
    // for the new rate.
    amount = 0; // the gains are outdated
}

void LfoSmoothingFilter::setAmount (float newAmount)
{
    if (newAmount == amount)
        return;

    amount = newAmount;
    const auto cutoff = lfoSmoothingToHertz (amount);
    gain = toFilterGain (cutoff / sampleRate);
    // One step of follow stands for controlInterval samples, so its cutoff is that much higher in
    // relation to its own rate.
    controlGain = toFilterGain (cutoff * controlInterval / sampleRate);
}

// Each stage moves towards the mean of its newest and its previous input, which is why the first
// stage's old value is kept for the second.
double LfoSmoothingFilter::Stages::tick (double x, double share)
{
    const auto firstBefore = first;
    first = (1 - share) * first + share / 2 * (x + input);
    second = (1 - share) * second + share / 2 * (first + firstBefore);
    input = x;
    return second;
}

void LfoSmoothingFilter::startAt (float value)
{
    // As if this value had been coming in forever: nothing has to settle.
    stages = { value, value, value };
    isFresh = false;
}

void LfoSmoothingFilter::process (ControlPort& control, int n)
{
    auto* const samples = control.channel (0);

    if (isFresh)
        startAt (samples[0]);

    const auto isNear = [&] (double stage) { return std::abs (stage - samples[0]) < 1e-4; };

    // A constant that the stages have nearly reached stays a constant, which spares the work for
    // each sample. The stages still move to the last value, so that smoothing which sets in later
    // starts from there.
    if (amount == 0 || (! control.perSample && isNear (stages.first) && isNear (stages.second)))
        return startAt (getLast (control, n));

    control.expandConstant (n);
    auto local = stages;

    for (int i = 0; i < n; ++i)
        samples[i] = float (local.tick (samples[i], gain));

    stages = local;
}

void LfoSmoothingFilter::follow (float value)
{
    if (isFresh)
        startAt (value);
    stages.tick (value, controlGain);
}

void TriggerSmootherModulation::prepare (double sampleRate)
{
    // At 48000 Hz the fade takes 0.0015 * 48000 = 72 samples.
    step = 1 / (jumpSeconds * float (sampleRate));
}

void TriggerSmootherModulation::reset()
{
    ramp = 0;
    isFresh = true;
    isArmed = false;
}

void TriggerSmootherModulation::process (ControlPort& control, int n)
{
    auto* const samples = control.channel (0);

    if (isArmed && ! isFresh && std::abs (samples[0] - last) > negligible)
    {
        // The last output, not the last input: a jump in the middle of a fade goes on from the
        // faded value.
        held = last;
        ramp = 1;
    }

    isArmed = isFresh = false;

    if (ramp > 0)
        control.expandConstant (n);

    for (int i = 0; i < n && ramp > 0; ++i)
    {
        // The ramp drops before it is used, so the jump's first sample already moves a step away
        // from the held value, and the final one is the wave itself.
        ramp = std::max (0.0f, ramp - step);
        samples[i] += (held - samples[i]) * ramp;
    }

    last = getLast (control, n);
}

int TriggerSmootherModulationCubic::getLookAheadSamples (double sampleRate)
{
    return int (std::ceil (sampleRate * double (bridgeSeconds)));
}

void TriggerSmootherModulationCubic::prepare (double sampleRate)
{
    // The half sample makes the curve reach the restart. At 44100 Hz the look-ahead is 264.6
    // rounded up to 265, and with a length of 265.1 the ramp is still just above 0 at sample 265.
    length = bridgeSeconds * float (sampleRate) + 0.5f;
}

void TriggerSmootherModulationCubic::reset()
{
    ramp = 0;
    isFresh = true;
    isArmed = false;
}

// Only takes notes; the curve is built in process, where the newest outputs are known.
void TriggerSmootherModulationCubic::arm (float value, float slope)
{
    target = value;
    targetSlope = slope;
    isArmed = true;
}

void TriggerSmootherModulationCubic::buildBridge()
{
    const auto rise = target - last;
    const auto start = limitTangent (last - beforeLast, rise);
    const auto end = limitTangent (length * targetSlope, rise);

    // A cubic from last, at u = 0, to the target, at u = 1: there the four terms add up to last +
    // rise, and the slope is the end tangent.
    curve = { start + end - 2 * rise, 3 * rise - 2 * start - end, start, last };
    // Has to be read before the ramp is set again: a ramp above 0 means that another bridge is
    // still under way.
    leavesWave = ramp == 0;
    ramp = 1;
}

void TriggerSmootherModulationCubic::process (ControlPort& control, int n)
{
    auto* const samples = control.channel (0);

    if (std::exchange (isFresh, false))
        beforeLast = last = samples[0];
    if (std::exchange (isArmed, false))
        buildBridge();
    if (ramp > 0)
        control.expandConstant (n);

    for (int i = 0; i < n && ramp > 0; ++i)
    {
        const auto u = 1 - ramp;
        const auto bridge = ((curve[0] * u + curve[1]) * u + curve[2]) * u + curve[3];
        // Coming from the wave, the output fades from it into the curve, so the first sample is
        // unchanged. Coming from a bridge, mixing in the wave would make a jump.
        samples[i] = leavesWave ? bridge + (samples[i] - bridge) * ramp : bridge;
        ramp = std::max (0.0f, ramp - 1 / length);
    }

    // Must come before last is replaced: in a block of one sample, the value before the newest is
    // the old last.
    beforeLast = n > 1 ? getLast (control, n - 1) : last;
    last = getLast (control, n);
}

void TriggerSmootherAudio::reset()
{
    channels[0] = channels[1] = {};
    isFresh = true;
}

/** The sharper the corner that the sound is about to make, the longer it takes. */
void TriggerSmootherAudio::start (Channel& channel, float x) const
{
    const auto jump = x - channel.last;
    // How far the new sample lies from the straight line through the two before it.
    const auto corner = std::abs (jump - (channel.last - channel.before));
    const auto share = padeTanh (32 * corner + 8 * jump * jump);

    // After silence, a jump to 0.1 gives 3.28 inside the tanh and so nearly the full time, while
    // one to 0.001 gives about 0.03 and lasts two or three samples at 48000 Hz.
    channel.step = 1 / std::max (1.0f, jumpSeconds * share * sampleRate);
    channel.ramp = 1;
    channel.state = channel.last;
}

float TriggerSmootherAudio::filter (Channel& channel, float x) const
{
    const auto ramp = channel.ramp = std::max (0.0f, channel.ramp - channel.step);
    const auto highest = sampleRate / 2 - 10;
    // From 5 Hz at a ramp of 1 up to 10 Hz below half the sample rate at 0. At 48000 Hz, a ramp of
    // 0.5 is already at about 6000 Hz.
    const auto cutoff = highest - ramp * (2 - ramp) * (highest - 5);
    const auto way = (x - channel.state) * OnePole::toGain (cutoff, sampleRate);
    const auto low = channel.state + way;

    channel.state = low + way;
    // Fades over to the input as well, so that nothing is left of the filter when the ramp ends.
    return x + (low - x) * smootherStep (ramp);
}

void TriggerSmootherAudio::process (StereoPort& audio, int n)
{
    audio.expandConstant (n);

    for (int c = 0; c < 2; ++c)
    {
        auto& channel = channels[c];
        auto* const samples = audio.channel (c);

        if (isArmed && ! isFresh)
            start (channel, samples[0]);

        for (int i = 0; i < n && channel.ramp > 0; ++i)
            samples[i] = filter (channel, samples[i]);

        channel.before = n > 1 ? samples[n - 2] : channel.last;
        channel.last = samples[n - 1];
    }

    isArmed = isFresh = false;
}
