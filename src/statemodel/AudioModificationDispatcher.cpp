#include "statemodel/AudioModificationDispatcher.h"

namespace
{
/** Counts the changes below one logging root that the message side has not seen yet. */
struct ChangesInFlight : StateModelLog
{
    explicit ChangesInFlight (StateModel& root)
        : loadListener (root, [this] (StateUpdateContext context, StateModel&) {
              if (context.zone == Zone::Load)
                  count = 0;
          })
    {
    }

    int count = 0;
    StateListener loadListener;
};

ChangesInFlight* getChangesInFlight (const StateModel& model)
{
    return static_cast<ChangesInFlight*> (model.log);
}

bool isSuperseded (StateUpdateContext context, const StateModel& model)
{
    const auto* const changes = getChangesInFlight (model);
    return context.zone == Zone::User && changes != nullptr && changes->count > 0;
}
} // namespace

AudioModificationDispatcher::AudioModificationDispatcher (StateModelUpdateFactory& ownUpdates,
                                                          ActiveZoneDisposer& treeDisposer)
    : updates (ownUpdates),
      disposer (treeDisposer)
{
    updates.attach (Zone::Audio, *this,
                    [] (StateModel& model,
                        const StateModelLoggingRoot& root) -> std::unique_ptr<StateModelLog> {
                        if (! root.countsAudioChanges)
                            return nullptr;
                        return std::make_unique<ChangesInFlight> (model);
                    });

    const auto numModels = size_t (updates.root.getIdRange().second);
    isAutomated.resize (numModels);
    automated.reserve (numModels);
    updates.queue.listeners.addListener (*this);
}

void AudioModificationDispatcher::forwardLater (StateModel& model)
{
    if (updates.linked != nullptr && ! isAutomated[size_t (model.modelId)])
    {
        isAutomated[size_t (model.modelId)] = true;
        automated.push_back (&model);
    }
}

void AudioModificationDispatcher::queueDrained()
{
    if (automated.empty() || updates.linked == nullptr ||
        ! updates.linked->postLatest ({ Zone::Host }, automated, updates))
        return;

    for (const auto* model : automated)
        isAutomated[size_t (model->modelId)] = false;
    automated.clear();
}

/** Without a zone when the message side made the change, or is not there. */
StateUpdateContext AudioModificationDispatcher::getForwardedContext (StateUpdateContext context,
                                                                     StateModel& model) const
{
    if (updates.linked == nullptr || (context.zone != Zone::Audio && context.zone != Zone::Host))
        return {};

    if (auto* changes = getChangesInFlight (model);
        changes != nullptr && context.zone == Zone::Audio)
    {
        ++changes->count;
        context.kind = UpdateKind::AsksForAcknowledgement;
    }

    return context;
}

void AudioModificationDispatcher::receiveFull (StateUpdateContext context, StateModel& model,
                                               std::shared_ptr<StateModelModification> modification)
{
    if (isSuperseded (context, model))
        return;

    if (const auto forwarded = getForwardedContext (context, model); forwarded.zone != Zone::None)
        updates.linked->postModification (forwarded, modification, updates);

    model.applyFrom (*modification->content, context);
}

void AudioModificationDispatcher::receiveSimple (StateUpdateContext context, StateModel& model,
                                                 StateUpdateValue value)
{
    if (isSuperseded (context, model))
        return;

    if (context.zone == Zone::Host)
    {
        model.apply (value, context);
        return forwardLater (model);
    }

    const auto forwarded = getForwardedContext (context, model);

    // An object to be freed leaves with the last reference, or it could be freed here after all
    if (&model == &disposer && forwarded.zone != Zone::None)
        return updates.linked->postSimpleModification (forwarded, std::move (value), model.modelId,
                                                       updates);

    if (forwarded.zone != Zone::None)
        updates.linked->postSimpleModification (forwarded, value, model.modelId, updates);

    model.apply (value, context);
}

void AudioModificationDispatcher::receiveInform (StateUpdateContext context, StateModel& model)
{
    if (updates.linked != nullptr && (context.zone == Zone::Audio || context.zone == Zone::Host))
        updates.linked->postInform (context, model.modelId, updates);

    if (auto* changes = getChangesInFlight (model);
        changes != nullptr && context.zone == Zone::User &&
        context.kind == UpdateKind::Acknowledgement && changes->count > 0)
        --changes->count; // a load may have forgotten the change meanwhile

    model.notify (context);
}
