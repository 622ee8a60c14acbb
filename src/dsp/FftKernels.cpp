/*
 * Offers the kernels of the shared FFT loops under the SSE name.
 */
#include "dsp/FftLoops.h"

const FftKernels fftKernelsSse = kernels;
