#include "dsp/HasAvx2.h"
#include "dsp/delay/SincLoops.h"

const SincKernels sincKernelsSse = kernels;

const SincKernels& getSincKernels()
{
    static const auto& best = hasAvx2() ? sincKernelsAvx2 : sincKernelsSse;
    return best;
}
