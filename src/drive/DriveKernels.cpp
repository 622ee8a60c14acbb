/*
 * Publishes the drive loops, as compiled here, under the name driveKernelsSse.
 */
#include "drive/DriveLoops.h"

const DriveKernels driveKernelsSse = kernels;
