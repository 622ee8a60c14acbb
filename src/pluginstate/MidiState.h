#pragma once

#include "statemodel/ComplexStateModel.h"
#include "statemodel/ValueStates.h"

/** The MIDI input of the machine that the instance listens to beside the host's. */
struct MidiState : DescribedState<MidiState>
{
    IntState<257> inDevice; // 0 is none, else the device's place in the system's list and 1
    IntState<17> inChannel; // 0 is all

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("MidiState")
            .member ("inDevice", &MidiState::inDevice)
            .member ("inChannel", &MidiState::inChannel);
    }
};
