#pragma once

/** The roots of unity that the transform's loops need, in the order in which they need them. */
struct FftTables
{
    int numVectors; // complex vectors in a spectrum
    bool hasPairPass;
    const float *roots, *rootsEnd; // a power series for every block of every pass
    const float* lastRoots;        // the last pass has one of its own in every lane
};

/** The loops of ComplexFft for one width of the processor's registers. A spectrum consists of
    pairs of vectors: as many real parts as fit into a register, then their imaginary parts. */
struct FftKernels
{
    int numLanes;

    void (*split) (const FftTables&, const float* re, const float* im, float* spectrum);
    void (*transformSlice) (const FftTables&, float* spectrum, int slice);
    void (*restoreSlice) (const FftTables&, float* spectrum, int slice);
    void (*merge) (const FftTables&, const float* spectrum, float* re, float* im);
    void (*multiplyAdd) (const float* const* a, const float* const* b, int numProducts, float* sum,
                         int numFloats);
};

extern const FftKernels fftKernelsSse, fftKernelsAvx2;
