/*
 * Describes the settings of the width module: an envelope-capable section and a gain for each
 * band, with a module state that adds only its name.
 */
#pragma once

#include "pluginstate/ModrixState.h"

/** Width: from mono to twice the stereo width. */
struct WidthModrixBandState : ModrixBandState<WidthModrixBandState>
{
    WidthModrixBandState() : ModrixBandState (ModrixId::Width) {}

    /* Unlike a plain ModrixSectionState, this type is the one with Env in its name, as in the
       reverb's sections. */
    ModrixSectionEnvState width { *this, 0 };
    FloatState gain { 0.5f, bipolarDecibel12ToText };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("WidthBandState")
            .member ("width", &WidthModrixBandState::width)
            .member ("gain", &WidthModrixBandState::gain);
    }
};

struct WidthModrixState : ModrixState<WidthModrixState, WidthModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("WidthState");
    }
};
