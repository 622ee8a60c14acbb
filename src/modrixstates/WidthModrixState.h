#pragma once

#include "pluginstate/ModrixState.h"

/** Width: from mono to twice the stereo width. */
struct WidthModrixBandState : ModrixBandState<WidthModrixBandState>
{
    WidthModrixBandState() : ModrixBandState (ModrixId::Width) {}

    ModrixSectionEnvState width { *this, 0 };
    FloatState gain { 0.5f, bipolarDecibel12ToText };

    static void describe (ClassDescriptorBuilder<WidthModrixBandState>& type)
    {
        type.named ("WidthBandState")
            .member ("width", &WidthModrixBandState::width)
            .member ("gain", &WidthModrixBandState::gain);
    }
};

struct WidthModrixState : ModrixState<WidthModrixState, WidthModrixBandState>
{
    using ModrixState::ModrixState;

    static void describe (ClassDescriptorBuilder<WidthModrixState>& type)
    {
        type.named ("WidthState");
    }
};
