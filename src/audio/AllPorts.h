#pragma once

#include "core/Port.h"

/** The buffers that all modules of an instance share, for one sub-block. */
struct AllPorts
{
    static constexpr auto inaudible = 1e-9f;

    void findSilentInputs (int n)
    {
        for (auto* port : { &input, &sidechain })
            if (port->isSilent (n, inaudible))
                port->setConstant (0);
    }

    StereoPort input, sidechain; // the host's; constant 0 while there is only silence
    StereoPort signal;           // runs through the modules and becomes the output
    ControlPort masterMix;

    // Events cut a sub-block into ranges. These hold the one that a module is working on, from
    // sample 0 on. What it leaves in the first two goes on to the next module.
    StereoPort modrixIo, modrixSidechain;
    StereoPort modrixInput; // as it came
    ControlPort modrixMasterMix;
};
