/*
 * Checks the pairs of gains that four pan laws return for positions at the ends, between them and
 * beyond them.
 */
#include "dsp/PanLaws.h"

#include <gtest/gtest.h>

TEST (PanLaws, shareASignalBetweenTwoChannels)
{
    // Positions below 0 or above 1 must give the gains of the nearer end: panGains6Db makes 2 and
    // 0 of -1.
    struct
    {
        PanGains (*law) (float);
        float x, first, second;
    } const cases[] = {
        { panGains3Db, 0, 1.4142136f, 0 },
        { panGains3Db, 0.25f, 1.3031f, 0.5505f },
        { panGains3Db, 0.5f, 1, 1 },
        { panGains4p5Db, 0, 1.6817928f, 0 },
        { panGains4p5Db, 0.25f, 1.4875f, 0.4084f },
        { panGains4p5Db, 1.5f, 0, 1.6817928f },
        { panGains6Db, -1, 2, 0 },
        { panGains6Db, 0.75f, 0.5f, 1.5f },
        { panGains0Db, 2, 0, 1 },
        { panGains0Db, 0.25f, 1, 0.5f },
    };

    for (const auto& [law, x, first, second] : cases)
    {
        const auto gains = law (x);
        EXPECT_NEAR (gains.first, first, 1e-4f) << x;
        EXPECT_NEAR (gains.second, second, 1e-4f) << x;
    }
}
