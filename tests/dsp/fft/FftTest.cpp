/*
 * Compares the fast transforms with slow sums in double precision over repeatable noise. The real
 * transform is checked bin by bin and by going back, the complex one by the convolution that the
 * product of two spectra gives. Both inverses leave a factor of the size in their result, so the
 * tests divide by it.
 */
#include "dsp/fft/Fft.h"

#include "core/Pi.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{

AlignedFloats makeNoise (int size, double seed)
{
    AlignedFloats noise;
    for (int i = 0; i < size; ++i)
        noise.push_back (float (std::sin (i * i * seed)));
    return noise;
}
} // namespace

TEST (Fft, agreesWithTheSumsAndGoesBack)
{
    for (int size : { 256, 512, 1024, 2048 })
    {
        Fft fft (size);
        const auto samples = makeNoise (size, 0.37);
        std::vector<float> spectrum (samples.size()), back (samples.size());
        fft.forward (samples.data(), spectrum.data());

        for (int k = 0; k <= size / 2; k += size / 64)
        {
            auto re = 0.0, im = 0.0;
            for (int i = 0; i < size; ++i)
            {
                // The remainder keeps the angle within one turn, which changes nothing in the sum
                // but keeps it precise.
                const auto angle = 2 * pi * (i * k % size) / size;
                re += double (samples[size_t (i)]) * std::cos (angle);
                im -= double (samples[size_t (i)]) * std::sin (angle);
            }
            const auto isEdge = k == 0 || k == size / 2;
            // Bins 0 and size / 2 have no imaginary part, so their real parts share the first two
            // places. Other bins take a pair: for size 256, bin 4 is at 8 and 9, and bin 128 at 1.
            EXPECT_NEAR (spectrum[isEdge ? size_t (k != 0) : size_t (2 * k)], re, 1e-4) << k;
            if (! isEdge)
            {
                EXPECT_NEAR (spectrum[size_t (2 * k + 1)], im, 1e-4) << k;
            }
        }

        fft.inverse (spectrum.data(), back.data());
        for (size_t i = 0; i < samples.size(); ++i)
            ASSERT_NEAR (back[i] / float (size), samples[i], 1e-6);
    }
}

TEST (ComplexFft, multipliesBlocksToTheirLinearConvolution)
{
    std::vector<const FftKernels*> variants { &fftKernelsSse };
    // Where the best kernels are the SSE ones, they are tested just once.
    if (&ComplexFft::getBestKernels() != variants[0])
        variants.push_back (&ComplexFft::getBestKernels());

    for (const auto* kernels : variants)
        for (int size : { 128, 256, 1024 })
        {
            // With a twist of a quarter turn, what wraps around the end of the block comes back
            // multiplied by i. The real part then holds the first half of the convolution and the
            // imaginary part the second, without any zero padding.
            const ComplexFft fft (size, pi / 2, *kernels);
            const auto a = makeNoise (size, 0.37), b = makeNoise (size, 0.11);
            AlignedFloats aSpectrum (size_t (2 * size)), bSpectrum (aSpectrum), sum (aSpectrum),
                result (aSpectrum);

            fft.forward (a.data(), nullptr, aSpectrum.data());
            fft.forward (b.data(), nullptr, bSpectrum.data());
            const float* factors[] = { aSpectrum.data(), bSpectrum.data() };
            kernels->multiplyAdd (&factors[0], &factors[1], 1, sum.data(), 2 * size);
            // Real and imaginary parts go to adjoining halves, so result reads as one convolution.
            // For size 128, its value 130 is the imaginary value 2.
            fft.inverse (sum.data(), result.data(), result.data() + size);

            for (int i = 0; i < 2 * size; i += 7)
            {
                auto expected = 0.0;
                for (int j = std::max (0, i - size + 1); j <= std::min (i, size - 1); ++j)
                    expected += double (a[size_t (j)]) * double (b[size_t (i - j)]);
                ASSERT_NEAR (result[size_t (i)] / float (size), expected, 2e-5) << size;
            }
        }
}
