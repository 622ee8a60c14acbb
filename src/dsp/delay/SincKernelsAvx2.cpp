/*
 * Provides the sinc loops at the register width of this file.
 */
#include "dsp/delay/SincLoops.h"

const SincKernels sincKernelsAvx2 = kernels;
