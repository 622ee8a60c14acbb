/*
 * Sends a constant through the bypass while the processed signal is 0, so that the output tells
 * when the dry signal fades in or out and how fast.
 */
#include "audio/BypassProcessor.h"

#include <gtest/gtest.h>

TEST (BypassProcessor, fadesWhenTheLateSignalHasTheSameAge)
{
    constexpr auto latency = 300;
    BypassProcessor bypass;
    bypass.prepare (48000);
    bypass.latency = latency;

    // The input is 1 and the processed signal 0, so that the output shows the gain of the dry one
    const auto play = [&] (bool isBypassed, int numSamples) {
        std::vector<float> output;
        bypass.isBypassed = isBypassed;

        for (int done = 0; done < numSamples; done += 100)
        {
            std::vector<float> channel (100, 1.0f);
            float* const audio[] = { channel.data() };
            bypass.captureInput (audio, 1, 100);
            std::fill (channel.begin(), channel.end(), 0.0f);
            bypass.fadeOutput (audio, 1, 100);
            output.insert (output.end(), channel.begin(), channel.end());
        }

        return output;
    };

    EXPECT_EQ (play (false, 5000).back(), 0);

    // Each run switches at its first sample, but the output must not react before sample 300. The
    // fade then takes 96 samples, so index 347 is the 48th of them, at half the gain.
    for (auto isBypassed : { true, false })
    {
        const float before = isBypassed ? 0 : 1, after = 1 - before;
        const auto output = play (isBypassed, 6000);
        constexpr auto fadeEnd = latency + 96; // 2 ms

        EXPECT_EQ (output[latency - 1], before);
        EXPECT_NEAR (output[latency + 47], 0.5f, 0.02f);
        EXPECT_EQ (output[fadeEnd], after);
        EXPECT_EQ (output.back(), after);

        // A linear fade moves by 1/96, about 0.0104, per sample, whereas a hard switch would be a
        // step of 1.
        for (size_t i = 1; i < output.size(); ++i)
            ASSERT_LT (std::abs (output[i] - output[i - 1]), 0.02f) << i;
    }
}
