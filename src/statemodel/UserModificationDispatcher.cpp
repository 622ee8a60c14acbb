#include "statemodel/UserModificationDispatcher.h"

#include "statemodel/ModificationLog.h"

UserModificationDispatcher::UserModificationDispatcher (StateModelUpdateFactory& ownUpdates,
                                                        ActiveZoneDisposer& treeDisposer,
                                                        SimpleStateModel<bool>* dirtyFlag)
    : updates (ownUpdates),
      disposer (treeDisposer),
      dirty (dirtyFlag)
{
    updates.attach (Zone::User, *this,
                    [] (StateModel& model,
                        const StateModelLoggingRoot& root) -> std::unique_ptr<StateModelLog> {
                        if (root.undoLimit == 0)
                            return nullptr;
                        return std::make_unique<ModificationLog> (model, root.undoLimit);
                    });
}

/** Null for changes that don't come from the user: the audio side made them, or has them already.
 */
StateModelUpdateFactory*
UserModificationDispatcher::getAudioUpdates (StateUpdateContext context) const
{
    return context.zone == Zone::User ? updates.linked : nullptr;
}

void UserModificationDispatcher::receiveFull (StateUpdateContext context, StateModel& model,
                                              std::shared_ptr<StateModelModification> modification)
{
    acknowledge (context, model);
    model.applyFrom (*modification->content, context);

    if (auto* audioUpdates = getAudioUpdates (context))
        audioUpdates->postModification (context, std::move (modification), updates);

    if (changesDocument (context, model))
        markDirty (model);
}

void UserModificationDispatcher::receiveSimple (StateUpdateContext context, StateModel& model,
                                                StateUpdateValue value)
{
    acknowledge (context, model);

    if (auto* audioUpdates = getAudioUpdates (context))
        audioUpdates->postSimpleModification (context, value, model.modelId, updates);

    if (auto* log = ModificationLog::find (model); log != nullptr && log->recording)
        log->addStep (model.getUpdateValue(), value);

    model.apply (value, context);
    if (changesDocument (context, model))
        markDirty (model);
}

void UserModificationDispatcher::receiveInform (StateUpdateContext context, StateModel& model)
{
    if (auto* audioUpdates = getAudioUpdates (context))
        audioUpdates->postInform (context, model.modelId, updates);

    model.notify (context);
}

void UserModificationDispatcher::acknowledge (StateUpdateContext context, StateModel& model)
{
    if (updates.linked != nullptr && context.zone == Zone::Audio &&
        context.kind == UpdateKind::AsksForAcknowledgement)
        updates.linked->postInform ({ model.zone, UpdateKind::Acknowledgement }, model.modelId,
                                    updates);
}

bool UserModificationDispatcher::changesDocument (StateUpdateContext context,
                                                  const StateModel& model)
{
    return model.marksDirty && context.zone != Zone::Load &&
           ! context.has (StateUpdateContext::keepsClean);
}

void UserModificationDispatcher::markDirty (StateModel&)
{
    if (dirty != nullptr)
        raise (*dirty);
}

void UserModificationDispatcher::raise (SimpleStateModel<bool>& flag)
{
    if (flag.value)
        return;

    flag.applyValue (true);

    if (updates.linked != nullptr)
        updates.linked->postSimpleModification ({ flag.zone }, 1, flag.modelId, updates);
}
