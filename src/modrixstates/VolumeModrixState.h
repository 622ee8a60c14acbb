#pragma once

#include "pluginstate/ModrixState.h"

/** Volume: the wave draws the level. */
struct VolumeModrixBandState : ModrixBandState<VolumeModrixBandState>
{
    VolumeModrixBandState() : ModrixBandState (ModrixId::Volume) {}

    ModrixSectionState volume { *this, 0 };
    FloatState gain { 0.5f, bipolarDecibel24ToText };

    static void describe (ClassDescriptorBuilder<VolumeModrixBandState>& type)
    {
        type.named ("VolumeBandState")
            .member ("volume", &VolumeModrixBandState::volume)
            .member ("gain", &VolumeModrixBandState::gain);
    }
};

struct VolumeModrixState : ModrixState<VolumeModrixState, VolumeModrixBandState>
{
    using ModrixState::ModrixState;

    BoolState showSidechain { true };

    static void describe (ClassDescriptorBuilder<VolumeModrixState>& type)
    {
        type.named ("VolumeState").member ("showSidechain", &VolumeModrixState::showSidechain);
    }
};
