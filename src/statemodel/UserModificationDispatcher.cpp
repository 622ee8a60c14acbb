/*
 * Runs each change through one sequence under the factory's lock: answer the audio side if it
 * asks, forward what the user did, apply the value, then decide whether the document has changed.
 * Informs carry no value and take a shorter path that ends in a notification. The dirty flag is
 * sent and applied directly, outside this sequence.
 */
#include "statemodel/UserModificationDispatcher.h"

#include "statemodel/ModificationLog.h"

UserModificationDispatcher::UserModificationDispatcher (StateModelUpdateFactory& ownUpdates,
                                                        ActiveZoneDisposer& treeDisposer,
                                                        SimpleStateModel<bool>* dirtyFlag)
    : updates (ownUpdates),
      disposer (treeDisposer),
      dirty (dirtyFlag)
{
    // The function decides for each root whether it gets a log: an undo limit of 0 means none, any
    // other limit is passed on to the log.
    updates.attach (Zone::User, *this,
                    [] (StateModel& model,
                        const StateModelLoggingRoot& root) -> std::unique_ptr<StateModelLog> {
                        if (root.undoLimit == 0)
                            return nullptr;
                        return std::make_unique<ModificationLog> (model, root.undoLimit);
                    });
}

// Only what the user changes is sent: all else comes from the audio side, or reaches it as a load

void UserModificationDispatcher::receiveFull (StateUpdateContext context, StateModel& model,
                                              std::shared_ptr<StateModelModification> modification)
{
    // Held to the end, so forwarding, applying and marking are one step for whoever else takes
    // this lock. Overrides of markDirty therefore run with the lock held.
    const std::lock_guard hold (updates.lock);
    acknowledge (context, model);

    if (context.zone == Zone::User)
        updates.sendModification (context, model, modification);

    model.applyFrom (*modification->content, context);
    if (changesDocument (context, model))
        markDirty (model);
}

void UserModificationDispatcher::receiveSimple (StateUpdateContext context, StateModel& model,
                                                StateUpdateValue value)
{
    const std::lock_guard hold (updates.lock);
    acknowledge (context, model);

    if (context.zone == Zone::User)
        updates.sendValue (context, model, value);

    // The value goes either to the log or to the model, not to both.
    if (auto* log = ModificationLog::find (model))
        log->perform (value, context);
    else
        model.apply (value, context);

    if (changesDocument (context, model))
        markDirty (model);
}

void UserModificationDispatcher::receiveInform (StateUpdateContext context, StateModel& model)
{
    const std::lock_guard hold (updates.lock);

    if (context.zone == Zone::User)
        updates.sendInform (context, model);

    model.notify (context);
}

void UserModificationDispatcher::acknowledge (StateUpdateContext context, StateModel& model)
{
    // The reply carries the model's own zone, not the audio zone of the request, and leaves before
    // the change is applied here.
    if (context.zone == Zone::Audio && context.kind == UpdateKind::AsksForAcknowledgement)
        updates.sendInform ({ model.zone, UpdateKind::Acknowledgement }, model);
}

bool UserModificationDispatcher::changesDocument (StateUpdateContext context,
                                                  const StateModel& model) const
{
    // Changes from the audio side count as well. Loads are recognised in two ways: by the zone of
    // the change and by isLoading, which covers changes that arrive under another zone while a
    // load runs.
    return model.marksDirty && context.zone != Zone::Load && ! updates.isLoading &&
           ! context.has (StateUpdateContext::keepsClean);
}

void UserModificationDispatcher::markDirty (StateModel&)
{
    // Without a flag nothing is tracked. Which model changed makes no difference here, but
    // overrides are told.
    if (dirty != nullptr)
        raise (*dirty);
}

void UserModificationDispatcher::raise (SimpleStateModel<bool>& flag)
{
    // Only the first change after the flag was cleared sends anything; later ones end here.
    if (flag.value)
        return;

    updates.sendValue ({ flag.zone }, flag, 1);
    flag.applyValue (true);
}
