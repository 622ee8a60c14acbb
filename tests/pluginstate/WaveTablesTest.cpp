/*
 * Renders waves given as points into WaveTables and checks the cubic segments, the sampled values
 * and the position lists that come out. The fixture switches on hard corners and floor points
 * before its first rendering, and a later rendering has to replace what an earlier one left. The
 * tests then read the segments at fractional positions or compare the lists directly.
 */
#include "pluginstate/WaveTables.h"

#include "core/AllocationCounter.h"
#include "statemodel/WaveStateModel.h"

#include <gtest/gtest.h>

namespace
{
struct Fixture
{
    explicit Fixture (const std::vector<WavePoint>& points)
    {
        tables->hardCorners = tables->floorPoints = true;
        render (points);
    }

    void render (const std::vector<WavePoint>& points)
    {
        wave.setPoints (points);
        tables->render (wave);
    }

    /** As an oscillator reads it. */
    float getValue (double position) const
    {
        // Position 1000.5 takes segment 1000 with f = 0.5. At f = 0 only d is left, so d is the
        // value at the whole position. The position must be neither negative nor beyond the last
        // segment.
        const auto& s = tables->segments[int (position)];
        const auto f = float (position - int (position));
        return ((s.a * f + s.b) * f + s.c) * f + s.d;
    }

    WaveStateModel wave;
    std::unique_ptr<WaveTables> tables = std::make_unique<WaveTables>();
};
} // namespace

TEST (WaveTables, followTheWaveBetweenThePositions)
{
    const Fixture sine { { { 0, -1, 1 }, { 4096, 1, 1 } } };

    // The successor of 8191 is values[0] through the remainder, so the curve has to close at the
    // end of the cycle without a step.
    for (const int x : { 0, 1, 1000, 4096, 8189, 8190, 8191 })
    {
        const auto value = sine.tables->values[x], next = sine.tables->values[(x + 1) % 8192];
        EXPECT_EQ (sine.getValue (x), value) << x;
        EXPECT_NEAR (sine.getValue (x + 0.5), (value + next) / 2, 1e-6) << x;
        EXPECT_NEAR (sine.getValue (x + 0.9999), next, 1e-6) << x;
    }

    EXPECT_TRUE (sine.tables->hasTables);
    EXPECT_TRUE (sine.tables->jumpList.empty());
}

TEST (WaveTables, holdTheValueUpToAJump)
{
    // Down at 100, up again at 101, and up at the end of the cycle
    const Fixture pulses { { { 0, 1, 3 },
                             { 100, 1, 3 },
                             { 100, -1, 3 },
                             { 101, 0.5f, 3 },
                             { 4000, 0.5f, 3 },
                             { 4001, 0.5f, 3 },
                             { 8192, -1, 3 } } };
    EXPECT_EQ (pulses.tables->jumpList, (std::vector<int> { 0, 100, 101 }));
    EXPECT_EQ (pulses.tables->floorList, (std::vector<int> { 100, 8192 }));

    for (const double f : { 0.0, 0.3, 0.7, 0.9999 })
    {
        EXPECT_EQ (pulses.getValue (98 + f), 1) << f;
        EXPECT_EQ (pulses.getValue (99 + f), 1) << f;
        EXPECT_EQ (pulses.getValue (100 + f), -1) << f;
        EXPECT_EQ (pulses.getValue (101 + f), 0.5f) << f;
        EXPECT_EQ (pulses.getValue (0 + f), 1) << f;
        // Position 0 is a jump as well, so the last segment must stay near its own value and not
        // head for values[0], which is 1.
        EXPECT_NEAR (pulses.getValue (8191 + f), pulses.tables->values[8191], 1e-4) << f;
    }
}

TEST (WaveTables, knowFlatWaves)
{
    // This first wave has jumps, so lists left over from it would show up after the flat waves.
    Fixture wave { { { 0, 1, 3 }, { 4096, -1, 3 }, { 4096, 1, 3 } } };

    for (const auto& points : { std::vector<WavePoint>(), { { 0, 0.3f, 3 }, { 900, 0.3f, 1 } } })
    {
        wave.render (points);
        const auto& tables = *wave.tables;
        EXPECT_FALSE (tables.hasTables);
        EXPECT_TRUE (tables.jumpList.empty() && tables.floorList.empty());
    }
}

TEST (WaveTables, areRenderedWithoutAllocating)
{
    Fixture wave { {} };
    std::vector<WavePoint> points; // up and down at every position
    for (int x = 0; x < 3000; ++x)
        points.push_back ({ x, x % 2 == 0 ? -1.0f : 1.0f, 3 });
    wave.wave.setPoints (points);

    // Only the rendering is counted, as setPoints has run before. 250 floors are half of 500
    // alternating points, while 1500 low points were passed in.
    EXPECT_EQ (countHeapCalls ([&] { wave.tables->render (wave.wave); }), 0u);
    EXPECT_EQ (wave.tables->jumpList.size(), 499u);
    EXPECT_EQ (wave.tables->floorList.size(), 250u);
}
