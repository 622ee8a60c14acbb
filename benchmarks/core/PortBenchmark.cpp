/*
 * Times how long a stereo port takes to spread a constant over a sub-block, set constant anew in
 * each pass.
 */
#include "core/Port.h"

#include <benchmark/benchmark.h>

static void expandConstant (benchmark::State& state)
{
    StereoPort port;

    for (auto _ : state)
    {
        port.setConstant (0.5f);
        port.expandConstant (maxSubBlockSize);
        benchmark::DoNotOptimize (port);
    }
}
BENCHMARK (expandConstant);
