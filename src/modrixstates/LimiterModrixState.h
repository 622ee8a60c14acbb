/*
 * Declares the settings of the Limiter module: one section per band and a row of plain values. The
 * values run from 0 to 1, and the lambdas beside them turn them into decibels or milliseconds for
 * display.
 */
#pragma once

#include "pluginstate/ModrixState.h"

enum class TransientBoost { Off, Soft, Hard };
/* The texts are in the order of the enumerators, so a new one needs its text at the same place. */
template <>
inline constexpr std::array optionTexts<TransientBoost> { "Off", "Soft", "Hard" };

/** Limiter: this product only keeps its settings. */
struct LimiterModrixBandState : ModrixBandState<LimiterModrixBandState>
{
    LimiterModrixBandState() : ModrixBandState (ModrixId::Limiter) {}

    ModrixSectionState limiter { *this, 0 };
    /* 1 reads as 0 dB, 0.5 as -30 dB and 0 as -60 dB. */
    FloatState threshold { 1, [] (float x) { return formatNumber (60 * x - 60, 3) + " dB"; } };
    FloatState lookahead { 0.5f, [] (float x) { return formatNumber (6 * x, 3) + " ms"; } };
    /* The cube gives short times more of the range: 0.5 is 125 ms and 1 is 1000 ms. The default is
       the cube root of 0.1, which gives 100 ms. */
    FloatState release { 0.46415889f,
                         [] (float x) { return formatNumber (x * x * x * 1000, 3) + " ms"; } };
    BoolState autoRelease;
    EnumState<TransientBoost> transientBoost { TransientBoost::Soft };
    FloatState transientAttack { 0.5f, percentToText };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("LimiterBandState")
            .member ("limiter", &LimiterModrixBandState::limiter)
            .member ("threshold", &LimiterModrixBandState::threshold)
            .member ("lookahead", &LimiterModrixBandState::lookahead)
            .member ("release", &LimiterModrixBandState::release)
            .member ("autoRelease", &LimiterModrixBandState::autoRelease)
            .member ("transientBoost", &LimiterModrixBandState::transientBoost)
            .member ("transientAttack", &LimiterModrixBandState::transientAttack);
    }
};

struct LimiterModrixState : ModrixState<LimiterModrixState, LimiterModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("LimiterState");
    }
};
