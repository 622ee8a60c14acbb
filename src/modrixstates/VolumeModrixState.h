/*
 * Describes the settings of the volume module: a wave section and a gain for each band, and one
 * display switch for the whole module.
 */
#pragma once

#include "pluginstate/ModrixState.h"

/** Volume: the wave draws the level. */
struct VolumeModrixBandState : ModrixBandState<VolumeModrixBandState>
{
    VolumeModrixBandState() : ModrixBandState (ModrixId::Volume) {}

    /* The single section has index 0, matching the base, which is given no section count. */
    ModrixSectionState volume { *this, 0 };
    FloatState gain { 0.5f, bipolarDecibel24ToText };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("VolumeBandState")
            .member ("volume", &VolumeModrixBandState::volume)
            .member ("gain", &VolumeModrixBandState::gain);
    }
};

struct VolumeModrixState : ModrixState<VolumeModrixState, VolumeModrixBandState>
{
    using ModrixState::ModrixState;

    /* Shared by the bands, and on by default. */
    BoolState showSidechain { true };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("VolumeState").member ("showSidechain", &VolumeModrixState::showSidechain);
    }
};
