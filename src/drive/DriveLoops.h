/*
 * Brings the samples of a DriveWork up to the working rate, expands and shapes them in place and
 * brings them down again. A style is a struct of two functions: at turns the controls into a
 * Curve, and shape bends a set of Rows with it. shapeRows joins the two for one style and rate,
 * and kernels offers the loops as plain function pointers. The caller runs them in that order and
 * fills previous before a style. The unnamed namespace gives each including source its own copy,
 * so builds for different registers stay apart.
 */
#pragma once

#include "drive/DriveKernels.h"
#include "dsp/VectorMaths.h"

// The loops of DriveKernels, as wide as the registers that the including source file is compiled
// for.

namespace
{
constexpr int firstSample = DriveWork::numTaps;

// Makes row r from the taps of row r alone, reaching 15 samples back into the last block. Rows are
// handled in pairs, so factor must be 2 or 4. The loop takes whole steps of four vectors and may
// run past count, which is why maxSubBlockSize has to be a multiple of such a step.
void upsample (DriveWork& work)
{
    constexpr int numRows = 2, numVectors = 4; // as many sums as there are registers for

    for (int channel = 0; channel < 2; ++channel)
        for (int i = firstSample; i < firstSample + work.count; i += numVectors * numLanes)
            for (int row = 0; row < work.factor; row += numRows)
            {
                Vector sums[numRows][numVectors] = {};

                for (int tap = 0; tap < DriveWork::numTaps; ++tap)
                    for (int v = 0; v < numVectors; ++v)
                        for (int r = 0; r < numRows; ++r)
                            sums[r][v] += load (work.input[channel] + i + v * numLanes - tap) *
                                          work.taps[row + r][tap];

                for (int r = 0; r < numRows; ++r)
                    for (int v = 0; v < numVectors; ++v)
                        store (work.rows[channel][row + r] + i + v * numLanes, sums[r][v]);
            }
}

/** Comes one sample late, so that up and down make a latency of 16. */
void downsample (DriveWork& work)
{
    constexpr int numVectors = 4;

    for (int channel = 0; channel < 2; ++channel)
        for (int i = firstSample; i < firstSample + work.count; i += numVectors * numLanes)
        {
            Vector sums[numVectors] = {};

            // The symmetric filter is read backwards. At a factor of 4, going up delays by 31
            // steps and coming down by 33, together 64 quarter samples or 16 samples. The last tap
            // reaches 16 samples back, as far as the kept history goes.
            for (int row = 0; row < work.factor; ++row)
                for (int tap = 0; tap < DriveWork::numTaps; ++tap)
                    for (int v = 0; v < numVectors; ++v)
                        sums[v] += load (work.rows[channel][row] + i + v * numLanes - 1 - tap) *
                                   work.taps[row][DriveWork::numTaps - 1 - tap];

            for (int v = 0; v < numVectors; ++v)
                store (work.output[channel] + i + v * numLanes, sums[v]);
        }
}

/** A soft expander: what lies below the knee sinks with a power of its level. */
void applyGrip (DriveWork& work)
{
    for (int i = 0; i < work.count; i += numLanes)
    {
        const auto half = 0.5f * load (work.grip + i);
        // Full grip puts the knee at 0.5 without drive and at 1 with full drive. The lower limit
        // keeps the division below from meeting zero when grip is 0.
        const auto knee = clamp (half * load (work.drive + i) + half, 1e-12f, 1);

        for (auto& channel : work.rows)
            for (int row = 0; row < work.factor; ++row)
            {
                auto* sample = channel[row] + firstSample + i;
                const auto x = load (sample), size = magnitude (x);
                // With a knee of 0.5, a level of 0.1 gives 0.2 to the power of 2.5, times 0.75,
                // about 0.013. At the knee itself this comes to 0.75, more than the level, and the
                // smaller of the two is kept, so loud samples only get the small gain that
                // follows.
                const auto sunk = exp2 (log2 (size / knee) * (3 * knee + 1)) * knee * (knee + 1);
                store (sample, withSignOf (x, size < sunk ? size : sunk) * (0.25f * knee + 1));
            }
    }
}

/** What a style makes of its controls. */
struct Curve
{
    Vector gain, bend, level;
};

/** Samples of several rows that share their controls. A long formula takes several turns: the
    processor can then begin with the next row before it has the result of the last. */
template <size_t numRows>
struct Rows
{
    template <typename Shape>
    void each (Shape shape)
    {
        for (auto& x : samples)
            x = shape (x);
    }

