#pragma once

/** The control points of a wave's curve, a uniform cubic B-spline. A point stands in it as often as
    its factor says: once, the curve only passes near it; three times, it turns there sharply. */
struct WaveBreakpoints
{
    static constexpr int maxPoints = 500;

    /** Points come in the order of their x. Only the first 500 count. */
    void addPoint (int pointX, float pointY, int factor);
    /** Lets the curve run on smoothly from the end of the cycle into its start. */
    void closeCycle (int length);

    int numPoints = 0, count = 0;
    int x[3 * maxPoints + 6];
    float y[3 * maxPoints + 6];
};

/** Writes the curve's values at the positions 0 to count - 1; 0 behind its end. */
void renderWaveTable (const WaveBreakpoints& breakpoints, float* values, int count);

/** The curve's value at one position, as renderWaveTable has it. */
float waveValueAt (const WaveBreakpoints& breakpoints, int position);
