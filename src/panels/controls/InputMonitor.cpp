/*
 * Keeps a switch and the shared monitoring state in step in both directions: a change of isOn by
 * the user is written to that state, and a change of its mode, source or instance makes isOn be
 * worked out again. Changes of the second kind are marked as derived, which keeps the two
 * listeners from feeding each other.
 */
#include "panels/controls/InputMonitor.h"

#include "ui/Callbacks.h"

InputMonitor::InputMonitor (InputMonitoringStateModel& state, Defs::InputMonitoringSource detector,
                            int detectorId)
    : monitoring (state),
      source (detector),
      instanceId (detectorId)
{
    constexpr StateUpdateContext mirrored { Zone::None, UpdateKind::Value,
                                            StateUpdateContext::derived };
    isOn.setValue (isHeard());

    // Without this test, another detector taking over would turn isOn off here, and passOnSwitch()
    // would then set the mode to Off for the new detector too.
    listeners.push_back (listenToChanges (isOn, [this] (StateUpdateContext context) {
        if (! context.has (StateUpdateContext::derived))
            passOnSwitch();
    }));

    for (auto* member :
         std::initializer_list<StateModel*> { &state.mode, &state.source, &state.instanceId })
        listeners.push_back (listenToChanges (
            *member, [this, mirrored] (auto) { isOn.setValue (isHeard(), mirrored); }));
}

bool InputMonitor::isHeard() const
{
    return monitoring.mode.value != InputMonitoringMode::Off && monitoring.source.value == source &&
           monitoring.instanceId.value == instanceId;
}

void InputMonitor::passOnSwitch()
{
    if (! isOn.value)
        return monitoring.mode.setValue (InputMonitoringMode::Off);

    // In one step, or the audio side could play another detector for a block
    InputMonitoringStateModel wanted;
    wanted.mode.value = InputMonitoringMode::Detector;
    wanted.source.value = source;
    wanted.instanceId.value = instanceId;
    monitoring.setFrom (wanted);
}
