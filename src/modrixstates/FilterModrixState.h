#pragma once

#include "pluginstate/ModrixState.h"

/** How the warm filters distort. */
enum class WarmClippingCurve { Soft, Hard };
template <>
inline constexpr int numOptions<WarmClippingCurve> = 2;

/** The filters that the module offers: the first of those in filters/, without "none". */
enum class FilterWrapperTypeWithoutByPass {
    CleanLp6,
    CleanLp12,
    WarmLp12,
    CleanLp24,
    WarmLp24,
    CleanHp6,
    CleanHp12,
    WarmHp12,
    CleanHp24,
    WarmHp24,
    CleanBp12,
    WarmBp12,
    CleanBp24,
    WarmBp24,
    CleanNotch12,
    WarmNotch12,
    CleanNotch24,
    WarmNotch24,
    CleanPeak12,
    CleanPeak24
};
template <>
inline constexpr int numOptions<FilterWrapperTypeWithoutByPass> = 20;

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
    EnumState<FilterWrapperTypeWithoutByPass> typeWithoutBypass {
        FilterWrapperTypeWithoutByPass::CleanNotch24
    };

    static void describe (ClassDescriptorBuilder<FilterModrixBandState>& type)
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

    static void describe (ClassDescriptorBuilder<FilterModrixState>& type)
    {
        type.named ("FilterState");
    }
};
