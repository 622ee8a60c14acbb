/*
 * Runs noise through a LookaheadLimiter and compares the result with the delayed input, the
 * threshold and the gains it reports. Every call of limit makes a new limiter, so two runs with
 * the same input can be compared exactly. MovingAverage is tested on its own with a few values
 * that can be worked out by hand.
 */
#include "dsp/LookaheadLimiter.h"

#include "dsp/StereoSignal.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{
StereoSignal limit (const StereoSignal& input, const LookaheadLimiter::Controls& controls,
                    int blockSize = 512, std::vector<float>* gains = nullptr)
{
    LookaheadLimiter limiter;
    limiter.prepare (44100);
    ControlPort gain;
    // The gain port is overwritten by the next block, so its values are copied out right after
    // each call.
    return processInBlocks (input, blockSize, [&] (StereoPort& port, int, int count) {
        limiter.process (port, gain, controls, count);
        if (gains != nullptr)
            gains->insert (gains->end(), gain.samples[0], gain.samples[0] + count);
    });
}
} // namespace

TEST (LookaheadLimiter, delaysWhatIsSoftEnough)
{
    // The noise stays within 0.7 and the threshold is 0.8, so nothing is turned down and only the
    // delay remains.
    const auto input = noise (2000);

    // lookahead, second stage, delay
    const std::tuple<float, bool, size_t> cases[] = {
        { 0.5f, false, 132 }, { 1.0f, false, 268 }, { 0.0f, false, 0 }, { 0.5f, true, 144 }
    };
    // The second stage adds 12 samples to the lookahead: 132 + 12 = 144.
    for (const auto& [lookahead, limitsTransients, delay] : cases)
        for (bool perSample : { false, true })
        {
            const auto threshold = standingControl (0.8f, perSample);
            const auto output = limit (input, { threshold, lookahead, 0.5f, 0.5f, false,
                                                limitsTransients, limitsTransients });
            for (size_t i = 0; i < 2000; i += 41)
                ASSERT_NEAR (output.channels[1][i], i < delay ? 0 : input.channels[1][i - delay],
                             1e-6);
        }
}

TEST (LookaheadLimiter, turnsLoudSoundsDownBeforeTheyArrive)
{
    // Every 4000 samples the noise changes between peaks of at most 0.07 and of up to 2.8, far
    // below and far above the threshold of 0.5.
    auto input = noise (20000);
    for (auto& channel : input.channels)
        for (size_t i = 0; i < channel.size(); ++i)
            channel[i] *= i / 4000 % 2 == 0 ? 0.1f : 4.0f;

    const auto threshold = standingControl (0.5f, false);
    for (bool autoRelease : { false, true })
        for (int transients : { 0, 1, 2 })
        {
            // 0 sets neither of the two transient flags, 1 sets both and 2 only the first.
            const LookaheadLimiter::Controls controls { threshold,      0.5f,        0.46f,
                                                        0.5f,           autoRelease, transients > 0,
                                                        transients == 1 };
            std::vector<float> gains;
            const auto output = limit (input, controls, 512, &gains);
            const auto peak =
                *std::max_element (output.channels[0].begin(), output.channels[0].end());
            EXPECT_LE (peak, 0.5f);
            EXPECT_GT (peak, 0.4f);
            // The loud part enters at 4000 and comes out at 4132, or at 4144 with the last flag.
            // The gain must still be open at 3990 and clearly lower by 4140 or 4152.
            EXPECT_GT (gains[3990], 0.99f);
            EXPECT_LT (gains[4140 + (transients == 1 ? 12 : 0)], 0.9f);
            EXPECT_EQ (output, limit (input, controls, 100));
        }

    // Without transients that are kept, the final clip has nothing to do.
    std::vector<float> gains;
    const auto output =
        limit (input, { threshold, 0.5f, 0.46f, 0, false, false, false }, 512, &gains);
    // gains[i] belongs to the output sample i, so it multiplies the input from 132 samples
    // earlier.
    for (size_t i = 132; i < 20000; ++i)
        ASSERT_NEAR (output.channels[0][i], input.channels[0][i - 132] * gains[i], 0.01f) << i;
}

TEST (MovingAverage, isExact)
{
    MovingAverage average;
    average.prepare (10);
    average.setLength (4);

    for (float value : { 1e6f, 3.0f, 0.25f, 0.25f, 0.25f, 0.25f })
        average.process (value);
    // With a length of 4 the average covers five values. The two large ones have left without a
    // trace, so five times 0.25 gives 0.25 exactly.
    EXPECT_EQ (average.process (0.25f), 0.25f);
    // (4 * 0.25 + 1.5) / 5 = 0.5.
    EXPECT_EQ (average.process (1.5f), 0.5f);
}
