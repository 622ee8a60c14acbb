/*
 * Plays a running count through one PaddingDelay in blocks of 100, so an output value tells which
 * input sample it was.
 */
#include "dsp/delay/PaddingDelay.h"

#include <gtest/gtest.h>

TEST (PaddingDelay, growsAtOnceAndShrinksWhenTheNewWayIsFilled)
{
    PaddingDelay padding;
    auto position = 0;

    const auto play = [&] (int delay) {
        StereoPort port;
        port.perSample = true;
        for (int i = 0; i < 100; ++i)
            port.channel (0)[i] = port.channel (1)[i] = float (position + i);
        padding.process (port, 100, delay);
        position += 100;
        return std::vector<float> (port.channel (1), port.channel (1) + 100);
    };

    play (0);
    EXPECT_EQ (play (16)[0], 100 - 16);

    // The old delay of 16 lasts for 16 more samples, up to value 199, then the output jumps to
    // 210.
    const auto shrinking = play (10);
    EXPECT_EQ (shrinking[15], 200 + 15 - 16);
    EXPECT_EQ (shrinking[16], 200 + 16 - 10);
}
