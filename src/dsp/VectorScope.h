#pragma once

#include "core/Port.h"

#include <atomic>

/** Where the signal stands between left and right: intensities from 0 to 1, row by row. They fill
    a half disc, with silence at the bottom of its centre and mono straight above. */
struct VectorScopeImage
{
    static constexpr int width = 200, height = 100;

    /** Lights the pixels of n samples. The view lets them fade. */
    void draw (const StereoPort& audio, int n);

    std::atomic<float> pixels[height][width] = {};
};
