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

    /** Marks the document as changed when this change of the model does that. */
    virtual void markDirty (StateModel& model, StateUpdateContext context);

    /** Sets a flag on both sides without asking whether it marks the document as changed. */
    void raise (SimpleStateModel<bool>& flag);

    StateModelUpdateFactory& updates;

private:
    StateModelUpdateFactory* getAudioUpdates (StateUpdateContext context) const;
    void acknowledge (StateUpdateContext context, StateModel& model);

    ActiveZoneDisposer& disposer;
    SimpleStateModel<bool>* const dirty;
};
