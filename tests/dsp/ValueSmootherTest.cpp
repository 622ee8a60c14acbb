/*
 * Compares the smoother's path after a jump with a reference of three low passes in a row, for
 * several block sizes and for held and per-sample controls. The smoother writes its result into
 * the control port it is given, so the helper sets the port anew before each block.
 */
#include "dsp/ValueSmoother.h"

#include <gtest/gtest.h>

#include <cmath>
#include <vector>

namespace
{
constexpr auto sampleRate = 48000.0;

/** What the smoother makes of a control that jumps from 0 to the value, in blocks of this size. */
std::vector<float> smoothStep (float value, int blockSize, bool perSample = false)
{
    ValueSmoother smoother;
    smoother.prepare (sampleRate);
    ControlPort control;
    // Fixes the starting point at 0. Without this call the smoother would start at its target and
    // there would be no glide to look at.
    EXPECT_FALSE (smoother.process (control, blockSize));
    std::vector<float> output;

    while (output.size() < 10000)
    {
        control.setConstant (value);
        if (perSample)
            control.expandConstant (blockSize);
        smoother.process (control, blockSize);
        // Once the smoother has arrived, the port may hold a single value, which must be spread
        // out before a whole block is copied.
        control.expandConstant (blockSize);
        output.insert (output.end(), control.channel (0), control.channel (0) + blockSize);
    }

    return output;
}
} // namespace

TEST (ValueSmoother, glidesThroughThreeLowPassesUntilItArrives)
{
    // The feedback of a one-pole low pass at 11.4626 Hz, about 0.9985.
    const auto a = std::exp (-2 * std::acos (-1.0) * 11.4626 / sampleRate);
    double stages[3] = {};
    std::vector<float> expected;

    for (int i = 0; i < 10000; ++i)
    {
        double x = 0.8f;
        // x carries the output of each stage into the next, all within the same sample.
        for (auto& stage : stages)
            x = stage = (1 - a) * x + a * stage;
        expected.push_back (float (x));
    }

    for (const auto blockSize : { 1, 7, 64, 509, 512 })
        for (const auto perSample : { false, true })
        {
            const auto output = smoothStep (0.8f, blockSize, perSample);

            for (size_t i = 0; i < expected.size(); ++i)
                ASSERT_NEAR (output[i], expected[i], 0x1p-13) << blockSize << ' ' << i;
            // The reference only creeps towards 0.8, but with a held control the smoother must end
            // on it exactly.
            EXPECT_TRUE (perSample || output.back() == 0.8f);
        }
}

TEST (ValueSmoother, startsAtItsTarget)
{
    ValueSmoother smoother;
    smoother.prepare (sampleRate);
    ControlPort control;

    for (const auto value : { 0.3f, 0.9f })
    {
        // Without the reset the second value, 0.9, would be reached by a glide from 0.3.
        smoother.reset();
        control.setConstant (value);
        EXPECT_FALSE (smoother.process (control, 64));
        EXPECT_EQ (control.channel (0)[0], value);
    }
}
