#pragma once

#include "core/Port.h"

/** The buffers that all modules of an instance share, for one sub-block. */
struct AllPorts
{
    StereoPort input, sidechain; // the host's; constant 0 while there is only silence
    StereoPort signal;           // runs through the modules and becomes the output
    ControlPort masterMix;
};
