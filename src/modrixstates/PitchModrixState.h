/*
 * Declares the settings of the Pitch module. Each band has sections for pitch and formants, grain
 * sizes for two of the methods and the shifters that do the work. The mode and the snapping are
 * kept once for the module, and the constructor fills in the snapping from the user's preferences.
 */
#pragma once

#include "pluginstate/ModrixState.h"

struct PitchShifters;

enum class WsolaGrainSize { Short, Medium, Long };
template <>
inline constexpr std::array optionTexts<WsolaGrainSize> { "Short", "Medium", "Long" };

/** The way in which the whole module shifts. */
enum class PitchModrixMode { Wsola, PsolaVocals, PsolaDrums, Cyclic };
// Only a count, because the texts come from pitchModeToText. A new mode needs this number raised
// and an entry added in that function.
template <>
inline constexpr int numOptions<PitchModrixMode> = 4;

juce::String pitchModeToText (PitchModrixMode mode);

/** Pitch: moves pitch and formants. */
struct PitchModrixBandState : ModrixBandState<PitchModrixBandState, 2>
{
    PitchModrixBandState() : ModrixBandState (ModrixId::Pitch) {}

    ModrixSectionEnvState pitch { *this, 0 };
    ModrixSectionEnvState formant { *this, 1 };
    // Each method has its own grain size, one with three steps and one without steps, so changing
    // the mode loses neither.
    EnumState<WsolaGrainSize> grainSizeWsola;
    FloatState grainSizeCyclic { 0.5f, percentToText };
    BoolState linkFormant { true };
    FloatState fillGaps { 1, percentToText };
    TransferState<PitchShifters> shifters; // while the module is in the chain

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("PitchBandState")
            .member ("pitch", &PitchModrixBandState::pitch)
            .member ("formant", &PitchModrixBandState::formant)
            .member ("grainSizeWsola", &PitchModrixBandState::grainSizeWsola)
            .member ("grainSizeCyclic", &PitchModrixBandState::grainSizeCyclic)
            .member ("linkFormant", &PitchModrixBandState::linkFormant)
            .member ("fillGaps", &PitchModrixBandState::fillGaps)
            .member ("shifters", &PitchModrixBandState::shifters);
    }
};

struct PitchModrixState : ModrixState<PitchModrixState, PitchModrixBandState>
{
    // Declared here instead of taking over the base's constructor, because it also sets
    // waveIsSnapped.
    PitchModrixState (PluginState& owner, ModrixId id);

    // The function is passed along, so the names are looked up when a text is asked for and not
    // when the state is built.
    EnumState<PitchModrixMode> mode { PitchModrixMode::Wsola, pitchModeToText };
    BoolState waveIsSnapped; // to the pitch grid

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("PitchState")
            .member ("mode", &PitchModrixState::mode)
            .member ("waveIsSnapped", &PitchModrixState::waveIsSnapped)
            .transient();
    }
};
