/*
 * Carries changes between two trees of the same shape, each with its own factory and queue. A
 * change is stamped with this side's revision and with how many of the other side's updates have
 * run here, and post puts it on the linked side's queue. There, Update::run drops it as outdated
 * or applies it to the model with the same id. A load is applied here first, then follows as one
 * more update. Ids index entries, so attach has to number both trees before anything is sent.
 */
#include "statemodel/StateModelUpdateFactory.h"

#include "statemodel/TypeDescriptor.h"

StateModelUpdateFactory::StateModelUpdateFactory (StateModel& tree, TaskQueue& taskQueue,
                                                  int maxUnderWay)
    : root (tree),
      queue (taskQueue),
      capacity (maxUnderWay),
      pool (capacity)
{
}

StateModelUpdateFactory::~StateModelUpdateFactory()
{
    // The tree lives on, while the logs that its models point to go with the factory.
    for (const auto& entry : entries)
    {
        entry.model->receiver = nullptr;
        entry.model->log = nullptr;
        entry.model->zone = Zone::Local;
    }
}

void StateModelUpdateFactory::attach (Zone zone, StateModelModificationReceiver& receiver,
                                      const CreateLog& createLog)
{
    // An id is an index into entries, so the ids of two trees match only when both are visited in
    // the same order. A parent has to come before its children, which take marksDirty and the log
    // from it.
    visitTree (root, [&] (StateModel& model, const VariableDescriptor* member, StateModel* parent) {
        model.modelId = int (entries.size());
        entries.push_back ({ &model });
        model.zone = zone;
        model.receiver = &receiver;
        model.marksDirty = (parent == nullptr || parent->marksDirty) &&
                           (member == nullptr || (member->marksDirty && ! member->isTransient));

        if (const auto* loggingRoot = model.getLoggingRoot())
        {
            if (auto log = createLog (model, *loggingRoot))
            {
                model.log = log.get();
                logs.push_back (std::move (log));
            }
        }
        else if (parent != nullptr)
            model.log = parent->log;
    });
}

StateModel* StateModelUpdateFactory::findModel (int id) const
{
    return id >= 0 && id < int (entries.size()) ? entries[size_t (id)].model : nullptr;
}

template <typename Content>
void StateModelUpdateFactory::post (StateUpdateContext context, int modelId, Content content)
{
    if (linked == nullptr)
        return;

    // The update comes from the receiver's pool and must be complete before it is posted: from
    // then on the other side may run it.
    auto& update = linked->pool.take();
    update.target = linked;
    update.context = context;
    update.modelId = modelId;
    update.revision = revision;
    update.numSeen = numRun.load (std::memory_order_relaxed);
    update.content = std::move (content);
    ++numSent;
    linked->queue.post (update);
}

template <typename Content>
void StateModelUpdateFactory::sendChange (StateUpdateContext context, StateModel& model,
                                          Content content)
{
    if (context.zone != Zone::User || context.has (StateUpdateContext::ignoresRevision))
        return post (context, model.modelId, std::move (content));

    // During a load the edit would enter the queue ahead of the load and be overwritten by it, so
    // load sends it afterwards.
    if (! isLoading)
        post (context, model.modelId, std::move (content));

    for (auto [id, end] = model.getIdRange(); id < end; ++id)
    {
        // If the edit was update 5, a value from the other side with numSeen 4 was sent before the
        // edit had arrived and is dropped; one with numSeen 5 counts.
        entries[size_t (id)].editedAt = numSent;
        entries[size_t (id)].isHeldBack = isLoading;
    }
}

void StateModelUpdateFactory::sendInform (StateUpdateContext context, const StateModel& model)
{
    post (context, model.modelId, Inform());
}

void StateModelUpdateFactory::sendValue (StateUpdateContext context, StateModel& model,
                                         StateUpdateValue value)
{
    sendChange (context, model, std::move (value));
}

void StateModelUpdateFactory::sendModification (
    StateUpdateContext context, StateModel& model,
    std::shared_ptr<StateModelModification> modification)
{
    sendChange (context, model, std::move (modification));
}

