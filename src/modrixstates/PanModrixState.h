#pragma once

#include "pluginstate/ModrixState.h"

/** How the levels follow the position; the last one moves a channel over instead. */
enum class PanModrixModulationMode {
    ThreeDecibels,
    FourAndAHalfDecibels,
    SixDecibels,
    ZeroDecibels,
    Combined
};
template <>
inline constexpr std::array optionTexts<PanModrixModulationMode> { "3dB", "4.5dB", "6dB", "0dB",
                                                                   "Combined" };

/** Pan: moves the sound by level and by delay. */
struct PanModrixBandState : ModrixBandState<PanModrixBandState>
{
    PanModrixBandState() : ModrixBandState (ModrixId::Pan) {}

    ModrixSectionEnvState pan { *this, 0 };
    EnumState<PanModrixModulationMode> panMode;
    FloatState haasTime { 0.35532f, haasTimeToText };
    FloatState haasMix { 0.5f }; // 0: level alone, 1: delay alone

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("PanBandState")
            .member ("pan", &PanModrixBandState::pan)
            .member ("panMode", &PanModrixBandState::panMode)
            .member ("haasTime", &PanModrixBandState::haasTime)
            .member ("haasMix", &PanModrixBandState::haasMix);
    }
};

struct PanModrixState : ModrixState<PanModrixState, PanModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("PanState");
    }
};
