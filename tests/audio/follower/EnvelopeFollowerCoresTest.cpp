/*
 * Runs the two envelope follower cores over bursts and decaying notes, and compares their
 * envelopes with a slow reference model or with values worked out from the time constants. run()
 * prepares a core, feeds it block by block and joins the envelopes; block size and the form of the
 * controls can be varied, which must not alter the result.
 */
#include "audio/follower/EnvelopeFollowerCoreAnalog.h"
#include "audio/follower/EnvelopeFollowerCoreProportional.h"
#include "dsp/StereoSignal.h"

#include <gtest/gtest.h>

namespace
{
constexpr auto rate = 48000;

struct Settings
{
    // Times are in seconds. The threshold is in decibels for the analog core and a plain level for
    // the proportional one.
    float attack, hold, release;
    bool autoRelease = false;
    float threshold = 0, slope = 1;
};

std::vector<float> run (EnvelopeFollowerCore&& core, const StereoSignal& input,
                        const Settings& settings, int blockSize = 512, bool perSample = false,
                        int autoReleaseFrom = 0)
{
    const auto threshold = standingControl (settings.threshold, perSample);
    const auto slope = standingControl (settings.slope, perSample);
    std::vector<float> envelope;
    core.prepare (rate);

    processInBlocks (input, blockSize, [&] (StereoPort& port, int start, int count) {
        ControlPort output;
        core.process (port, output,
                      { settings.attack, settings.hold, settings.release,
                        settings.autoRelease && start >= autoReleaseFrom, threshold, slope },
                      count);
        envelope.insert (envelope.end(), output.channel (0), output.channel (0) + count);
    });

    return envelope;
}

/** A level on the right channel alone, and silence after it. */
StereoSignal burst (size_t length, float level, size_t totalLength = rate)
{
    auto signal = impulse (totalLength, 0);
    // The level is negative and on one channel, so a detector that ignored the sign or the right
    // channel would miss it.
    std::fill_n (signal.channels[1].begin(), length, -level);
    return signal;
}

/** Bass notes of changing loudness. */
StereoSignal notes (float dcOffset = 0)
{
    auto signal = impulse (rate, 0);
    for (size_t i = 0; i < rate; ++i)
        signal.channels[i / 12000 % 2][i] =
            dcOffset + std::sin (0.02f * float (i)) * std::exp (-float (i % 12000) / 2000);
    return signal;
}

/** The compressor as it would be wired: the gain reduction turns down the detector's input. */
std::vector<float> compressWithRealFeedback (const StereoSignal& input, const Settings& settings)
{
    const auto saturate = [] (double x) {
        // The curve reaches exactly 1 at 3, as 3 * 36 / 108, so the upper clamp joins without a
        // step. Negative values become 0, which switches the attack off while the target is below
        // the state.
        x = std::clamp (x, 0.0, 3.0);
        return x * (x * x + 27) / (9 * x * x + 27);
    };
    const auto toRate = [] (double seconds) {
        return 1 - std::pow (0.368, 1.1 / (seconds * rate));
    };
    const auto g = std::tan (3.14159265 * 2 / rate);
    double dc[2] = {}, states[2] = {}, reduction = 0;
    std::vector<double> targets;
    std::vector<float> envelope;

    for (size_t i = 0; i < input.channels[0].size(); ++i)
    {
        auto peak = 1.0;

        for (size_t c = 0; c < 2; ++c)
        {
            // Six decibels are a factor of two, so after this gain a level of 1 is the threshold:
            // at -30 the input is multiplied by 32. The reduction is that of the sample before,
            // which closes the loop.
            const auto x =
                input.channels[c][i] * std::exp2 ((-0.02 * reduction - settings.threshold) / 6);
            const auto step = (x - dc[c]) * g / (1 + g);
            peak = std::max (peak, std::abs (x - dc[c] - step));
            dc[c] += 2 * step;
        }

        const auto excess = 6 * std::log2 (peak) * settings.slope;
        // A soft knee: far above the threshold this is the excess minus 0.5, while close to it the
        // two terms nearly cancel.
        targets.push_back (excess - 0.5 * saturate (2 * excess));
        const auto numHeld = std::min (int (i), int (settings.hold * rate)) + 1;
        // The hold is a running maximum over the current target and those within the hold time; at
        // the start there are fewer. A hold of 0 leaves just the current one.
        const auto target = *std::max_element (targets.end() - numHeld, targets.end());

        for (size_t s = 0; s < 2; ++s)
        {
            const auto way = target - states[s];
            // The attack grows with the distance: at 10 decibels the factor is about 0.98, at 2
            // only 0.016. The release pulls towards 0 all the time, even during an attack.
            states[s] += saturate (0.002 * way * way * way) * toRate (settings.attack) * way -
                         states[s] * toRate (s == 0 ? settings.release : 0.7);
        }

        reduction = settings.autoRelease ? (states[0] + states[1]) / 2 : states[0];
        envelope.push_back (float (reduction));
    }

    return envelope;
}
} // namespace

