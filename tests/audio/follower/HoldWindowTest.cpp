/*
 * Checks the running maximum of a hold window against a plain search through the recorded levels,
 * over 400 blocks of random size and length. Each sample is recorded first and then passed to
 * `hold`, so both sides know the same past.
 */
#include "audio/follower/HoldWindow.h"

#include <gtest/gtest.h>

#include <random>

TEST (HoldWindow, agreesWithASearchWhileItsLengthAndTheBlocksChange)
{
    constexpr auto rate = 2048; // the ring comes round several times
    std::minstd_rand random;
    std::vector<float> levels;
    HoldWindow window;
    window.prepare (rate);

    for (int block = 0; block < 400; ++block)
    {
        const int lengths[] = { 1, 2, 63, 64, 65, 300, 700, rate / 2, rate / 2, 0 };
        // The length of 0 comes last in the list and can be drawn only in every fiftieth block.
        const auto length = lengths[random() % (block % 50 == 0 ? 10 : 9)];

        if (block == 150)
            window.reset();
        if (block == 150 || length == 0)
            levels.clear();

        window.process (
            float (length) / rate, int (1 + random() % maxSubBlockSize), [&] (int, auto hold) {
                // Falling for long stretches, so that the oldest level is the one that counts
                const auto level = float (1500 - levels.size() % 1500) + float (random() % 3);
                levels.push_back (level);
                // The current level counts besides the held ones, so a length of 64 searches 65
                // levels.
                const auto numHeld = std::min (int (levels.size()), length + 1);

                ASSERT_EQ (hold (level), *std::max_element (levels.end() - numHeld, levels.end()))
                    << "block " << block;
            });

        if (length == 0)
            levels.clear();
        // A failed ASSERT leaves only the lambda, so the loop has to be stopped here.
        ASSERT_FALSE (HasFailure());
    }
}
