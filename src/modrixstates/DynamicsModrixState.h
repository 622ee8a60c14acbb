/*
 * Declares the settings of the Dynamics module. They all sit in the envelope follower of its
 * single section, so the constructor only has to give that follower other defaults.
 */
#pragma once

#include "pluginstate/ModrixState.h"

/** Dynamics: a compressor, which is an envelope follower that moves the level. */
struct DynamicsModrixBandState : ModrixBandState<DynamicsModrixBandState>
{
    DynamicsModrixBandState() : ModrixBandState (ModrixId::Dynamics)
    {
        /* The section has the same type as those of other modules, so these defaults are set on
           this one object. Set in the type itself, they would change the other modules too. The
           members exist by the time this body runs. */
        auto& follower = dynamics.envelopeFollower;
        follower.active.setDefault (true);
        follower.threshold.setDefault (0.5f);
        follower.autoRelease.setDefault (true);
        follower.autoMakeup.setDefault (true);
        follower.makeup.setDefault (0.5f);
    }

    ModrixSectionEnvState dynamics { *this, 0 };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("DynamicsBandState").member ("dynamics", &DynamicsModrixBandState::dynamics);
    }
};

struct DynamicsModrixState : ModrixState<DynamicsModrixState, DynamicsModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("DynamicsState");
    }
};
