/*
 * Publishes the drive loops, as compiled here, under the name driveKernelsAvx2.
 */
#include "drive/DriveLoops.h"

const DriveKernels driveKernelsAvx2 = kernels;
