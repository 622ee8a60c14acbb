/*
 * Declares the settings of the Liquid module and the enums for its choices. Each band has a
 * section for the centre and one for the feedback; the type picks flanger, phaser or neither. The
 * numbers and texts beside the enums tell the general templates how many options there are, so
 * they have to change together.
 */
#pragma once

#include "pluginstate/ModrixState.h"

enum class LiquidModrixTypeWithByPass { Off, Flanger, Phaser };
/* The place in this list is the value of the enumerator: Flanger is 1, so it finds the second
   text. */
template <>
inline constexpr std::array optionTexts<LiquidModrixTypeWithByPass> { "Off", "Flanger", "Phaser" };

enum class LiquidModrixMode { Positive, Negative };
template <>
inline constexpr int numOptions<LiquidModrixMode> = 2;

/* The values start at 0, one less than the names say: the default Third is stored as 2. */
enum class LiquidModrixPhaserStages { First, Second, Third, Fourth };
/* Only a count and no texts, so adding an enumerator means raising this number as well. */
template <>
inline constexpr int numOptions<LiquidModrixPhaserStages> = 4;

/** Liquid: a flanger or a phaser. */
struct LiquidModrixBandState : ModrixBandState<LiquidModrixBandState, 2>
{
    LiquidModrixBandState() : ModrixBandState (ModrixId::Liquid) {}

    ModrixSectionEnvState center { *this, 0 };
    FloatState stereoOffset { 0.5f, stereoOffsetToText };
    ModrixSectionEnvState feedback { *this, 1 };
    EnumState<LiquidModrixTypeWithByPass> typeWithBypass { LiquidModrixTypeWithByPass::Flanger };
    EnumState<LiquidModrixMode> mode;
    EnumState<LiquidModrixPhaserStages> phaserStages { LiquidModrixPhaserStages::Third };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("LiquidBandState")
            .member ("center", &LiquidModrixBandState::center)
            .member ("stereoOffset", &LiquidModrixBandState::stereoOffset)
            .member ("feedback", &LiquidModrixBandState::feedback)
            .member ("typeWithBypass", &LiquidModrixBandState::typeWithBypass)
            .member ("mode", &LiquidModrixBandState::mode)
            .member ("phaserStages", &LiquidModrixBandState::phaserStages);
    }
};

struct LiquidModrixState : ModrixState<LiquidModrixState, LiquidModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("LiquidState");
    }
};
