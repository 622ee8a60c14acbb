#pragma once

#include "dsp/AlignedFloats.h"
#include "dsp/fft/FftKernels.h"

/** A fast Fourier transform whose spectra stay in the order in which they fall out: they are made
    to be multiplied.

    It treats its values as a polynomial's coefficients and finds the polynomial at the roots of
    X^numValues = e^(i angle). With an angle of 0 that is the usual transform. With a right angle,
    the product of two blocks of real values is their linear convolution, whose second half appears
    in the imaginary parts: blocks need no padding.

    A transform consists of steps that may be spread over time: first split, then transformSlice for
    each of the four slices of the spectrum; and back restoreSlice for each, then merge. Each slice
    can be multiplied as soon as it is transformed. */
struct ComplexFft
{
    /** The number of values is a power of two from 128. */
    ComplexFft (int numberOfValues, double angle, const FftKernels& = getBestKernels());

    ComplexFft (const ComplexFft&) = delete;

    static const FftKernels& getBestKernels();

    /** Without imaginary parts these count as zeros. Spectra hold two floats a value and begin on a
        cache line. */
    void split (const float* re, const float* im, float* spectrum) const
    {
        kernels.split (tables, re, im, spectrum);
    }
    void transformSlice (float* spectrum, int slice) const
    {
        kernels.transformSlice (tables, spectrum, slice);
    }
    void restoreSlice (float* spectrum, int slice) const
    {
        kernels.restoreSlice (tables, spectrum, slice);
    }

    /** Gives back the values, numValues times too large. */
    void merge (const float* spectrum, float* re, float* im) const
    {
        kernels.merge (tables, spectrum, re, im);
    }

    void forward (const float* re, const float* im, float* spectrum) const;

    /** Overwrites the spectrum. */
    void inverse (float* spectrum, float* re, float* im) const;

    static constexpr int numSlices = 4;

    const int numValues;
    const FftKernels& kernels;
    AlignedFloats roots, lastRoots;
    FftTables tables;
};
