/*
 * Names the fields of an LFO for the descriptor and marks two of them as transient.
 */
#include "pluginstate/ModrixLfoState.h"

void ModrixLfoState::describe (ClassDescriptorBuilder<ModrixLfoState>& type)
{
    // Each transient() belongs to the member above it, here waveData and automatedWaveButton. The
    // tables in waveData can be rendered again from wave, which carries no such mark.
    type.named ("LfoState")
        .member ("wave", &ModrixLfoState::wave)
        .member ("waveData", &ModrixLfoState::waveData)
        .transient()
        .member ("selectedWaveButton", &ModrixLfoState::selectedWaveButton)
        .member ("automatedWaveButton", &ModrixLfoState::automatedWaveButton)
        .transient()
        .member ("timingMode", &ModrixLfoState::timingMode)
        .member ("triggerMode", &ModrixLfoState::triggerMode)
        .member ("triggerSource", &ModrixLfoState::triggerSource)
        .member ("length", &ModrixLfoState::length)
        .member ("speed", &ModrixLfoState::speed)
        .member ("pitchOffset", &ModrixLfoState::pitchOffset)
        .member ("smoothing", &ModrixLfoState::smoothing)
        .member ("oneShotEndPhase", &ModrixLfoState::oneShotEndPhase);
}
