/*
 * Checks delayed signals against positions and levels worked out from the controls at 48 kHz. Each
 * run of delaySignal builds a fresh Delay, so no echo of one case reaches the next. A control that
 * holds one value gives whole-sample delays, while a per-sample control may give delays between
 * samples.
 */
#include "dsp/delay/Delay.h"

#include "dsp/StereoSignal.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{
StereoSignal delaySignal (const StereoSignal& input, const Delay::Controls& controls, int blockSize,
                          std::function<void (StereoPort&, int)> feedbackFilter = {})
{
    Delay delay;
    delay.prepare (48000);
    // 32768 samples, well above the longest delay used here, which is 12000.
    delay.ring = std::make_shared<RingBuffer> (1 << 15);
    delay.feedbackFilter = std::move (feedbackFilter);
    return processInBlocks (input, blockSize, [&] (StereoPort& port, int, int count) {
        delay.process (port, controls, count);
    });
}
} // namespace

TEST (Delay, cutsAHeldTimeToWholeSamples)
{
    const auto input = noise (15000);
    for (float seconds : { -1.0f, 0.0f, 0.25f, 0.250001f })
    {
        const auto time = standingControl (seconds, false);
        const auto output = delaySignal (input, { time }, 500);
        // 0.250001 seconds come to about 12000.05 samples and are cut to the same 12000 as 0.25,
        // while a negative time counts as no delay.
        const auto samples = seconds > 0 ? 12000 : 0;

        for (const auto& channel : output.channels)
        {
            EXPECT_TRUE (std::all_of (channel.begin(), channel.begin() + samples,
                                      [] (float x) { return x == 0; }));
        }
        EXPECT_TRUE (std::equal (output.channels[1].begin() + samples, output.channels[1].end(),
                                 input.channels[1].begin()));
    }
}

TEST (Delay, echoesFromSideToSide)
{
    const auto time = standingControl (0.001f, false); // echoes within a block
    Delay::Controls controls { time, 0.5f };

    for (bool pingPong : { false, true })
        for (int blockSize : { 1, 100, 512 })
        {
            controls.pingPong = pingPong;
            const auto output = delaySignal (impulse (300), controls, blockSize);
            auto level = 1.0f;

            // 0.001 seconds are 48 samples, so the echoes fall on 48, 96, 144 and so on at levels
            // 1, 0.5, 0.25. With ping-pong the odd ones sound on the right and the even ones on
            // the left.
            for (size_t echo = 1; echo < 6; ++echo, level /= 2)
            {
                const auto isRight = echo % 2 != 0;
                EXPECT_EQ (output.channels[0][48 * echo], pingPong && isRight ? 0 : level);
                EXPECT_EQ (output.channels[1][48 * echo], pingPong && ! isRight ? 0 : level);
            }
        }
}

TEST (Delay, filtersWhatItFeedsBack)
{
    const auto time = standingControl (1.0f / 64, false);
    const auto invert = [] (StereoPort& port, int count) {
        for (auto& channel : port.samples)
            std::transform (channel, channel + count, channel, [] (float x) { return -x; });
    };
    const auto output = delaySignal (impulse (2000), { time, 0.5f }, 100, invert).channels[0];
    // 1/64 second is 750 samples. The first echo has passed the filter once, giving -1, and the
    // second twice with the feedback between: -1 * 0.5 * -1 = 0.5.
    EXPECT_EQ (output[750], -1);
    EXPECT_EQ (output[1500], 0.5f);
}

TEST (Delay, glidesWithAMovingTime)
{
    auto input = impulse (8000);
    for (size_t i = 0; i < 8000; ++i)
        input.channels[0][i] = input.channels[1][i] = std::sin (0.1f * float (i));

    const auto time = standingControl (0.0100052f, true); // between two samples
    const Delay::Controls controls { time, 0, { 0, 1 } };
    const auto output = delaySignal (input, controls, 512);

    for (size_t i = 2000; i < 8000; i += 97)
    {
        // The pair { 0, 1 } in the controls keeps the left delay at 480.25 samples and doubles the
        // right one. A delay cut to 480 would miss by up to 0.1 * 0.25 = 0.025, more than the
        // tolerance.
        EXPECT_NEAR (output.channels[0][i], std::sin (0.1 * (double (i) - 480.25)), 0.02);
        EXPECT_NEAR (output.channels[1][i], std::sin (0.1 * (double (i) - 960.5)), 0.02);
    }
}