int StateModelUpdateFactory::getNumUnderWay() const
{
    // With 12 sent and 9 run by the other side, 3 are under way.
    return linked == nullptr ? 0 : int (numSent - linked->numRun.load (std::memory_order_relaxed));
}

void StateModelUpdateFactory::load (std::shared_ptr<StateModel> source, Load::Apply apply,
                                    StateModel* replaced)
{
    const std::lock_guard hold (lock);

    auto newLoad = std::make_shared<Load>();
    newLoad->source = std::move (source);
    newLoad->apply = std::move (apply);
    newLoad->replacedIds = (replaced != nullptr ? *replaced : root).getIdRange();
    newLoad->revision = revision + 1;

    applyLoad (*newLoad);
    // Both sides share this one Load. It has to be queued before the edits that were held back.
    // Those are then sent for models without children alone, which is enough because sendChange
    // marks the whole range of ids below an edited model.
    post ({ Zone::Load }, root.modelId, std::move (newLoad));

    // What listeners have set meanwhile follows, as the load has left it
    for (auto& entry : entries)
        if (std::exchange (entry.isHeldBack, false) && entry.model->getNumChildren() == 0)
            sendValue ({ Zone::User }, *entry.model, entry.model->getUpdateValue());
}

void StateModelUpdateFactory::applyLoad (const Load& newLoad)
{
    const juce::ScopedValueSetter loading (isLoading, true);
    // Raised before anything is written, so that changes made while the state is applied carry the
    // new revision. An update of revision 2 is outdated once loadedAt is 3.
    revision = newLoad.revision;

    for (auto [id, end] = newLoad.replacedIds; id < end; ++id)
        entries[size_t (id)].loadedAt = revision;

    if (newLoad.apply != nullptr)
        newLoad.apply ({ Zone::Load }, *newLoad.source, root);
    else
        root.applyFrom (*newLoad.source, { Zone::Load });
}

bool StateModelUpdateFactory::isOutdated (const Update& update) const
{
    if (update.context.has (StateUpdateContext::ignoresRevision))
        return false;
    if (isReplacedSince (update.modelId, update.revision))
        return true;

    // Who asks for an answer drops the user's edits until it has one
    return ! std::holds_alternative<Inform> (update.content) &&
           update.context.kind != UpdateKind::AsksForAcknowledgement &&
           update.numSeen < entries[size_t (update.modelId)].editedAt;
}

void StateModelUpdateFactory::Update::run()
{
    // Dropped updates count too. Otherwise the numSeen that this side sends could stay below the
    // other side's editedAt, and its later values for that model would be dropped.
    target->numRun.fetch_add (1, std::memory_order_relaxed);

    if (const auto* newLoad = std::get_if<std::shared_ptr<Load>> (&content))
        return target->applyLoad (**newLoad);
    if (target->isOutdated (*this))
        return;

    auto* const model = target->findModel (modelId);

    if (const auto* value = std::get_if<StateUpdateValue> (&content))
        model->set (*value, context);
    else if (const auto* modification =
                 std::get_if<std::shared_ptr<StateModelModification>> (&content))
        model->perform (*modification, context);
    else
        model->inform (context);
}

void StateModelUpdateFactory::Update::releaseContent()
{
    // The update may hold the last reference, so its objects go to the disposer instead of being
    // destroyed here.
    auto& disposer = target->root.getDisposer();

    if (auto* value = std::get_if<StateUpdateValue> (&content))
    {
        if (auto* shared = std::get_if<std::shared_ptr<const Deletable>> (value))
            disposer.disposeShared (std::move (*shared));
    }
    else if (auto* modification = std::get_if<std::shared_ptr<StateModelModification>> (&content))
        disposer.disposeShared (std::move (*modification));
    else if (auto* newLoad = std::get_if<std::shared_ptr<Load>> (&content))
        disposer.disposeShared (std::move (*newLoad));

    content = Inform();
}