    /** The same with the sample before. */
    template <typename Shape>
    void eachStep (Shape shape)
    {
        // previous keeps the unshaped neighbours, so this fits only as the first step of a shape.
        for (size_t row = 0; row < numRows; ++row)
            samples[row] = shape (previous[row], samples[row]);
    }

    Vector samples[numRows], previous[numRows];
};

inline Vector power4 (Vector x) { return (x * x) * (x * x); }
inline Vector power8 (Vector x) { return power4 (x) * power4 (x); }

/** The level that keeps the loudness about the same while a curve's gain rises from 1. */
inline Vector levelFor (Vector gain, Vector accent, Vector strength, float arcTangentShare = 0.8f)
{
    // The range shrinks from 2 at accent 0 to 0.5 at accent 1, which raises k and makes the level
    // fall less. A gain of 256 at strength 0.5 gives a level of about 0.10 without accent and 0.28
    // with full accent.
    const auto range = atLeast ((2 - (accent + accent)) - 0.5f, 0.5f) + atMost (1 - accent, 0.5f);
    const auto k = 0.23f / (range * strength);
    const auto excess = gain * k - k;
    const auto logarithm = log2 (excess + 1) * 0.693147181f;
    const auto sum = (arcTangent (excess) - logarithm) * arcTangentShare + logarithm;
    return 1 / (sum / k + 1);
}

inline Vector nearTanh (Vector x)
{
    // The fraction reaches 1 with a slope of 0 at 3, so the clamp joins without a corner. Beyond
    // it the fraction would grow again.
    const auto y = clamp (x, -3, 3), square = y * y;
    return ((square + 27) * y) / (square * 9 + 27);
}

inline Vector softClip (Vector x)
{
    const auto x2 = x * x, x3 = x2 * x;
    return nearTanh (x3 * x2 * 0.217f + (x3 * 0.3324f + x));
}

/** The mean of a straight line from a to b that is clipped at 1: a clipper that hardly aliases. */
inline Vector clipBetween (Vector a, Vector b)
{
    const auto clippedA = clamp (a, -1, 1), clippedB = clamp (b, -1, 1);
    const auto excess = (a - clippedA) + (b - clippedB), way = b - a;
    // From 0 to 2 the excess is 1 over a way of 2, and the mean is 0.75. Where both ends are
    // equal, the clipped ends are too, so the share doesn't count and dividing by 1 only avoids 0
    // / 0.
    const auto share = excess / (way == 0 ? 1 : way);
    return 0.5f * ((clippedA + clippedB) + (clippedB - clippedA) * share);
}

struct SoftClip
{
    static Curve at (Vector drive, Vector, Vector accent)
    {
        const auto gain = power8 (drive + 1);
        return { gain, Vector {}, levelFor (gain, accent, spread (0.5f)) };
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.each ([&] (Vector x) {
            const auto y = x * curve.gain;
            // The halves bend differently: upwards the curve nears 1.5, downwards -1. The limit of
            // -1000 keeps the fifth power at 1e15, far from an overflow, where infinity over
            // infinity would give NaN.
            const auto above = atLeast (y, 0), below = clamp (y, -1000, 0);
            const auto b2 = below * below, b3 = b2 * below, b4 = b3 * below, b5 = b4 * below;
            const auto sum = ((((below - b2) + b3) - b4) + b5) + 0.6666667f * above;
            const auto bent = sum / (magnitude (sum) + 1);
            return 1.5f * atLeast (bent, 0) + atMost (bent, 0);
        });
    }
};

struct SmoothClip
{
    static Curve at (Vector drive, Vector, Vector accent)
    {
        const auto gain = exp2 (drive * 8);
        const auto knee = drive * 0.12f + 0.85f;
        return { gain, knee, levelFor (gain, accent, spread (0.5f)) };
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        const auto knee = curve.bend, room = 1 - knee;

        rows.each ([&] (Vector x) {
            const auto y = x * curve.gain, size = magnitude (y);
            // Leaves the straight part at the knee with the same value and slope and nears 1: a
            // knee of 0.85 turns 1 into 0.925. Below the knee the divisor can be 0, but the choice
            // drops that result.
            const auto bent = 1 - room * room / (((room + room) + size) - 1);
            return withSignOf (y, size < knee ? size : bent);
        });
    }
};

struct HardClip
{
    static Curve at (Vector drive, Vector push, Vector accent)
    {
        return SoftClip::at (drive, push, accent);
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.eachStep ([&] (Vector previous, Vector x) {
            return clipBetween (previous * curve.gain, x * curve.gain);
        });
    }
};

struct SoftSquare
{
    static Curve at (Vector drive, Vector, Vector accent)
    {
        const auto gain = drive * drive * 6 + 1;
        // The exponent falls from 1 to 1 / 7 with drive, which lifts quiet samples: at full drive
        // 0.01 becomes about 0.52.
        return { gain, 1 / gain, levelFor (gain, accent, spread (0.4f)) };
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.each ([&] (Vector x) {
            const auto size = magnitude (x);
            const auto bent = exp2 (log2 (size) * curve.bend);
            return withSignOf (x, size > 0 ? bent : size);
        });
    }
};

struct HardSquare
{
    static Curve at (Vector drive, Vector, Vector accent)
    {
        const auto twice = drive + drive;
        return { drive * drive, Vector {}, levelFor (twice * twice + 1, accent, spread (1)) };
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.eachStep ([&] (Vector previous, Vector x) {
            const auto square = clipBetween (previous * 10000, x * 10000);
            return nearTanh (square * curve.gain + x);
        });
    }
};

struct SoftRectify
{
    static Curve at (Vector drive, Vector push, Vector accent)
    {
        const auto gain = power4 (drive + 1);
        return { gain, push * -0.5f, levelFor (gain, accent, spread (0.5f)) };
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.each ([&] (Vector x) {
            // The input swings around 0.5, or around 0 at full push, where the negative half folds
            // up. u times nearTanh is a magnitude with a rounded corner. The offset this leaves at
            // rest is taken off in shapeRows.
            const auto u = ((x * 0.5f) * curve.gain + curve.bend) + 0.5f;
            return u * nearTanh (u * 3);
        });
        rows.each ([] (Vector x) { return softClip (x) * 2; });
    }
};

struct HardRectify
{
    static Curve at (Vector drive, Vector push, Vector accent)
    {
        return SoftRectify::at (drive, push, accent);
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.each ([&] (Vector x) {
            const auto u = ((x * 0.5f) * curve.gain + curve.bend) + 0.5f;
            return atMost (magnitude (u), 1) * 2;
        });
    }
};

struct SkewFold
{
    static Curve at (Vector drive, Vector push, Vector accent)
    {
        const auto gain = drive * drive * drive * 0.995f + 0.005f;
        const auto skew = push * 0.1f;
        return { gain, (gain + 0.035f) * skew,
                 levelFor (gain / 0.005f, accent, (1 - skew) * 0.43f) };
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.each ([&] (Vector x) {
            return softClip ((x * curve.gain + curve.bend) * 1.0098f) * 0.9902952f;
        });
        rows.each ([] (Vector x) {
            // Each turn folds the range of -1 to 1 onto itself, with 0.5 going to -1, and
            // multiplies small samples by about -4, by 256 in all, which the low starting gain
            // balances. The step before must stay within 1, or the folds could run away.
            for (int fold = 0; fold < 4; ++fold)
                x = 4 * x * (magnitude (x) - 1);
            return x;
        });
    }
};

struct SineFold
{
    static Curve at (Vector drive, Vector push, Vector accent)
    {
        const auto gain = power4 (drive * 1.7987878f + 1);
        return { gain, push * 5.712389f, levelFor (gain, accent, spread (0.5f)) };
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.each ([&] (Vector x) {
            const auto u = (x + x) * curve.gain + curve.bend;
            // Straight up to 1, then 1 plus a sine that starts with the same slope. At full push
            // silence sits at u = 5.712389, where the sine is -1 and the sum 0, the bottom of a
            // wave.
            const auto straight = clamp (u, -1, 1);
            return (sine (u - straight) + straight) * 0.5f;
        });
    }
};

struct TriangleFold
{
    static Curve at (Vector drive, Vector push, Vector accent)
    {
        const auto gain = power4 (drive * 1.5f + 1);
        return { gain, push + push, levelFor (gain, accent, spread (0.5f)) };
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.each ([&] (Vector x) {
            const auto u = (x * curve.gain + curve.bend) * 0.5f;
            // A triangle of period 1 in u: a driven sample of 1.5 makes u 0.75 and the result 0.5,
            // while 0 to 1 passes unchanged.
            const auto part = u - roundDown (u);
            return withSignOf (u, 1 - magnitude ((part + part) - 1));
        });
    }
};

struct SawFold
{
    static Curve at (Vector drive, Vector push, Vector accent)
    {
        constexpr auto range = 21.627417f;
        const auto left = 1 - push;
        const auto loudness = (push * 0.3f - drive) * power8 (drive - 1) + drive;
        // The offset stays at 0.99 or less, since 1 would wrap round to 0 at rest.
        return { drive * drive * range + 1, (1 - left * left) * 0.99f,
                 levelFor (loudness * loudness * range + 1, accent, spread (0.25f), 0) };
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.each ([&] (Vector x) {
            const auto u = curve.gain * x + curve.bend;
            return u - roundToZero (u);
        });
    }
};

struct ExtremeFold
{
    static Curve at (Vector drive, Vector push, Vector accent)
    {
        const auto gain = drive * drive * 6.5f + 1;
        const auto bend = push * 0.5f;
        // The folds in shape apply the gain three times, hence the cube below; push adds an
        // estimate of what the first step there contributes.
        const auto m = (drive + 0.8f) * bend + gain;
        return { gain / 3.07f, bend, levelFor (m * m * m, accent, spread (0.333f), 0) };
    }

