/*
 * Describes the settings of the shift module and how some of them read as text. The band state
 * pairs its values with small formatters, and describe() hands each member with its name to a
 * visitor. The module's own state adds nothing to its base but a name.
 */
#pragma once

#include "pluginstate/ModrixState.h"

enum class ShiftModrixNumStages {
    Four,
    Eight,
    Sixteen,
    ThirtyTwo,
    SixtyFour,
    OneHundredTwentyEight,
    TwoHundredFiftySix
};
/* The texts stand in the order of the enumerators: TwoHundredFiftySix has the value 6, and entry 6
   is "256". The array's size is deduced, so an enumerator added without a text would still compile
   here. */
template <>
inline constexpr std::array optionTexts<ShiftModrixNumStages> { "4",  "8",   "16", "32",
                                                                "64", "128", "256" };

/* The distance from the centre becomes a percentage: 0.25 gives "50% L", 0.75 gives 50 to the
   right and 0 gives 100 to the left. The exact comparison works for the default, as 0.5 has an
   exact float value. */
inline juce::String sideToText (float x)
{
    return x == 0.5f ? juce::String ("off")
                     : formatNumber (std::abs (2 * x - 1) * 100, 4) + (x < 0.5f ? "% L" : "% R");
}

/** Shift: this product only keeps its settings. */
struct ShiftModrixBandState : ModrixBandState<ShiftModrixBandState, 2>
{
    ShiftModrixBandState() : ModrixBandState (ModrixId::Shift) {}

    EnumState<ShiftModrixNumStages> numStages;
    BoolState antiAlias;
    EnumState<Defs::FrequencyShifterShiftRange> shiftRange {
        Defs::FrequencyShifterShiftRange::Hertz1000
    };
    ModrixSectionEnvState shift { *this, 0 };
    FloatState spread { 0, percentToText };
    ModrixSectionEnvState feedback { *this, 1 };
    /* Squared for finer steps at short times: 0.5 reads as 0.025 seconds and 1 as 0.1 seconds. */
    FloatState delayTime { 0, [] (float x) { return secondsToText (x * x * 0.1f); } };
    FloatState delaySpread { 0.5f, sideToText };
    BoolState syncOnTrigger;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("ShiftModrixBandState")
            .member ("numStages", &ShiftModrixBandState::numStages)
            .member ("antiAlias", &ShiftModrixBandState::antiAlias)
            .member ("shiftRange", &ShiftModrixBandState::shiftRange)
            .member ("shift", &ShiftModrixBandState::shift)
            .member ("spread", &ShiftModrixBandState::spread)
            .member ("feedback", &ShiftModrixBandState::feedback)
            .member ("delayTime", &ShiftModrixBandState::delayTime)
            .member ("delaySpread", &ShiftModrixBandState::delaySpread)
            .member ("syncOnTrigger", &ShiftModrixBandState::syncOnTrigger);
    }
};

struct ShiftModrixState : ModrixState<ShiftModrixState, ShiftModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("ShiftState");
    }
};
