/*
 * Applies gains and stereo width to audio in place, and turns controls into powers of two. Held
 * controls take shorter ways: one value is computed for the block, and neutral settings return at
 * once.
 */
#include "dsp/Gains.h"

#include "dsp/Control.h"
#include "dsp/VectorMaths.h"

ControlPort toPowerOfTwo (const ControlPort& control, float slope, float offset, int count)
{
    ControlPort result;
    result.perSample = control.perSample;

    for (int i = 0; i < (control.perSample ? count : 1); i += numLanes)
        store (result.channel (0) + i, exp2 (slope * load (control.channel (0) + i) + offset));

    return result;
}

void applyGain (StereoPort& audio, const ControlPort& gain, int count)
{
    if (! gain.perSample)
        return applyGain (audio, gain.samples[0][0], count);

    // A moving gain makes even constant audio differ from sample to sample, so it needs all its
    // values first.
    audio.expandConstant (count);

    for (auto& channel : audio.samples)
        for (int i = 0; i < count; ++i)
            channel[i] *= gain.samples[0][i];
}

void applyGain (StereoPort& audio, float gain, int count)
{
    if (gain == 1)
        return;

    for (auto& channel : audio.samples)
        for (int i = 0; i < (audio.perSample ? count : 1); ++i)
            channel[i] *= gain;
}

void applyFollowedGain (StereoPort& audio, const ControlPort& gain, int count)
{
    constexpr auto highest = 64.0f; // a signal at full scale asks for 9 at most
    // The comparison also turns a gain that is no number into the highest one.
    const auto limit = [] (float x) { return x < highest ? x : highest; };
    applyGain (audio, mapControl (gain, limit, count), count);
}

void applyStereoWidth (StereoPort& audio, const ControlPort& width, int count)
{
    if (isHeldAt (width, 0.5f))
        return;

    audio.expandConstant (count);
    // Runs from -0.5 to 0.5. For left 1 and right 0, a width of 0 gives 0.5 on both sides, and a
    // width of 1 gives 1.5 and -0.5.
    const auto toSideGain = [] (float w) { return std::min (1.0f, w) - 0.5f; };

    withControl (width, toSideGain, [&] (auto sideGain) {
        auto *left = audio.channel (0), *right = audio.channel (1);

        for (int i = 0; i < count; ++i)
        {
            const auto side = (left[i] - right[i]) * sideGain (i);
            left[i] += side;
            right[i] -= side;
        }
    });
}
