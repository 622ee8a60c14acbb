#pragma once

/** Reads a stereo sound between two samples: the sum of the samples around, each weighted with a
    sinc under a window. */
struct SincSum
{
    int taps; // an odd number up to 63

    /** How far the read position lies behind the sample at taps / 2. */
    float fraction;

    /** 1 keeps all frequencies. */
    float bandwidth;

    /** From the first tap on. What stands behind the last one, up to a multiple of 8, doesn't count
        but has to be finite. */
    const float* samples[2];

    float result[2];
};

/** The windows, for one width of the processor's registers. */
struct SincKernels
{
    using Kernel = void (*) (SincSum&);

    Kernel sincWindow, blackmanHarrisWindow;
};

extern const SincKernels sincKernelsSse, sincKernelsAvx2;

const SincKernels& getSincKernels();

/** What doesn't alias when the read position moves at this speed. A leap is no speed: it keeps all.
 */
float getSincBandwidth (double speed);
