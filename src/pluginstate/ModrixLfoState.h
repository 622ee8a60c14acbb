#pragma once

#include "definitions/ValueTexts.h"
#include "pluginstate/SectionId.h"
#include "statemodel/ComplexStateModel.h"
#include "statemodel/TransferState.h"
#include "statemodel/ValueStates.h"
#include "statemodel/WaveStateModel.h"

struct WaveTables;

/** Semitones from the note that plays, in place of a position from 0 to 1. */
struct PitchOffsetState : FloatState
{
    static constexpr float maxSemitones = 36;

    float limit (float stored) const override
    {
        return std::clamp (stored, -maxSemitones, maxSemitones);
    }
};

/** An LFO: the wave that it plays, its speed, and what restarts it. */
struct ModrixLfoState : DescribedState<ModrixLfoState>
{
    WaveStateModel wave;
    TransferState<WaveTables> waveData; // the wave as the audio side plays it
    SimpleStateModel<SelectedWaveId> selectedWaveButton;
    EnumState<Defs::AutomatedWaveButton> automatedWaveButton;
    EnumState<LfoTimingMode> timingMode;
    EnumState<LfoTriggerMode> triggerMode;
    EnumState<LfoTriggerSource> triggerSource;
    EnumState<Defs::LfoLength> length { Defs::LfoLength::OneBar };
    FloatState speed { 0.5f, lfoFrequencyToText };
    PitchOffsetState pitchOffset;
    FloatState smoothing { 0.4f };
    FloatState oneShotEndPhase { 63 / 64.0f };

    /** Notes play a pitched LFO, whatever its trigger settings say. */
    bool isMidiTriggered() const
    {
        return isPitched() || (isTriggered() && triggerSource.value == LfoTriggerSource::Midi);
    }
    bool isAudioTriggered() const
    {
        return ! isPitched() && isTriggered() && triggerSource.value == LfoTriggerSource::Audio;
    }
    bool restartsOnTriggers() const { return isPitched() || isTriggered(); }
    /** Whether the smoothed wave is noticeably behind the wave itself. */
    bool lagsAudibly() const { return smoothing.value > 0.2f; }
    bool isPitched() const { return timingMode.value == LfoTimingMode::Note; }
    bool isTriggered() const { return triggerMode.value != LfoTriggerMode::Free; }

    static void describe (ClassDescriptorBuilder<ModrixLfoState>& type);
};
