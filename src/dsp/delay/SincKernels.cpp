/*
 * Picks the widest sinc loops that the processor can run, and derives the bandwidth from the read
 * speed.
 */
#include "dsp/HasAvx2.h"
#include "dsp/delay/SincLoops.h"

#include <algorithm>
#include <cmath>

const SincKernels sincKernelsSse = kernels;

const SincKernels& getSincKernels()
{
    static const auto& best = hasAvx2() ? sincKernelsAvx2 : sincKernelsSse;
    return best;
}

float getSincBandwidth (double speed)
{
    const auto bandwidth = 0.9f / std::max (1.0f, std::abs (float (speed)));
    // Speeds above 28.8 count as leaps.
    return bandwidth < 1.0f / 32 ? 1 : bandwidth;
}
