/*
 * Declares the settings of the Noise module. Each band keeps the chosen file beside a
 * noiseDefinition, which holds what is to be played, and has sections for volume and pitch. The
 * definition is only declared ahead here, so code that looks into it has to include its header.
 */
#pragma once

#include "pluginstate/ModrixState.h"
#include "statemodel/FileStateModel.h"

struct NoiseModrixNoiseDefinition;

/** The entry of the file list that stands for none. */
inline constexpr const char* noNoise = "1 NOISE/1 Basic/0 Off 0.generated";

/** Noise: adds a generated noise or one from a file. */
struct NoiseModrixBandState : ModrixBandState<NoiseModrixBandState, 2>
{
    NoiseModrixBandState() : ModrixBandState (ModrixId::Noise)
    {
        // hold lies inside the volume section, whose type other modules use too, so its default is
        // set on this object.
        volume.envelopeFollower.hold.setDefault (0.2f);
    }

    // A new band starts with the entry for none and not with an empty name.
    FileStateModel file { noNoise };
    TransferState<const NoiseModrixNoiseDefinition> noiseDefinition;
    BoolState isMono { true };
    ModrixSectionEnvState volume { *this, 0 };
    ModrixSectionEnvState pitch { *this, 1 };
    // The default of 0.8 reads as 0dB, since 60 * 0.8 - 48 is 0. The ends are -48dB and 12dB.
    FloatState gain { 0.8f, [] (float x) { return formatNumber (60 * x - 48, 3) + "dB"; } };
    BoolState solo; // without the module's input
    FloatState hpCutoff { 0.254f, normalisedFrequencyToText };
    // Never reads as lower than the high-pass: 0.1 here with hpCutoff at 0.254 shows the text of
    // 0.254, while the value itself stays 0.1.
    FloatState lpCutoff { 1, [this] (float x) {
                             return normalisedFrequencyToText (juce::jmax (x, hpCutoff.value));
                         } };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("NoiseBandState")
            .member ("file", &NoiseModrixBandState::file)
            .member ("noiseDefinition", &NoiseModrixBandState::noiseDefinition)
            .member ("isMono", &NoiseModrixBandState::isMono)
            .member ("volume", &NoiseModrixBandState::volume)
            .member ("pitch", &NoiseModrixBandState::pitch)
            .member ("gain", &NoiseModrixBandState::gain)
            .member ("solo", &NoiseModrixBandState::solo)
            .member ("hpCutoff", &NoiseModrixBandState::hpCutoff)
            .member ("lpCutoff", &NoiseModrixBandState::lpCutoff);
    }
};

struct NoiseModrixState : ModrixState<NoiseModrixState, NoiseModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("NoiseState");
    }
};
