/*
 * Declares the settings of the Oscilloscope module. A band has just one section, while the view
 * mode, the sidechain, the gain and the freeze belong to the module as a whole, so the bands share
 * them.
 */
#pragma once

#include "pluginstate/ModrixState.h"

enum class OscilloscopeModrixViewMode { Left, Both, Split, Right };
/* Has to match the number of enumerators above, as nothing here checks it. */
template <>
inline constexpr int numOptions<OscilloscopeModrixViewMode> = 4;

/** Oscilloscope: shows the sound and leaves it alone. */
struct OscilloscopeModrixBandState : ModrixBandState<OscilloscopeModrixBandState>
{
    OscilloscopeModrixBandState() : ModrixBandState (ModrixId::Oscilloscope) {}

    ModrixSectionState oscilloscope { *this, 0 };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("OscilloscopeBandState")
            .member ("oscilloscope", &OscilloscopeModrixBandState::oscilloscope);
    }
};

struct OscilloscopeModrixState : ModrixState<OscilloscopeModrixState, OscilloscopeModrixBandState>
{
    using ModrixState::ModrixState;

    EnumState<OscilloscopeModrixViewMode> viewMode { OscilloscopeModrixViewMode::Split };
    BoolState showSidechain { true };
    FloatState gain { 0.25f, oscilloscopeGainToText };
    BoolState frozen;

    template <typename Type>
    static void describe (Type& type)
    {
        /* Unlike in most modules, this describes members as well, because the settings are
           declared in the module's state and not in its bands. */
        type.named ("OscilloscopeState")
            .member ("viewMode", &OscilloscopeModrixState::viewMode)
            .member ("showSidechain", &OscilloscopeModrixState::showSidechain)
            .member ("gain", &OscilloscopeModrixState::gain)
            .member ("frozen", &OscilloscopeModrixState::frozen)
            .transient();
    }
};
