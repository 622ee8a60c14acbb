#pragma once

#include "pluginstate/SectionId.h"
#include "statemodel/ComplexStateModel.h"
#include "statemodel/ValueStates.h"
#include "statemodel/WaveStateModel.h"

/** A wave that the user keeps at hand and that a MIDI note can fire. */
struct UserWaveStateModel : DescribedState<UserWaveStateModel>
{
    WaveStateModel waveStateModel;
    SimpleStateModel<TargetedWaveStatus> targetedWaveStatus;
    BoolState triggerIndicator; // every change of it is a shot

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("WaveUserStateModel")
            .member ("waveStateModel", &UserWaveStateModel::waveStateModel)
            .member ("targetedWaveStatus", &UserWaveStateModel::targetedWaveStatus)
            .member ("triggerIndicator", &UserWaveStateModel::triggerIndicator)
            .transient();
    }
};
