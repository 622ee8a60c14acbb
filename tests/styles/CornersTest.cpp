/*
 * Builds rounded paths for each target and probes which corners are cut off.
 */
#include "styles/Corners.h"

#include <gtest/gtest.h>

TEST (Corners, cutOffJustTheCornersOfTheTarget)
{
    using Target = Corners::Target;

    // Clockwise from the top left
    const std::pair<Target, const char*> cases[] = {
        { Target::Top, "rr--" },   { Target::Bottom, "--rr" }, { Target::Left, "r--r" },
        { Target::Right, "-rr-" }, { Target::None, "----" },   { Target::All, "rrrr" },
    };
    // With radius 10, the top left arc has its centre at (10, 10). The probe at (2, 2) is about
    // 11.3 away, so it is outside only when that corner is round.
    const juce::Point<float> probes[] = { { 2, 2 }, { 38, 2 }, { 38, 18 }, { 2, 18 } };

    for (const auto& [target, expected] : cases)
    {
        const auto path = Corners::of (target, Corners::fullyRound).createPath ({ 40, 20 });
        std::string found;

        for (const auto probe : probes)
            found += path.contains (probe, 0.01f) ? '-' : 'r';

        EXPECT_EQ (found, expected);
    }

    // Half of the shorter side, 20.
    EXPECT_EQ (Corners { Corners::fullyRound }.getRadius ({ 40, 20 }), 10);
}
