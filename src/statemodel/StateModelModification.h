#pragma once

#include "statemodel/StateModel.h"

/** A change that can be applied to the model with the same id in any tree of the same shape. */
struct StateModelModification : Deletable
{
    StateModelModification (int id, std::unique_ptr<const StateModel> model)
        : targetId (id),
          content (std::move (model))
    {
    }

    const int targetId;
    const std::unique_ptr<const StateModel> content; // what the target gets
};

/** The side that a tree belongs to: it gets every change that is made through set. */
struct StateModelModificationReceiver
{
    virtual ~StateModelModificationReceiver() = default;

    virtual void receiveFull (StateUpdateContext context, StateModel& model,
                              std::shared_ptr<StateModelModification> modification) = 0;
    virtual void receiveSimple (StateUpdateContext context, StateModel& model,
                                StateUpdateValue value) = 0;
    virtual void receiveInform (StateUpdateContext context, StateModel& model) = 0;

    /** Where the tree's models leave the objects that they let go of. */
    virtual Disposer& getDisposer() = 0;
};
