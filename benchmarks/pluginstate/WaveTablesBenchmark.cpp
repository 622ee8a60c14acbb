#include "pluginstate/WaveTables.h"

#include "statemodel/WaveStateModel.h"

#include <benchmark/benchmark.h>

/** What the audio thread does when the user moves a point of a wave. Soft points take longest. */
static void renderWave (benchmark::State& state)
{
    std::vector<WavePoint> points;
    const auto numPoints = int (state.range (0));
    for (int i = 0; i < numPoints; ++i)
        points.push_back (
            { i * i % 7 + i * 8185 / numPoints, i % 2 == 0 ? -1.0f : 1.0f, int (state.range (1)) });

    WaveStateModel wave;
    wave.setPoints (points);
    const auto tables = std::make_unique<WaveTables>();
    tables->hardCorners = tables->floorPoints = true;

    for (auto _ : state)
        tables->render (wave);
}
BENCHMARK (renderWave)
    ->ArgNames ({ "points", "factor" })
    ->ArgsProduct ({ { 2, 16, 100, 500 }, { 1, 3 } })
    ->Unit (benchmark::kMicrosecond);
