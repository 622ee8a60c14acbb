#pragma once

#include "statemodel/ActiveZoneDisposer.h"
#include "statemodel/SimpleStateModel.h"
#include "statemodel/StateModelUpdateFactory.h"

/** The message side: every change of its tree arrives here, is logged for undo where the model has
    a log, applied, and forwarded to the audio side when the user made it. */
struct UserModificationDispatcher : Service, StateModelModificationReceiver
{
    /** Takes over the factory's tree. */
    UserModificationDispatcher (StateModelUpdateFactory& ownUpdates,
                                ActiveZoneDisposer& treeDisposer,
                                SimpleStateModel<bool>* dirtyFlag);

    void receiveFull (StateUpdateContext context, StateModel& model,
                      std::shared_ptr<StateModelModification> modification) override;
    void receiveSimple (StateUpdateContext context, StateModel& model,
                        StateUpdateValue value) override;
    void receiveInform (StateUpdateContext context, StateModel& model) override;
    Disposer& getDisposer() override { return disposer; }

    /** The user has changed the document, by this model. */
    virtual void markDirty (StateModel& model);

    /** Sets a flag on both sides; that is no change of the document. */
    void raise (SimpleStateModel<bool>& flag);

    StateModelUpdateFactory& updates;

private:
    void acknowledge (StateUpdateContext context, StateModel& model);
    bool changesDocument (StateUpdateContext context, const StateModel& model) const;

    ActiveZoneDisposer& disposer;
    SimpleStateModel<bool>* const dirty;
};
