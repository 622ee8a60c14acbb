/*
 * Offers the kernels of the shared FFT loops under the AVX2 name.
 */
#include "dsp/FftLoops.h"

const FftKernels fftKernelsAvx2 = kernels;
