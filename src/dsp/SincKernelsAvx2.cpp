/*
 * Gives the loops, as compiled here, their own AVX2 name.
 */
#include "dsp/SincLoops.h"

const SincKernels sincKernelsAvx2 = kernels;