    template <size_t numRows>
    static void shape (Rows<numRows>& rows, const Curve& curve)
    {
        rows.each ([&] (Vector x) { return curve.bend * nearTanh (x * 10) + x; });

        for (int fold = 0; fold < 3; ++fold)
            rows.each ([&] (Vector x) {
                const auto y = x * curve.gain;
                const auto bent = nearTanh (0.21f * y * y * y + y);
                // Rises to about 0.99 where bent is 0.49 and falls to about -1.27 at 1. For small
                // samples 3.07 cancels the division in at.
                return bent * (3.07f - 4.340166f * bent * bent);
            });
    }
};

template <typename Style, size_t factor>
void shapeRows (DriveWork& work)
{
    Curve curve;
    Vector silence;

    for (int i = 0; i < work.count; i += numLanes)
    {
        // Held controls need one curve for the whole block. silence is what the curve makes of
        // zeros, and taking it off keeps a silent input silent whatever offset push adds.
        if (i == 0 || work.controlsMove)
        {
            curve = Style::at (load (work.drive + i), load (work.push + i), load (work.accent + i));
            Rows<1> rows = {};
            Style::shape (rows, curve);
            silence = rows.samples[0];
        }

        Rows<2 * factor> rows;
        for (size_t channel = 0; channel < 2; ++channel)
        {
            // Chains the samples in time: the one before row 0 comes from work.previous, and each
            // later row follows the row before it. All rows are loaded before any is stored,
            // because the results overwrite them.
            auto previous = load (work.previous[channel] + i);
            for (size_t row = 0; row < factor; ++row)
            {
                rows.previous[channel * factor + row] = previous;
                previous = load (work.rows[channel][row] + firstSample + i);
                rows.samples[channel * factor + row] = previous;
            }
        }

        Style::shape (rows, curve);

        for (size_t s = 0; s < 2 * factor; ++s)
            store (work.rows[s / factor][s % factor] + firstSample + i,
                   (rows.samples[s] - silence) * curve.level);
    }
}

template <typename Style>
void applyStyle (DriveWork& work)
{
    if (work.factor == 4)
        shapeRows<Style, 4> (work);
    else if (work.factor == 2)
        shapeRows<Style, 2> (work);
    else
        shapeRows<Style, 1> (work);
}

// The styles must stand in the order of Defs::DriveStyle, whose values index them.
constexpr DriveKernels kernels {
    upsample,
    applyGrip,
    downsample,
    { applyStyle<SoftClip>, applyStyle<SmoothClip>, applyStyle<HardClip>, applyStyle<SoftSquare>,
      applyStyle<HardSquare>, applyStyle<SoftRectify>, applyStyle<HardRectify>,
      applyStyle<SkewFold>, applyStyle<SineFold>, applyStyle<TriangleFold>, applyStyle<SawFold>,
      applyStyle<ExtremeFold> }
};
} // namespace
