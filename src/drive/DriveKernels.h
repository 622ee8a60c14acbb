#pragma once

#include "core/Port.h"
#include "definitions/Defs.h"

/** What the loops of the drive work on: a band at one, two or four times the host's rate.

    Row r of a channel holds the samples that lie r steps after those of the host, so that sample i
    of every row belongs to the controls at i. The latest samples of the last block stand before a
    row's first one. */
struct DriveWork
{
    static constexpr int maxFactor = 4;
    static constexpr int numTaps = 16;
    using Row = float[numTaps + maxSubBlockSize];

    int factor = 1;
    float taps[maxFactor][numTaps] = {}; // of the resampling filter, for each row

    int count = 0;
    alignas (32) Row input[2] = {};
    alignas (32) Row rows[2][maxFactor] = {};
    alignas (32) Row output[2] = {};

    /** The sample before that of the first row, not shaped yet. */
    float previous[2][1 + maxSubBlockSize] = {};

    bool controlsMove = false; // otherwise all samples of a control are the same
    alignas (32) float drive[maxSubBlockSize] = {};
    alignas (32) float grip[maxSubBlockSize] = {};
    alignas (32) float push[maxSubBlockSize] = {};
    alignas (32) float accent[maxSubBlockSize] = {};
};

/** The loops of the drive for one width of the processor's registers. */
struct DriveKernels
{
    using Kernel = void (*) (DriveWork&);

    Kernel upsample, applyGrip, downsample;
    Kernel styles[numOptions<Defs::DriveStyle>];
};

extern const DriveKernels driveKernelsSse, driveKernelsAvx2;
