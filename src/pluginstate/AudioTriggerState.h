#pragma once

#include "definitions/ValueTexts.h"
#include "statemodel/ComplexStateModel.h"
#include "statemodel/ValueStates.h"

enum class AudioTriggerProcessorAlgorithm { Drums, General, Complex };
template <>
inline constexpr int numOptions<AudioTriggerProcessorAlgorithm> = 3;

/** The detector that turns onsets in the audio into triggers. */
struct AudioTriggerState : DescribedState<AudioTriggerState>
{
    BoolState active, useSidechain;
    FloatState hpCutoff { 0, frequencyOrOffAtBottomToText };
    FloatState lpCutoff { 1, frequencyOrOffAtTopToText };
    FloatState threshold { 0.088388346f, gainToDecibelText }; // -21 dB
    FloatState detail { 0.5f, percentToText };
    FloatState delay { 0.5f, triggerDelayToText };
    EnumState<AudioTriggerProcessorAlgorithm> algorithm { AudioTriggerProcessorAlgorithm::General };
    IntState<129> midiOutNote; // 0 sends none, else the note after it
    BoolState setupIsVisible;

    static void describe (ClassDescriptorBuilder<AudioTriggerState>& type);
};
