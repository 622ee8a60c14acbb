#pragma once

#include "core/Disposer.h"
#include "statemodel/StateModel.h"

/** Frees what a side lets go of. That of the audio tree is active: it sends the objects to the
    message side, as a change of itself, and they are freed there. */
struct ActiveZoneDisposer : StateModel, Disposer
{
    void disposeShared (std::shared_ptr<const Deletable> object) override;

    void applyFrom (const StateModel& source, StateUpdateContext context = {}) override;
    std::unique_ptr<StateModel> clone() const override;
    const StateModelLoggingRoot* getLoggingRoot() const override;
    static const TypeDescriptor& getDescriptor();
    const TypeDescriptor& getTypeDescriptor() const override { return getDescriptor(); }

    static constexpr StateUpdateContext disposal { Zone::None, UpdateKind::Value,
                                                   StateUpdateContext::keepsClean |
                                                       StateUpdateContext::ignoresRevision };

    bool active = false;
};
