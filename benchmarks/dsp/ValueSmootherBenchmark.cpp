/*
 * Times a smoother whose control jumps between 0 and 1 with every sub-block, so that its target is
 * never the same twice running.
 */
#include "dsp/ValueSmoother.h"

#include <benchmark/benchmark.h>

/** Automation keeps hundreds of them moving. */
static void smoothMovingControl (benchmark::State& state)
{
    ValueSmoother smoother;
    smoother.prepare (48000);
    ControlPort control;
    auto target = 0.0f;

    for (auto _ : state)
    {
        control.setConstant (target = 1 - target);
        smoother.process (control, maxSubBlockSize);
        benchmark::DoNotOptimize (control);
    }
}
BENCHMARK (smoothMovingControl);
