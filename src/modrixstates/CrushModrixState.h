/*
 * Declares the settings of the Crush module. Each band has two sections, for bits and for
 * decimation, and a few plain values beside them; describe pairs every one of them with a name in
 * text. The state of the module adds only its own name.
 */
#pragma once

#include "pluginstate/ModrixState.h"

/** Crush: fewer bits and a lower sample rate. */
struct CrushModrixBandState : ModrixBandState<CrushModrixBandState, 2>
{
    CrushModrixBandState() : ModrixBandState (ModrixId::Crush) {}

    // The indices 0 and 1 match the 2 sections given to the base. The base is built before the
    // members, so it can already be handed to them here.
    ModrixSectionEnvState bits { *this, 0 };
    ModrixSectionEnvState decimate { *this, 1 };
    BoolState dither;
    FloatState jitter { 0, percentToText };
    BoolState damp; // filters before it resamples
    FloatState bitsDcOffset { 0, numberToText };
    FloatState treble { 0.5f, percentToText };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("CrushBandState")
            .member ("bits", &CrushModrixBandState::bits)
            .member ("decimate", &CrushModrixBandState::decimate)
            .member ("dither", &CrushModrixBandState::dither)
            .member ("jitter", &CrushModrixBandState::jitter)
            .member ("damp", &CrushModrixBandState::damp)
            .member ("bitsDcOffset", &CrushModrixBandState::bitsDcOffset)
            .member ("treble", &CrushModrixBandState::treble);
    }
};

struct CrushModrixState : ModrixState<CrushModrixState, CrushModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("CrushState");
    }
};
