/*
 * Compares the breakpoints rendered from a wave with a slow but simple evaluation of the same
 * cubic spline. evaluateByHalving() searches for the curve parameter at a position, and both
 * renderWaveTable() and waveValueAt() must agree with it. Further tests cover the limit on points,
 * the empty wave and the shapes of the pens.
 */
#include "statemodel/PenShapes.h"
#include "statemodel/WaveStateModel.h"

#include <gtest/gtest.h>

#include <random>

namespace
{
constexpr int cycle = WavePoint::maxX;

// The weights of a uniform cubic B-spline, which add up to 6. At t = 0 they are 1, 4, 1 and 0, so
// the curve usually passes near its control points and not through them.
double spline (double a, double b, double c, double d, double t)
{
    const auto s = 1 - t;
    return (a * s * s * s + b * (3 * t * t * t - 6 * t * t + 4) +
            c * (3 * s * s * s - 6 * s * s + 4) + d * t * t * t) /
           6;
}

/** Halves the segment that spans the position until it is found. The control points are those of
    five cycles in a row. */
double evaluateByHalving (const std::vector<WavePoint>& points, int position)
{
    std::vector<std::pair<int, double>> knots;

    // Neighbouring cycles are needed because a segment near an edge takes control points from
    // beyond it. A point enters as often as its factor says, which pulls the curve towards it.
    for (int i = -2; i <= 2; ++i)
        for (const auto& point : points)
            knots.insert (knots.end(), size_t (point.factor), { point.x + i * cycle, point.y });

    for (size_t i = 0; i + 3 < knots.size(); ++i)
    {
        const auto* const k = &knots[i];
        const auto getDistance = [&] (double t) { // from the segment's first control point
            return spline (0, k[1].first - k[0].first, k[2].first - k[0].first,
                           k[3].first - k[0].first, t);
        };

        // A segment ends at (k1 + 4 * k2 + k3) / 6. Those that end at or before the position are
        // skipped; multiplying by 6 keeps the comparison in whole numbers.
        if (k[1].first + 4 * k[2].first + k[3].first <= 6 * position)
            continue;

        double low = 0, high = 1;
        // Positions never fall along a segment because the points are sorted, so halving works.
        // Fifty steps narrow the parameter to 2^-50.
        for (int step = 0; step < 50; ++step)
        {
            const auto middle = (low + high) / 2;
            (getDistance (middle) <= position - k[0].first ? low : high) = middle;
        }

        return spline (k[0].second, k[1].second, k[2].second, k[3].second, low);
    }

    // Reached when there are no points.
    return 0;
}

WaveBreakpoints makeBreakpoints (const std::vector<WavePoint>& points)
{
    WaveStateModel wave;
    wave.setPoints (points);
    return wave.renderBreakpoints();
}
} // namespace

TEST (WaveBreakpoints, makeTheCurveOfASpline)
{
    std::vector<std::vector<WavePoint>> waves {
        { { 300, -0.4f, 1 } },
        { { 0, -1, 1 }, { 4096, 1, 1 } },
        { { 0, -1, 1 }, { 1, 1, 1 } },
        { { 0, -1, 3 }, { 8192, 1, 3 } },
        { { 0, -1, 1 }, { 0, 1, 1 }, { 0, 0, 1 }, { 8192, 0.5f, 1 } }, // level where it starts
        { { 8191, 0, 1 }, { 8192, 1, 1 }, { 8192, -1, 2 }, { 8192, 0.5f, 1 } },
    };

    // Not seeded, so each run tests the same waves.
    std::mt19937 random;
    for (const int numPoints : { 3, 16, 100, 500 })
        for (const int maxFactor : { 1, 3 })
        {
            auto& points = waves.emplace_back();
            for (int i = 0; i < numPoints; ++i)
                points.push_back ({ int (random() % (cycle + 1)), float (random() % 201) / 100 - 1,
                                    1 + int (random() % unsigned (maxFactor)) });
            // Both the wave and the evaluation above are given points in order of position.
            std::sort (points.begin(), points.end(),
                       [] (const auto& a, const auto& b) { return a.x < b.x; });
        }

    for (const auto& points : waves)
    {
        const auto breakpoints = makeBreakpoints (points);
        std::vector<float> values (cycle);
        renderWaveTable (breakpoints, values.data(), cycle);
        double largestError = 0;

        // Visits every position within about ten of either edge, where the cycles join, and every
        // seventh between.
        for (int x = 0; x < cycle; x += x < 10 || x > cycle - 10 ? 1 : 7)
        {
            const auto expected = evaluateByHalving (points, x);
            const auto error = std::max (std::abs (values[size_t (x)] - expected),
                                         std::abs (waveValueAt (breakpoints, x) - expected));
            largestError = error <= largestError ? largestError : error; // keeps what is no number
        }

        EXPECT_LT (largestError, 1e-6) << points.size() << " points from " << points.front().x;
    }
}

TEST (WaveBreakpoints, countTheFirst500Points)
{
    std::vector<WavePoint> points;
    for (int i = 0; i < 5000; ++i)
        points.push_back ({ i, 1, i < 500 ? 5000 : 1 });

    const auto breakpoints = makeBreakpoints (points);
    // 1506 is three for each of the first 500 points and six more, so a factor of 5000 counts as
    // three and the later points are left out.
    EXPECT_EQ (breakpoints.count, 1506);
    EXPECT_EQ (breakpoints.x[1502], 499);
    EXPECT_EQ (breakpoints.x[1503], cycle);

    EXPECT_EQ (makeBreakpoints ({}).count, 0);
    EXPECT_EQ (waveValueAt (makeBreakpoints ({}), 0), 0);
}

TEST (PenShapes, areALineABumpAndAStep)
{
    const auto shapes = createPenShapes();
    ASSERT_EQ (shapes.size(), 3u);
    // One row for each shape, with the heights at the places 0, 128 and 255 of its preview. The
    // line ends at 255 / 256, just short of 1.
    const float values[][3] = { { 0, 0.5f, 0.99609375f }, { 0, 0.9583f, 0 }, { 0, 0.5f, 1 } };

    for (size_t i = 0; i < 3; ++i)
    {
        EXPECT_EQ (shapes[i].isLine, i == 0);
        ASSERT_EQ (shapes[i].preview.size(), 256u);
        for (const int place : { 0, 1, 2 })
            EXPECT_NEAR (shapes[i].preview[size_t (std::min (place * 128, 255))], values[i][place],
                         0.02)
                << i;
    }
}
