/*
 * Declares the settings of the Drive module, with one section for the amount and plain values for
 * the style and the tone of the distortion. accentToText turns the accent into the factor that is
 * shown for it.
 */
#pragma once

#include "pluginstate/ModrixState.h"

/** From half to twice as much. */
inline juce::String accentToText (float x)
{
    /* Two straight lines that meet at 0.5. Below it the first term stays at 0.5 and the second one
       grows, so 0 gives 0.50x and 0.25 gives 0.75x. Above it the second term stays at 0.5 and the
       first one grows twice as fast: 0.5 gives 1.00x, 0.75 gives 1.50x and 1 gives 2.00x. */
    return juce::String (std::max (0.5f, 2 * x - 0.5f) + std::min (0.5f, x), 2) + "x";
}

/** Drive: twelve ways to distort. */
struct DriveModrixBandState : ModrixBandState<DriveModrixBandState>
{
    DriveModrixBandState() : ModrixBandState (ModrixId::Drive) {}

    ModrixSectionEnvState drive { *this, 0 };
    EnumState<Defs::DriveStyle> style;
    FloatState push { 0, percentToText };
    FloatState grip { 0, percentToText };
    FloatState inputGain { 0.5f, decibelMinus12Plus36ToText };
    FloatState outputGain { 0.5f, decibelMinus36Plus12ToText };
    FloatState accent { 0.5f, accentToText };
    FloatState tone { 0.5f, bipolarPercentNumber };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("DriveBandState")
            .member ("drive", &DriveModrixBandState::drive)
            .member ("style", &DriveModrixBandState::style)
            .member ("push", &DriveModrixBandState::push)
            .member ("grip", &DriveModrixBandState::grip)
            .member ("inputGain", &DriveModrixBandState::inputGain)
            .member ("outputGain", &DriveModrixBandState::outputGain)
            .member ("accent", &DriveModrixBandState::accent)
            .member ("tone", &DriveModrixBandState::tone);
    }
};

struct DriveModrixState : ModrixState<DriveModrixState, DriveModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("DriveState");
    }
};
