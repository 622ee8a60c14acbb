/*
 * Provides the transform's loops at the register width of this file.
 */
#include "dsp/fft/FftLoops.h"

const FftKernels fftKernelsSse = kernels;
