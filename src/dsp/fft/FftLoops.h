/*
 * Transforms by splitting polynomials into ever shorter remainders until single values are left,
 * and goes back by undoing the same passes in reverse. split and merge do the outermost pass
 * across the whole spectrum; transformSlice and restoreSlice do the others within one quarter, so
 * the slices don't depend on each other. The roots lie in the order of the forward passes: one
 * direction walks the table from its start, the other from its end. The unnamed namespace gives
 * each including source file its own copies, compiled for its own registers.
 */
#pragma once

#include "dsp/VectorMaths.h"
#include "dsp/fft/FftKernels.h"

// The loops of FftKernels, as wide as the registers that the including source file is compiled for.

namespace
{
// may_alias allows the float buffers to be accessed through this type. Pointers cast to it need
// its alignment.
struct __attribute__ ((may_alias)) Complex
{
    Vector re, im;
};

inline Complex operator+ (Complex a, Complex b) { return { a.re + b.re, a.im + b.im }; }
inline Complex operator- (Complex a, Complex b) { return { a.re - b.re, a.im - b.im }; }
inline Complex operator* (Complex a, Complex b)
{
    return { a.re * b.re - a.im * b.im, a.im * b.re + a.re * b.im };
}
// For a b of magnitude 1 this divides by b: the inverse passes take their roots off again with it.
inline Complex timesConjugate (Complex a, Complex b)
{
    return { a.re * b.re + a.im * b.im, a.im * b.re - a.re * b.im };
}
inline Complex timesI (Complex a) { return { -a.im, a.re }; }

/** A complex number in all lanes. */
inline Complex spread (const float* p) { return { spread (p[0]), spread (p[1]) }; }

/** (a, b) becomes (a + root b, a - root b). */
inline void butterfly (Complex& a, Complex& b, Complex root)
{
#ifdef __FMA__
    const Complex sum { a.re + b.re * root.re - b.im * root.im,
                        a.im + b.im * root.re + b.re * root.im };
    // a - root b is 2a - (a + root b), so the product needn't exist on its own and each step can
    // be a fused multiplication.
    b = { a.re * 2.0f - sum.re, a.im * 2.0f - sum.im };
    a = sum;
#else
    const auto product = b * root;
    b = a - product;
    a = a + product;
#endif
}

/** Undoes a butterfly, times 2. */
inline void separate (Complex& a, Complex& b, Complex root)
{
    // The sum is 2a and the difference 2 root b.
    const auto difference = a - b;
    a = a + b;
    b = timesConjugate (difference, root);
}

/** A root and its powers. */
struct Roots
{
    Complex first, square, cube;
};

inline Roots spreadRoots (const float* p) { return { spread (p), spread (p + 2), spread (p + 4) }; }

/** The polynomial a + bX + cX^2 + dX^3 at the roots r, -r, ir and -ir. */
inline void evaluate (Complex& a, Complex& b, Complex& c, Complex& d, const Roots& roots)
{
    // Even and odd powers are summed apart, as -r only changes the sign of the odd ones. For r = 1
    // and the coefficients 1, 2, 3, 4 the even sums are 4 and -2, the odd ones 6 and -2, and the
    // values become 10, -2, -2 - 2i and -2 + 2i.
    butterfly (a, c, roots.square);
    b = b * roots.first;
    butterfly (b, d, roots.cube);
    const auto even = a, odd = c, turned = timesI (d);
    a = even + b;
    b = even - b;
    c = odd + turned;
    d = odd - turned;
}

/** The polynomial from its values, times 4. */
inline void interpolate (Complex& a, Complex& b, Complex& c, Complex& d, const Roots& roots)
{
    // The values 10, -2, -2 - 2i and -2 + 2i for r = 1 give the sums 8 and -4, the difference 12
    // and turned = 4, and so 4, 8, 12, 16: four times the coefficients 1, 2, 3, 4.
    const auto sum = a + b, difference = a - b, oddSum = c + d, turned = timesI (c - d);
    a = sum + oddSum;
    b = timesConjugate (difference - turned, roots.first);
    c = timesConjugate (sum - oddSum, roots.square);
    d = timesConjugate (difference + turned, roots.cube);
}

#ifdef __AVX2__
/** (a0 a1) (b0 b1) becomes (a0 b0) (a1 b1), and back. */
inline void exchangeHalves (Vector& a, Vector& b)
{
    const Vector low = __builtin_shufflevector (a, b, 0, 1, 2, 3, 8, 9, 10, 11);
    b = __builtin_shufflevector (a, b, 4, 5, 6, 7, 12, 13, 14, 15);
    a = low;
}
inline void exchangeHalves (Complex& a, Complex& b)
{
    exchangeHalves (a.re, b.re);
    exchangeHalves (a.im, b.im);
}
// This stays within each half of the register, so that transpose handles eight lanes as two
// separate groups of four.
inline Vector interleaveLow (Vector a, Vector b)
{
    return __builtin_shufflevector (a, b, 0, 8, 1, 9, 4, 12, 5, 13);
}
inline Vector interleaveHigh (Vector a, Vector b)
{
    return __builtin_shufflevector (a, b, 2, 10, 3, 11, 6, 14, 7, 15);
}
#else
inline Vector interleaveLow (Vector a, Vector b)
{
    return __builtin_shufflevector (a, b, 0, 4, 1, 5);
}
inline Vector interleaveHigh (Vector a, Vector b)
{
    return __builtin_shufflevector (a, b, 2, 6, 3, 7);
}
#endif

/** Turns rows into columns within each group of four lanes, and back. */
inline void transpose (Vector& a, Vector& b, Vector& c, Vector& d)
{
    // acLow is a0 c0 a1 c1 and bdLow is b0 d0 b1 d1; interleaving them again gives a0 b0 c0 d0 and
    // a1 b1 c1 d1.
    const auto acLow = interleaveLow (a, c), acHigh = interleaveHigh (a, c);
    const auto bdLow = interleaveLow (b, d), bdHigh = interleaveHigh (b, d);
    a = interleaveLow (acLow, bdLow);
    b = interleaveHigh (acLow, bdLow);
    c = interleaveLow (acHigh, bdHigh);
    d = interleaveHigh (acHigh, bdHigh);
}
inline void transpose (Complex& a, Complex& b, Complex& c, Complex& d)
{
    transpose (a.re, b.re, c.re, d.re);
    transpose (a.im, b.im, c.im, d.im);
}

/** The last pass works on groups of four vectors, with different roots in every lane. */
constexpr int rootsPerGroup = numLanes == 8 ? 5 : 3;

inline const Complex* getLastRoots (const FftTables& tables, int slice)
{
    // A slice has numVectors / 16 groups. With 16 vectors of eight lanes that is one group of 5
    // roots, and slice 2 begins at root 10.
    return reinterpret_cast<const Complex*> (tables.lastRoots) +
           tables.numVectors / 16 * rootsPerGroup * slice;
}

void split (const FftTables& tables, const float* re, const float* im, float* spectrum)
{
    const auto quarter = tables.numVectors / 4;
    const auto roots = spreadRoots (tables.roots);
    auto* z = reinterpret_cast<Complex*> (spectrum);

    // The loop is instantiated once for each way of reading, which keeps the test for imaginary
    // parts out of it.
    const auto run = [&] (auto read) {
        for (int i = 0; i < quarter; ++i)
        {
            auto a = read (i), b = read (i + quarter);
            auto c = read (i + 2 * quarter), d = read (i + 3 * quarter);
            evaluate (a, b, c, d, roots);
            z[i] = a;
            z[i + quarter] = b;
            z[i + 2 * quarter] = c;
            z[i + 3 * quarter] = d;
        }
    };

    if (im == nullptr)
        run ([=] (int i) { return Complex { load (re + i * numLanes), {} }; });
    else
        run ([=] (int i) {
            return Complex { load (re + i * numLanes), load (im + i * numLanes) };
        });
}

void transformSlice (const FftTables& tables, float* spectrum, int slice)
{
    const auto sliceLength = tables.numVectors / 4;
    auto* const begin = reinterpret_cast<Complex*> (spectrum) + slice * sliceLength;
    auto* const end = begin + sliceLength;
    // The first six floats are the series that split has used.
    const auto* roots = tables.roots + 6;
    auto length = sliceLength;

    // One pass that only halves makes the length a power of four, so that the loop below arrives
    // at exactly 4. Each slice is one block here and has one root of two floats.
    if (tables.hasPairPass)
    {
        const auto root = spread (roots + 2 * slice);
        length /= 2;
        for (auto* z = begin; z < begin + length; ++z)
            butterfly (z[0], z[length], root);
        roots += 2 * 4;
    }

    for (; length > 4; length /= 4)
    {
        const auto numBlocks = sliceLength / length, quarter = length / 4;
        // The table holds this pass for all four slices, numBlocks series of six floats for each.
        // The slice picks its own part, while roots moves on to the next pass.
        const auto* blockRoots = roots + 6 * numBlocks * slice;
        roots += 6 * numBlocks * 4;

        for (auto* z = begin; z < end; z += length, blockRoots += 6)
        {
            const auto r = spreadRoots (blockRoots);
            for (int i = 0; i < quarter; ++i)
                evaluate (z[i], z[i + quarter], z[i + 2 * quarter], z[i + 3 * quarter], r);
        }
    }

    roots += 6 * sliceLength / 4 * slice;
    const auto* last = getLastRoots (tables, slice);
    // The last two passes share one loop and keep their values in registers: the first works
    // across four vectors, the second within the lanes.
    for (auto* z = begin; z < end; z += 4, roots += 6, last += rootsPerGroup)
    {
        auto a = z[0], b = z[1], c = z[2], d = z[3];
        evaluate (a, b, c, d, spreadRoots (roots));
#ifdef __AVX2__
        // Eight lanes hold polynomials of eight coefficients, which need one more halving. Lower
        // and upper coefficients move to separate vectors, and each butterfly then leaves
        // remainders of four coefficients in the register halves.
        exchangeHalves (a, b);
        exchangeHalves (c, d);
        butterfly (a, b, last[3]);
        butterfly (c, d, last[4]);
#endif
        // Now each vector holds the same coefficient of different polynomials, so evaluate
        // finishes one polynomial in each lane. The results stay in this order; restoreSlice
        // expects it.
        transpose (a, b, c, d);
        evaluate (a, b, c, d, { last[0], last[1], last[2] });
        z[0] = a;
        z[1] = b;
        z[2] = c;
        z[3] = d;
    }
}

void restoreSlice (const FftTables& tables, float* spectrum, int slice)
{
    const auto sliceLength = tables.numVectors / 4;
    auto* const begin = reinterpret_cast<Complex*> (spectrum) + slice * sliceLength;
    auto* const end = begin + sliceLength;

    // The last series in the table belong to the blocks of four vectors. With 16 vectors in a
    // slice that is 24 floats for each slice, and slice 1 begins 72 floats before the end.
    const auto* roots = tables.rootsEnd - 6 * sliceLength / 4 * (4 - slice);
    const auto* last = getLastRoots (tables, slice);
    for (auto* z = begin; z < end; z += 4, roots += 6, last += rootsPerGroup)
    {
        auto a = z[0], b = z[1], c = z[2], d = z[3];
        interpolate (a, b, c, d, { last[0], last[1], last[2] });
        transpose (a, b, c, d);
#ifdef __AVX2__
        // The steps of transformSlice in reverse: the halves may only be exchanged back after the
        // butterflies are undone.
        separate (a, b, last[3]);
        separate (c, d, last[4]);
        exchangeHalves (a, b);
        exchangeHalves (c, d);
#endif
        interpolate (a, b, c, d, spreadRoots (roots));
        z[0] = a;
        z[1] = b;
        z[2] = c;
        z[3] = d;
    }

    // Back to where the series for blocks of four vectors begin. Each turn of the loop then steps
    // back over one more pass.
    roots = tables.rootsEnd - 6 * sliceLength;
    const auto longest = tables.hasPairPass ? sliceLength / 2 : sliceLength;

    for (int length = 16; length <= longest; length *= 4)
    {
        const auto numBlocks = sliceLength / length, quarter = length / 4;
        roots -= 6 * numBlocks * 4;
        const auto* blockRoots = roots + 6 * numBlocks * slice;

        for (auto* z = begin; z < end; z += length, blockRoots += 6)
        {
            const auto r = spreadRoots (blockRoots);
            for (int i = 0; i < quarter; ++i)
                interpolate (z[i], z[i + quarter], z[i + 2 * quarter], z[i + 3 * quarter], r);
        }
    }

    if (tables.hasPairPass)
    {
        // The loop has stopped right behind the eight floats of the pair pass, two for each slice.
        const auto root = spread (roots - 2 * 4 + 2 * slice);
        for (auto* z = begin; z < begin + longest; ++z)
            separate (z[0], z[longest], root);
    }
}

// Restore the four slices first. The factors of the passes multiply to numValues: for 128 values
// in eight lanes, restoreSlice contributes 4 * 2 * 4 and this pass another 4.
void merge (const FftTables& tables, const float* spectrum, float* re, float* im)
{
    const auto quarter = tables.numVectors / 4;
    const auto roots = spreadRoots (tables.roots);
    const auto* z = reinterpret_cast<const Complex*> (spectrum);

    for (int i = 0; i < quarter; ++i)
    {
        Complex values[] = { z[i], z[i + quarter], z[i + 2 * quarter], z[i + 3 * quarter] };
        interpolate (values[0], values[1], values[2], values[3], roots);

        for (int k = 0; k < 4; ++k)
        {
            store (re + (i + k * quarter) * numLanes, values[k].re);
            store (im + (i + k * quarter) * numLanes, values[k].im);
        }
    }
}

// Multiplies values at equal places, so the spectra have to share one order: the same size, angle
// and number of lanes. Floats behind the last whole pair of vectors are left alone.
template <int numProducts>
void addProducts (const float* const* a, const float* const* b, float* sum, int numFloats)
{
    const Complex *x[4], *y[4];
    for (int k = 0; k < numProducts; ++k)
    {
        x[k] = reinterpret_cast<const Complex*> (a[k]);
        y[k] = reinterpret_cast<const Complex*> (b[k]);
    }

    auto* z = reinterpret_cast<Complex*> (sum);
    for (int i = 0; i < numFloats / (2 * numLanes); ++i)
    {
        auto total = z[i];
        for (int k = 0; k < numProducts; ++k)
        {
            const auto u = x[k][i], v = y[k][i];
            total.re = total.re + u.re * v.re - u.im * v.im;
            total.im = total.im + u.re * v.im + u.im * v.re;
        }
        z[i] = total;
    }
}

// The products are added to what sum already holds, so a new sum has to start from zeros. Seven
// products take one run of four and three single ones.
void multiplyAdd (const float* const* a, const float* const* b, int numProducts, float* sum,
                  int numFloats)
{
    // Long responses are limited by memory: the sum is read and written once for four products.
    for (; numProducts >= 4; numProducts -= 4, a += 4, b += 4)
        addProducts<4> (a, b, sum, numFloats);
    for (; numProducts > 0; --numProducts, ++a, ++b)
        addProducts<1> (a, b, sum, numFloats);
}

// The order has to follow the fields of FftKernels. transformSlice and restoreSlice have the same
// type, so the compiler wouldn't notice if they were swapped.
constexpr FftKernels kernels { numLanes, split, transformSlice, restoreSlice, merge, multiplyAdd };
} // namespace
