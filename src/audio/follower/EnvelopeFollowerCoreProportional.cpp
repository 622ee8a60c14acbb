/*
 * Follows the peaks above a threshold in linear levels, with a fixed release or one that is found
 * for each sample. The peaks are computed first, then the release rates are written into the
 * output buffer, and at last the envelope reads each rate and overwrites it. The hold lies between
 * the peaks and the envelope, so the automatic release sees the peaks without it.
 */
#include "audio/follower/EnvelopeFollowerCoreProportional.h"

#include "dsp/Control.h"
#include "dsp/Interpolation.h"
#include "dsp/Stereo.h"
#include "dsp/VectorMaths.h"

#include <utility>

void EnvelopeFollowerCoreProportional::prepare (double newSampleRate)
{
    sampleRate = newSampleRate;
    fastAttack = toRate (0.0005);
    fastRelease = toRate (0.01);
    slowRelease = toRate (0.02);
    holdWindow.prepare (sampleRate);
}

void EnvelopeFollowerCoreProportional::reset()
{
    level = 0;
    fastStages = slowStages = {};
    holdWindow.reset();
}

/** The farther a fast envelope has fallen below a slow one, the shorter the release. */
void EnvelopeFollowerCoreProportional::findAutoReleases (const float* peaks, float releaseSeconds,
                                                         float* releases, int count)
{
    // A rise passes through within the sample, and a fall closes a share of the distance. Stages
    // in a row therefore delay falls only.
    const auto riseAtOnce = [] (float& stage, float x, float fall) {
        return stage = std::max (x, stage + (x - stage) * fall);
    };

    auto fast = fastStages, slow = slowStages;

    for (int i = 0; i < count; ++i)
    {
        // The attack is the faster rate: so it gives the higher result only on the way up
        const auto way = peaks[i] - fast[0];
        auto x = fast[0] += std::max (way * fastAttack, way * fastRelease);

        for (size_t stage = 1; stage < fast.size(); ++stage)
            x = riseAtOnce (fast[stage], x, fastRelease);
        for (auto& stage : slow)
            x = riseAtOnce (stage, x, slowRelease);

        // The slow stages start from the last fast one and rise with it, so the ratio is at least
        // 1. In silence both floors make it exactly 1, which gives the longest release.
        releases[i] = std::max (1e-12f, x) / std::max (1e-12f, fast.back());
    }

    fastStages = fast;
    slowStages = slow;

    // A release of 0.4 s gives 0.1 s as the shortest and 0.9 s as the longest.
    const auto shortest = toRate (std::max (0.001f, releaseSeconds / 4));
    const auto longest = toRate (releaseSeconds + 0.5f);

    for (int i = 0; i < count; i += numLanes)
    {
        const auto g = clamp (0.6f * log2 (load (releases + i)), 0, 1); // 1 from 10 dB on
        // Blends the rates and not the times. A ratio of 1 gives the longest release.
        store (releases + i, longest + smootherStep (g) * (shortest - longest));
    }
}

void EnvelopeFollowerCoreProportional::process (const StereoPort& input, ControlPort& output,
                                                const Controls& controls, int count)
{
    float peaks[maxSubBlockSize];

    withControl (controls.threshold, [&] (auto threshold) {
        withControl (controls.slope, [&] (auto slope) {
            for (int i = 0; i < count; ++i)
                peaks[i] = std::max (0.0f, stereoPeak (input, i) - threshold (i)) * slope (i);
        });
    });

    // With all stages at the current level the ratio starts at 1, so turning the automatic release
    // on begins with the long release.
    if (! std::exchange (hadAutoRelease, controls.autoRelease))
        fastStages = slowStages = { level, level, level, level };

    // The output has each sample's release until the envelope takes its place
    auto* const samples = output.channel (0);

    if (controls.autoRelease)
        findAutoReleases (peaks, controls.releaseSeconds, samples, count);
    else
        std::fill_n (samples, count, toRate (controls.releaseSeconds));

    const auto attack = toRate (controls.attackSeconds);
    auto y = level;

    holdWindow.process (controls.holdSeconds, count, [&] (int i, auto hold) {
        const auto way = hold (peaks[i]) - y;
        // The fall heads for zero and not for the held peak. The rate in samples[i] is read before
        // the envelope replaces it.
        samples[i] = y = way > 0 ? y + way * attack : y - y * samples[i];
    });

    level = y;
    output.perSample = true;
}
