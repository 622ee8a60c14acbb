#pragma once

#include "dsp/fft/ComplexFft.h"

/** The fast Fourier transform of real samples. A spectrum holds as many floats as there are
    samples: the real parts at 0 and at half the sample rate, then (re, im) of every frequency
    between.

    It works in buffers of its own: one thread at a time. */
struct Fft
{
    /** The size is a power of two from 256. */
    explicit Fft (int numSamples);

    void forward (const float* samples, float* spectrum);

    /** Gives back the samples, size times too large. */
    void inverse (const float* spectrum, float* samples);

    const int size;

private:
    struct Bin
    {
        int place; // of the frequency in the complex spectrum
        float cosine, sine;
    };

    ComplexFft fft; // of the even samples and, as imaginary parts, the odd ones
    AlignedFloats even, odd, both;
    std::vector<Bin> bins;
};
