#pragma once

#include "pluginstate/InputMonitoringState.h"

/** What a switch is bound to that lets the user hear the input of one detector. It goes off when
    another detector takes over, and the listening never outlives it. */
struct InputMonitor
{
    InputMonitor (InputMonitoringStateModel&, Defs::InputMonitoringSource, int detectorId = 0);
    ~InputMonitor() { stop(); }

    void stop() { isOn.setValue (false); }

    BoolState isOn;

private:
    bool isHeard() const;
    void passOnSwitch();

    InputMonitoringStateModel& monitoring;
    const Defs::InputMonitoringSource source;
    const int instanceId;
    StateListeners listeners;
};
