#include "statemodel/WaveBreakpoints.h"

#include <algorithm>

namespace
{
template <typename T>
struct Cubic
{
    /** Brings t nearer to where the cubic reaches u, by Halley's method. */
    T improve (T t, T u) const
    {
        constexpr auto tiny = T (1e-30); // where the curve is level there is nothing to improve
        const auto error = ((a * t + b) * t + c) * t - u;
        const auto slope = (3 * a * t + 2 * b) * t + c;
        const auto bend = 3 * a * t + b;
        return t - error * slope / (slope * slope - error * bend + tiny);
    }

    T a, b, c;
};

/** Six times the x that a segment of four control points reaches at its end. */
int getEnd (const int* x) { return x[1] + 4 * x[2] + x[3]; }

/** Finds the t, from 0 to 1, at which a segment of the curve reaches a position. Seen from the
    segment's start, and with its width as 1, the position is ((a t + b) t + c) t. */
struct CubicSolver
{
    explicit CubicSolver (const int* x)
        : start (x[0] + 4 * x[1] + x[2]),
          scale (1.0 / (getEnd (x) - start)),
          exact { scale * (x[3] - x[0] + 3 * (x[1] - x[2])), scale * 3 * (x[0] - 2 * x[1] + x[2]),
                  scale * 3 * (x[2] - x[0]) },
          rough { float (exact.a), float (exact.b), float (exact.c) },
          startSlope (rough.c),
          endSlope (float (scale * 3 * (x[3] - x[1])))
    {
        // So many that the last step, which is exact, leaves an error below 1e-8
        const auto flattest = std::min (startSlope, endSlope);
        numRoughSteps = flattest > 0.2f ? 1 : flattest > 0.01f ? 2 : 7;
    }

    double getTarget (int position) const { return (6 * position - start) * scale; }

    /** From a simpler curve that has the same slopes at both ends. */
    float guess (float u) const
    {
        const auto v = u * (1 - u), product = startSlope * endSlope;
        return endSlope * (startSlope * u * u + v) /
               (product + (startSlope + endSlope - 2 * product) * v + 1e-30f);
    }

    int start;
    double scale;
    Cubic<double> exact;
    Cubic<float> rough;
    float startSlope, endSlope;
    int numRoughSteps;
};

/** Writes the values of one segment from a position on. */
void renderSegment (const int* x, const float* y, int position, float* values, int count)
{
    const auto isSame = [=] (int i, int j) { return x[i] == x[j] && y[i] == y[j]; };

    if ((isSame (1, 0) || isSame (1, 3)) && (isSame (2, 0) || isSame (2, 3)))
    {
        const auto slope = (double (y[3]) - y[0]) / (x[3] - x[0]);

        for (int i = 0; i < count; ++i)
            values[i] = float (y[0] + slope * (position + i - x[0]));
        return;
    }

    const CubicSolver solver (x);

    // Each loop handles several positions at once: no t depends on that of its neighbour
    for (int i = 0; i < count; ++i)
        values[i] = solver.guess (float (solver.getTarget (position + i)));

    for (int step = 0; step < solver.numRoughSteps; ++step)
        for (int i = 0; i < count; ++i)
            values[i] = solver.rough.improve (values[i], float (solver.getTarget (position + i)));

    const double y0 = y[0], y1 = y[1], y2 = y[2], y3 = y[3];
    const auto a = (y3 - y0) / 6 + (y1 - y2) / 2, b = (y0 + y2) / 2 - y1, c = (y2 - y0) / 2,
               d = (y0 + 4 * y1 + y2) / 6;

    for (int i = 0; i < count; ++i)
    {
        const auto t = solver.exact.improve (values[i], solver.getTarget (position + i));
        values[i] = float (((a * t + b) * t + c) * t + d);
    }
}
} // namespace

void WaveBreakpoints::addPoint (int pointX, float pointY, int factor)
{
    if (numPoints == maxPoints)
        return;

    ++numPoints;
    for (int i = std::clamp (factor, 1, 3); i > 0; --i, ++count)
    {
        x[count] = pointX;
        y[count] = pointY;
    }
}

void WaveBreakpoints::closeCycle (int length)
{
    if (count == 0)
        return;

    std::copy_backward (x, x + count, x + count + 3);
    std::copy_backward (y, y + count, y + count + 3);

    // A short wave repeats more than once, so what was just written may be read again
    const auto repeat = [&] (int to, int from, int distance) {
        x[to] = x[from] + distance;
        y[to] = y[from];
    };

    for (int i = 2; i >= 0; --i)
        repeat (i, i + count, -length);
    for (int i = count + 3; i < count + 6; ++i)
        repeat (i, i - count, length);

    count += 6;
}

void renderWaveTable (const WaveBreakpoints& breakpoints, float* values, int count)
{
    int position = 0;

    for (int i = 0; i + 3 < breakpoints.count && position < count; ++i)
    {
        // Up to the last position before the segment's end
        const auto end = std::min (count, (getEnd (breakpoints.x + i) + 5) / 6);

        if (end > position)
        {
            renderSegment (breakpoints.x + i, breakpoints.y + i, position, values + position,
                           end - position);
            position = end;
        }
    }

    std::fill (values + position, values + count, 0.0f);
}

float waveValueAt (const WaveBreakpoints& breakpoints, int position)
{
    int first = 0, last = std::max (0, breakpoints.count - 3);

    while (first < last) // the first segment that ends behind the position
    {
        const auto middle = (first + last) / 2;

        if (getEnd (breakpoints.x + middle) > 6 * position)
            last = middle;
        else
            first = middle + 1;
    }

    float value = 0;
    if (first + 3 < breakpoints.count)
        renderSegment (breakpoints.x + first, breakpoints.y + first, position, &value, 1);
    return value;
}
