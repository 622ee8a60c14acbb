#include "statemodel/StateModelUpdateFactory.h"

#include "statemodel/TypeDescriptor.h"

StateModelUpdateFactory::StateModelUpdateFactory (StateModel& tree, TaskQueue& taskQueue,
                                                  int capacity)
    : root (tree),
      queue (taskQueue),
      pool (capacity)
{
}

StateModelUpdateFactory::~StateModelUpdateFactory()
{
    for (auto* model : models)
    {
        model->receiver = nullptr;
        model->log = nullptr;
        model->zone = Zone::Local;
    }
}

void StateModelUpdateFactory::attach (Zone zone, StateModelModificationReceiver& receiver,
                                      const CreateLog& createLog)
{
    visitTree (root, [&] (StateModel& model, const VariableDescriptor* member, StateModel* parent) {
        model.modelId = int (models.size());
        models.push_back (&model);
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
    return id >= 0 && id < int (models.size()) ? models[size_t (id)] : nullptr;
}

template <typename Content>
void StateModelUpdateFactory::post (StateUpdateContext context, int modelId, int senderRevision,
                                    Content content)
{
    auto& update = pool.take();
    update.target = this;
    update.context = context;
    update.modelId = modelId;
    update.revision = senderRevision;
    update.content = std::move (content);
    queue.post (update);
}

void StateModelUpdateFactory::postInform (StateUpdateContext context, int modelId,
                                          const StateModelUpdateFactory& sender)
{
    post (context, modelId, sender.revision, Inform());
}

void StateModelUpdateFactory::postSimpleModification (StateUpdateContext context,
                                                      StateUpdateValue value, int modelId,
                                                      const StateModelUpdateFactory& sender)
{
    post (context, modelId, sender.revision, std::move (value));
}

void StateModelUpdateFactory::postModification (
    StateUpdateContext context, std::shared_ptr<StateModelModification> modification,
    const StateModelUpdateFactory& sender)
{
    const auto id = modification->targetId;
    post (context, id, sender.revision, std::move (modification));
}

bool StateModelUpdateFactory::postLatest (StateUpdateContext context,
                                          const std::vector<StateModel*>& changed,
                                          const StateModelUpdateFactory& sender)
{
    if (latestWait.exchange (true))
        return false;

    for (const auto* model : changed)
        postSimpleModification (context, model->getUpdateValue(), model->modelId, sender);

    post (context, root.modelId, sender.revision, EndOfLatest());
    return true;
}

void StateModelUpdateFactory::load (std::shared_ptr<StateModel> source, Load::Apply apply,
                                    Load::Drops drops)
{
    auto newLoad = std::make_shared<Load>();
    newLoad->source = std::move (source);
    newLoad->apply = std::move (apply);
    newLoad->drops = std::move (drops);
    newLoad->revision = revision + 1;

    applyLoad (newLoad);

    if (linked != nullptr)
        linked->post ({ Zone::Load }, root.modelId, revision,
                      std::shared_ptr<Load> (std::move (newLoad)));
}

void StateModelUpdateFactory::applyLoad (const std::shared_ptr<Load>& newLoad)
{
    if (newLoad->revision < revision)
        return;

    revision = newLoad->revision;
    root.getDisposer().disposeShared (std::exchange (lastLoad, newLoad));

    if (newLoad->apply != nullptr)
        newLoad->apply ({ Zone::Load }, *newLoad->source, root);
    else
        root.applyFrom (*newLoad->source, { Zone::Load });
}

void StateModelUpdateFactory::Update::run()
{
    if (auto* const newLoad = std::get_if<std::shared_ptr<Load>> (&content))
    {
        target->applyLoad (*newLoad);
        target->root.getDisposer().disposeShared (std::move ((*newLoad)->source)); // both have it
        return;
    }

    if (std::holds_alternative<EndOfLatest> (content))
    {
        target->latestWait = false;
        return;
    }

    auto* const model = target->findModel (modelId);
    auto* const value = std::get_if<StateUpdateValue> (&content);

    if (model == nullptr)
        return;

    if (revision != target->revision && ! context.has (StateUpdateContext::ignoresRevision))
    {
        const auto* const load = target->lastLoad.get();
        const auto isPartial = load != nullptr && load->drops != nullptr;

        if (value == nullptr || ! isPartial || load->drops (target->revision, revision, modelId))
        {
            // A whole load ends the waiting for answers by itself
            if (isPartial && target->linked != nullptr &&
                context.kind == UpdateKind::AsksForAcknowledgement)
                target->linked->postInform ({ model->zone, UpdateKind::Acknowledgement }, modelId,
                                            *target);
            return;
        }
    }

    if (value != nullptr)
    {
        auto newValue = *value;

        if (std::holds_alternative<Deletable*> (newValue))
            *value = {}; // it belongs to the model from here on
        model->set (std::move (newValue), context);
    }
    else if (const auto* modification =
                 std::get_if<std::shared_ptr<StateModelModification>> (&content))
        model->perform (*modification, context);
    else
        model->inform (context);
}

void StateModelUpdateFactory::Update::releaseContent()
{
    auto& disposer = target->root.getDisposer();

    if (auto* value = std::get_if<StateUpdateValue> (&content))
    {
        if (auto* shared = std::get_if<std::shared_ptr<const Deletable>> (value))
            disposer.disposeShared (std::move (*shared));
        else if (auto* owned = std::get_if<Deletable*> (value))
            disposer.dispose (*owned);
    }
    else if (auto* modification = std::get_if<std::shared_ptr<StateModelModification>> (&content))
        disposer.disposeShared (std::move (*modification));
    else if (auto* newLoad = std::get_if<std::shared_ptr<Load>> (&content))
        disposer.disposeShared (std::move (*newLoad));

    content = Inform();
}
