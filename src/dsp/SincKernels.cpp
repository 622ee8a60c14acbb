/*
 * Picks the kernels once, by what the processor can do.
 */
#include "dsp/HasAvx2.h"
#include "dsp/SincLoops.h"

const SincKernels sincKernelsSse = kernels;

const SincKernels& getSincKernels()
{
    static const auto& best = hasAvx2() ? sincKernelsAvx2 : sincKernelsSse;
    return best;
}
