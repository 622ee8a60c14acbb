/*
 * Checks at 48 kHz how a position turns into a delay of one channel. Positions above 0.5 delay the
 * left channel and those below it the right, by up to 40 ms or 1920 samples, and the mix blends
 * the delayed signal with the direct one. An effect keeps its history between calls to run, so
 * tests make a new one for each case unless the leftover is what they look at.
 */
#include "dsp/delay/HaasEffect.h"

#include "dsp/StereoSignal.h"

#include <gtest/gtest.h>

namespace
{
HaasEffect makeEffect()
{
    HaasEffect effect;
    effect.prepare (48000);
    return effect;
}

StereoSignal run (HaasEffect& effect, const StereoSignal& signal, const ControlPort& position,
                  const ControlPort& mix, int blockSize = maxSubBlockSize)
{
    return processInBlocks (signal, blockSize, [&] (auto& port, int, int count) {
        effect.process (port, position, mix, count);
    });
}
} // namespace

TEST (HaasEffect, delaysOneChannelByItsPosition)
{
    // Halfway to the right end, 0.75 gives 40 * 0.5^3 = 5 ms or 240 samples. Near the centre a
    // second term adds to the cube: 0.375 gives 0.625 + 0.25 = 0.875 ms or 42 samples. Positions
    // of 7 and -3 act as 1 and 0.
    struct
    {
        float position;
        size_t left, right;
    } const cases[] = { { 0.5f, 0, 0 },    { 1, 1920, 0 }, { 0, 0, 1920 }, { 0.75f, 240, 0 },
                        { 0.375f, 0, 42 }, { 7, 1920, 0 }, { -3, 0, 1920 } };

    for (const auto& [position, left, right] : cases)
        for (const auto blockSize : { 512, 61 })
        {
            auto effect = makeEffect();
            auto expected = impulse (3000, 0);
            expected.channels[0][left] = expected.channels[1][right] = 1;
            EXPECT_EQ (run (effect, impulse (3000), standingControl (position, false),
                            standingControl (1, false), blockSize),
                       expected)
                << position;
        }
}

TEST (HaasEffect, mixesTheDelayedSignalWithTheDirectOne)
{
    auto effect = makeEffect();
    const auto out =
        run (effect, impulse (500), standingControl (0.75f, false), standingControl (0.25f, true));
    // The direct impulse keeps 1 - 0.25 of its level at sample 0, and the delayed one gets 0.25 at
    // sample 240.
    EXPECT_FLOAT_EQ (out.channels[0][0], 0.75f);
    EXPECT_FLOAT_EQ (out.channels[0][240], 0.25f);
}

TEST (HaasEffect, glidesBetweenSamplesWhileThePositionMoves)
{
    // A ramp shows the delay of every sample as its distance from the undelayed ramp.
    constexpr auto length = 4800;
    auto ramp = impulse (length, 0);
    for (size_t i = 0; i < length; ++i)
        ramp.channels[0][i] = float (i);

    // The position moves from 0.5 towards 0.75, so the left delay grows from 0 to nearly 240
    // samples.
    const auto positionAt = [] (int i) { return 0.5f + 0.25f * float (i) / length; };
    auto effect = makeEffect();
    const auto out = processInBlocks (ramp, 100, [&] (auto& port, int start, int count) {
        ControlPort position;
        position.perSample = true;
        for (int i = 0; i < count; ++i)
            position.samples[0][i] = positionAt (start + i);
        effect.process (port, position, standingControl (1, false), count);
    });

    for (int i = 300; i < length; ++i)
    {
        // The same curve as in the table above, computed in double precision. At sample 300 the
        // distance is 0.03125 and the delay about 2.9 samples, so a delay rounded to whole samples
        // would exceed the tolerance of 0.01.
        const auto distance = 2 * (double (positionAt (i)) - 0.5);
        const auto milliseconds =
            40 * std::pow (distance, 3) + std::max (0.0, 2 * distance * (1 - 2 * distance));
        ASSERT_NEAR (i - out.channels[0][size_t (i)], 48 * milliseconds, 0.01) << i;
    }
}

TEST (HaasEffect, isSilentAfterAReset)
{
    auto effect = makeEffect();
    const auto position = standingControl (1, false), mix = standingControl (1, false);
    const auto silence = impulse (3000, 0);

    // An infinity left in the history would come out again, and 3000 samples of silence outlast
    // the longest delay of 1920.
    run (effect, impulse (100, std::numeric_limits<float>::infinity()), position, mix);
    effect.reset();
    EXPECT_EQ (run (effect, silence, position, mix), silence);
}
