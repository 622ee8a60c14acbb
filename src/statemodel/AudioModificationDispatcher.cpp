/*
 * Receives the changes of the audio tree, applies them and sends on those of the audio processing
 * and the host. Audio changes normally leave at once; host values, and audio values while the
 * message side is behind, are merely noted in waiting, and queueDrained sends what the model holds
 * by then. Where the logging root asks for it, forwarded audio changes raise a count that
 * acknowledgements lower, and user edits are dropped while it is above zero. Changes that a load
 * has replaced are struck from waiting before others are added or sent.
 */
#include "statemodel/AudioModificationDispatcher.h"

#include <algorithm>

namespace
{
/** Counts the changes below one logging root that the message side has not seen yet. */
struct ChangesInFlight : StateModelLog
{
    explicit ChangesInFlight (StateModel& root)
        : loadListener (root, [this] (StateUpdateContext context, StateModel&) {
              // What the load has replaced needs no answer any more, so edits by the user are
              // accepted again at once.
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
    // The cast relies on the constructor, whose function makes logs of this type, or none where
    // the root doesn't count.
    return static_cast<ChangesInFlight*> (model.log);
}

bool isSuperseded (StateUpdateContext context, const StateModel& model)
{
    const auto* const changes = getChangesInFlight (model);
    return context.zone == Zone::User && changes != nullptr && changes->count > 0;
}

/** Others come from the message side. */
bool isOwn (StateUpdateContext context)
{
    return context.zone == Zone::Audio || context.zone == Zone::Host;
}

/** Counts a change that is about to be forwarded, where the audio side wins. */
StateUpdateContext askForAnswer (StateUpdateContext context, const StateModel& model)
{
    if (auto* changes = getChangesInFlight (model);
        changes != nullptr && context.zone == Zone::Audio)
    {
        // Two counted changes ask for two answers, and user edits pass again after the second.
        ++changes->count;
        context.kind = UpdateKind::AsksForAcknowledgement;
    }

    return context;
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
    isWaiting.resize (numModels);
    // isWaiting lets a model into the list once, so with room for all ids the list needn't grow
    // later.
    waiting.reserve (numModels);
    waitingObjects.reserve (size_t (updates.capacity / 8));
    updates.queue.listeners.addListener (*this);
}

bool AudioModificationDispatcher::isMessageSideBehind() const
{
    // With a capacity of 1024, this is so from 257 updates under way.
    return updates.getNumUnderWay() > updates.capacity / 4;
}

void AudioModificationDispatcher::forwardLater (StateUpdateContext context, StateModel& model)
{
    // Has to come first: a model still marked from before the load would not be added again, and
    // its new change would be lost when the old entry is struck out.
    forgetReplacedChanges();

    if (! isWaiting[size_t (model.modelId)])
    {
        isWaiting[size_t (model.modelId)] = true;
        // Counted now and not at sending, so user edits are ignored while the change waits.
        waiting.emplace_back (&model, askForAnswer (context, model));
    }
}

/** Sent after the load, they would pass for edits of the new document. */
void AudioModificationDispatcher::forgetReplacedChanges()
{
    const auto oldRevision = std::exchange (waitingRevision, updates.revision);

    if (oldRevision == updates.revision)
        return;

    const auto forget = [&] (const auto& change) {
        const auto id = change.first->modelId;
        // Mark and entry must go together: a mark left without its entry would keep the model from
        // being added again.
        isWaiting[size_t (id)] = ! updates.isReplacedSince (id, oldRevision);
        return ! isWaiting[size_t (id)];
    };
    waiting.erase (std::remove_if (waiting.begin(), waiting.end(), forget), waiting.end());
}

void AudioModificationDispatcher::queueDrained()
{
    if ((waiting.empty() && waitingObjects.empty()) || isMessageSideBehind())
        return;

    forgetReplacedChanges();

    for (const auto& [model, context] : waiting)
    {
        isWaiting[size_t (model->modelId)] = false;
        // The value is read only here, so ten automation steps since the last time become one
        // update with the latest.
        updates.sendValue (context, *model, model->getUpdateValue());
    }
    waiting.clear();

    for (auto& object : waitingObjects)
        updates.sendValue (disposer.inZone (disposer.disposal), disposer, std::move (object));
    waitingObjects.clear();
}

/** An object to be freed leaves with the last reference, or it could be freed here after all. */
void AudioModificationDispatcher::sendAway (StateUpdateContext context, StateUpdateValue object)
{
    auto* const shared = std::get_if<std::shared_ptr<const Deletable>> (&object);

    if (shared != nullptr && isMessageSideBehind())
    {
        // The list holds a reference already, so this one can end here without freeing the object.
        if (std::count (waitingObjects.begin(), waitingObjects.end(), *shared) > 0)
            return;
        // Stays within the reserved room, as growing would allocate. When that is full, the object
        // is sent in spite of the backlog.
        if (waitingObjects.size() < waitingObjects.capacity())
            return waitingObjects.push_back (std::move (*shared));
    }

    updates.sendValue (context, disposer, std::move (object));
}

void AudioModificationDispatcher::receiveFull (StateUpdateContext context, StateModel& model,
                                               std::shared_ptr<StateModelModification> modification)
{
    if (isSuperseded (context, model))
        return;

    // The request for an answer goes only into the forwarded context; this tree applies the change
    // with the one it came with.
    if (isOwn (context))
        updates.sendModification (askForAnswer (context, model), model, modification);

    model.applyFrom (*modification->content, context);
}

void AudioModificationDispatcher::receiveSimple (StateUpdateContext context, StateModel& model,
                                                 StateUpdateValue value)
{
    if (isSuperseded (context, model))
        return;

    if (isOwn (context) && updates.linked != nullptr)
    {
        if (&model == &disposer)
            return sendAway (context, std::move (value));

        // If the model waits already, its entry covers this change too, since the value is read at
        // sending.
        if (context.zone == Zone::Host || isWaiting[size_t (model.modelId)] ||
            isMessageSideBehind())
            forwardLater (context, model);
        else
            updates.sendValue (askForAnswer (context, model), model, value);
    }

    model.apply (value, context);
}

void AudioModificationDispatcher::receiveInform (StateUpdateContext context, StateModel& model)
{
    if (isOwn (context))
        updates.sendInform (context, model);

    if (auto* changes = getChangesInFlight (model);
        changes != nullptr && context.zone == Zone::User &&
        context.kind == UpdateKind::Acknowledgement && changes->count > 0)
        --changes->count; // a load may have forgotten the change meanwhile

    model.notify (context);
}
