/*
 * Sends a counting signal through one SampleDelay while the delays change between runs of blocks,
 * and expects the count to be late by exactly the delay, with zeros before the start.
 */
#include "dsp/delay/SampleDelay.h"

#include <gtest/gtest.h>

#include <utility>

TEST (SampleDelay, delaysEachChannelAndKeepsItsHistoryWithoutDelay)
{
    SampleDelay delay;
    delay.prepare (3000);
    auto time = 0; // the signal counts its samples, with the right channel negative

    const std::pair<int, int> delays[] = { { 0, 0 },      { 10, 2999 }, { 300, 0 },
                                           { 3000, 512 }, { 0, 1 },     { 3000, 3000 } };

    // A pair of delays lasts 3684 samples. When { 10, 2999 } takes over, the right channel must at
    // once give sample 685, which was played while the delay was 0.
    for (const auto& [left, right] : delays)
        for (const auto n : { 512, 1, 511, 100, 512, 512, 512, 512, 512 })
        {
            StereoPort audio;
            audio.perSample = true;
            for (int i = 0; i < n; ++i)
            {
                audio.samples[0][i] = float (time + i);
                audio.samples[1][i] = -float (time + i);
            }

            delay.delays[0] = left;
            delay.delays[1] = right;
            delay.process (audio, n);

            for (int i = 0; i < n; ++i, ++time)
            {
                ASSERT_EQ (audio.samples[0][i], float (std::max (0, time - left)));
                ASSERT_EQ (audio.samples[1][i], -float (std::max (0, time - right)));
            }
        }
}
