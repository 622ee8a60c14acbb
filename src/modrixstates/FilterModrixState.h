/*
 * Declares the settings of the Filter module: sections for cutoff and resonance, and the values
 * that shape them. The type of filter is kept as a number that leaves out the bypass, and getType
 * turns it back into the enum that the filters use.
 */
#pragma once

#include "filters/FilterTypes.h"
#include "pluginstate/ModrixState.h"

// The enum comes from another header, so this count has to be kept equal to it by hand. It must
// stand before its first use.
template <>
inline constexpr int numOptions<WarmClippingCurve> = 2;

/** Filter: one of twenty filters. */
struct FilterModrixBandState : ModrixBandState<FilterModrixBandState, 2>
{
    FilterModrixBandState() : ModrixBandState (ModrixId::Filter) {}

    ModrixSectionEnvState cutoff { *this, 0 };
    FloatState stereoOffset { 0.5f, stereoOffsetToText };
    ModrixSectionEnvState resonance { *this, 1 };
    BoolState safeResonance { true };
    FloatState drive { 0.182575f, percentToText }; // of the resonance
    EnumState<WarmClippingCurve> clippingCurve;
    IntState<20> typeWithoutBypass { int (FilterWrapperType::CleanNotch24) - 1 };

    // Undoes the 1 taken off in the default above: 0 to 19 become the types 1 to 20, so the type 0
    // is never returned for them.
    FilterWrapperType getType() const { return FilterWrapperType (typeWithoutBypass.value + 1); }

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("FilterBandState")
            .member ("cutoff", &FilterModrixBandState::cutoff)
            .member ("stereoOffset", &FilterModrixBandState::stereoOffset)
            .member ("resonance", &FilterModrixBandState::resonance)
            .member ("safeResonance", &FilterModrixBandState::safeResonance)
            .member ("drive", &FilterModrixBandState::drive)
            .member ("clippingCurve", &FilterModrixBandState::clippingCurve)
            .member ("typeWithoutBypass", &FilterModrixBandState::typeWithoutBypass);
    }
};

struct FilterModrixState : ModrixState<FilterModrixState, FilterModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("FilterState");
    }
};