TEST (EnvelopeFollowerCoreAnalog, reducesAsACompressorWithFeedbackDoes)
{
    const Settings cases[] = { { 0.0002f, 0, 0.15f, false, -30, 0.5f },
                               { 0.00001f, 0, 0.05f, true, -50, 0.99f },
                               { 0.02f, 0.004f, 2, true, -20, 0.75f } };

    for (const auto& settings : cases)
    {
        const auto input = notes (settings.threshold > -30 ? 0.3f : 0);
        const auto expected = compressWithRealFeedback (input, settings);
        const auto envelope = run (EnvelopeFollowerCoreAnalog(), input, settings);
        auto worst = 0.0f;

        for (size_t i = 0; i < expected.size(); ++i)
            worst = std::max (worst, std::abs (envelope[i] - expected[i]));

        // Makes sure that there was real reduction to compare, as two flat envelopes would agree
        // as well.
        EXPECT_GT (*std::max_element (envelope.begin(), envelope.end()), 5);
        EXPECT_LT (worst, 0.03) << "decibels at a threshold of " << settings.threshold;
    }
}

TEST (EnvelopeFollowerCoreProportional, attacksHoldsAndReleasesInItsTimes)
{
    const auto envelope = run (EnvelopeFollowerCoreProportional(), burst (2400, 0.9f),
                               { 0.02f, 0.1f, 0.2f, false, 0.1f, 0.5f });
    const auto holdEnd = size_t (2400 + 4800 - 1);

    // Each time is two time constants
    EXPECT_NEAR (envelope[479], 0.4 * (1 - 0.368), 1e-4);
    // The target is (0.9 - 0.1) * 0.5 = 0.4. The burst ends after five time constants of attack,
    // just short of it, and the hold gives the envelope time to arrive.
    EXPECT_NEAR (envelope[holdEnd], 0.4, 1e-4);
    EXPECT_LT (envelope[holdEnd + 1], envelope[holdEnd]);
    EXPECT_NEAR (envelope[holdEnd + 4800], 0.4 * 0.368, 1e-4);
}

TEST (EnvelopeFollowerCoreProportional, releasesByItselfQuicklyAfterADropAndElseSlowly)
{
    const auto getReleaseSeconds = [] (float levelAfterwards, size_t when) {
        auto input = burst (4800, 1);
        std::fill (input.channels[0].begin(), input.channels[0].end(), levelAfterwards);
        const auto envelope =
            run (EnvelopeFollowerCoreProportional(), input, { 0.001f, 0, 0.4f, true });
        // Works out the time constant from the decay over 100 samples, and doubles it because a
        // release time is two of them. This holds while the envelope is still above the level that
        // follows the burst.
        return 2 * 100.0 / rate / std::log (envelope[when] / envelope[when + 100]);
    };

    EXPECT_NEAR (getReleaseSeconds (0, 4800 + 2400), 0.4 / 4, 0.002);
    EXPECT_NEAR (getReleaseSeconds (0.8f, 4800 + 50), 0.4 + 0.5, 0.01);
}

TEST (EnvelopeFollowerCores, dependNeitherOnBlocksNorOnHowControlsAreTold)
{
    for (const auto autoRelease : { false, true })
        for (const auto hold : { 0.0f, 0.001f, 0.1f })
        {
            const Settings analog { 0.001f, hold, 0.1f, autoRelease, -30, 0.7f };
            const Settings linear { 0.001f, hold, 0.1f, autoRelease, 0.2f, 0.7f };

            // The comparison is exact: the same controls, told once per block or for every sample,
            // must give identical envelopes.
            EXPECT_TRUE (run (EnvelopeFollowerCoreAnalog(), notes(), analog) ==
                         run (EnvelopeFollowerCoreAnalog(), notes(), analog, 37, true));
            EXPECT_TRUE (run (EnvelopeFollowerCoreProportional(), notes(), linear) ==
                         run (EnvelopeFollowerCoreProportional(), notes(), linear, 37, true));
        }
}

TEST (EnvelopeFollowerCores, goOnFromWhereTheyAreWhenTheReleaseBecomesAutomatic)
{
    const auto analog = run (EnvelopeFollowerCoreAnalog(), burst (500, 1),
                             { 0.001f, 0, 0.4f, true, -30, 0.7f }, 512, false, 1024);
    EXPECT_GT (analog[1023], 10);
    EXPECT_NEAR (analog[1024], analog[1023], 0.01);

    // Stages that started from 0 would see no drop, and release slowly
    const auto linear = run (EnvelopeFollowerCoreProportional(), burst (500, 1),
                             { 0.001f, 0, 0.4f, true }, 512, false, 1024);
    EXPECT_NEAR (linear[1024], linear[1023], 0.001);
    // 0.1 seconds after the switch, the quick release of 0.4 / 4 seconds has passed two time
    // constants and leaves about 0.13. The slow one would still be near 0.76.
    EXPECT_LT (linear[1024 + 4800], 0.3f);
}
