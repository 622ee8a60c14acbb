/*
 * Declares the settings of the Delay module: three sections per band and the values for feedback,
 * timing and stereo. describe names each of them, and the state of the module adds no members to
 * what its base holds.
 */
#pragma once

#include "pluginstate/ModrixState.h"

/** Delay: this product only keeps its settings. */
struct DelayModrixBandState : ModrixBandState<DelayModrixBandState, 3>
{
    /* mix comes from the base, so its default can't be given in a member initialiser and is set
       here. */
    DelayModrixBandState() : ModrixBandState (ModrixId::Delay) { mix.setDefault (0.5f); }

    ModrixSectionEnvState send { *this, 0 };
    ModrixSectionEnvState volume { *this, 1 };
    ModrixSectionState time { *this, 2 };
    EnumState<Defs::DelayTimeCenter> delayTimeCenter { Defs::DelayTimeCenter::ThreeSixteenths };
    FloatState modulationIntensity { 0.5f, percentToText };
    FloatState feedback { 0.5f, percentToText };
    FloatState feedbackHp { 0, normalisedFrequencyToText };
    /* The low-pass never reads as lower than the high-pass: with feedbackHp at 0.6 and this at
       0.4, the text is that of 0.6. Only the text is limited, the value stays 0.4. The lambda
       holds this, so it must not outlive or leave its band state. */
    FloatState feedbackLp { 1, [this] (float x) {
                               return normalisedFrequencyToText (juce::jmax (x, feedbackHp.value));
                           } };
    BoolState pingPong;
    FloatState stereoOffset { 0.5f, bipolarRatioToText };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("DelayBandState")
            .member ("send", &DelayModrixBandState::send)
            .member ("volume", &DelayModrixBandState::volume)
            .member ("time", &DelayModrixBandState::time)
            .member ("delayTimeCenter", &DelayModrixBandState::delayTimeCenter)
            .member ("modulationIntensity", &DelayModrixBandState::modulationIntensity)
            .member ("feedback", &DelayModrixBandState::feedback)
            .member ("feedbackLp", &DelayModrixBandState::feedbackLp)
            .member ("feedbackHp", &DelayModrixBandState::feedbackHp)
            .member ("pingPong", &DelayModrixBandState::pingPong)
            .member ("stereoOffset", &DelayModrixBandState::stereoOffset);
    }
};

struct DelayModrixState : ModrixState<DelayModrixState, DelayModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("DelayState");
    }
};
