#pragma once

#include "definitions/Defs.h"
#include "statemodel/ComplexStateModel.h"
#include "statemodel/ValueStates.h"

enum class InputMonitoringMode { Off, Detector = 2 };

/** Whether the user hears what a detector listens to, in place of the output. */
struct InputMonitoringStateModel : DescribedState<InputMonitoringStateModel>
{
    SimpleStateModel<InputMonitoringMode> mode;
    SimpleStateModel<Defs::InputMonitoringSource> source;
    SimpleStateModel<int> instanceId; // of the envelope follower

    /** Names the envelope follower of one section. */
    static constexpr int makeInstanceId (ModrixId modrix, Defs::Band band, int localSectionIndex)
    {
        return int (modrix) << 16 | int (band) << 8 | localSectionIndex;
    }

    const StateModelLoggingRoot* getLoggingRoot() const override
    {
        static constexpr StateModelLoggingRoot root;
        return &root;
    }

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("InputMonitoring")
            .member ("mode", &InputMonitoringStateModel::mode)
            .member ("source", &InputMonitoringStateModel::source)
            .member ("instanceId", &InputMonitoringStateModel::instanceId);
    }
};
