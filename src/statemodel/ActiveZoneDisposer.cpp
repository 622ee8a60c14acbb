/*
 * Passes an object on as a change of the model itself if active; otherwise the reference just ends
 * with the call. applyFrom only notifies: it takes over nothing, not even the flag active, which
 * clone does copy.
 */
#include "statemodel/ActiveZoneDisposer.h"

#include "statemodel/TransferState.h"

void ActiveZoneDisposer::disposeShared (std::shared_ptr<const Deletable> object)
{
    if (active && object != nullptr)
        set (std::move (object), disposal);
}

void ActiveZoneDisposer::applyFrom (const StateModel&, StateUpdateContext context)
{
    notify (context);
}

std::unique_ptr<StateModel> ActiveZoneDisposer::clone() const
{
    auto copy = std::make_unique<ActiveZoneDisposer>();
    copy->active = active;
    return copy;
}

const StateModelLoggingRoot* ActiveZoneDisposer::getLoggingRoot() const
{
    static constexpr StateModelLoggingRoot root { 0, false };
    return &root;
}

const TypeDescriptor& ActiveZoneDisposer::getDescriptor()
{
    static const NullDescriptor descriptor { "ActiveZoneDisposerDescriptor" };
    return descriptor;
}
