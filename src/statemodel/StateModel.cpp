/*
 * Decides for each change whether it is carried out here or elsewhere. Without a receiver,
 * setFrom(), set(), inform() and perform() act on this model at once; with one, they only pass the
 * request on, with the model's zone filled in where the context has none. notify() is the last
 * stop of both ways and reaches this model's listeners only.
 */
#include "statemodel/StateModel.h"

#include "statemodel/StateModelModification.h"

#include <cassert>

namespace
{
struct LocalDisposer : Disposer
{
    // Empty on purpose: the pointer dies with the parameter, which frees the object at once if
    // nobody else holds it.
    void disposeShared (std::shared_ptr<const Deletable>) override {}
};
} // namespace

void StateModel::setFrom (const StateModel& source, StateUpdateContext context)
{
    // The receiver gets a clone, so later changes of the source don't affect what was sent; the id
    // says which model it is for.
    if (receiver == nullptr)
        applyFrom (source, context);
    else
        receiver->receiveFull (inZone (context), *this,
                               std::make_shared<StateModelModification> (modelId, source.clone()));
}

void StateModel::set (StateUpdateValue value, StateUpdateContext context)
{
    if (receiver == nullptr)
        apply (value, context);
    else
        receiver->receiveSimple (inZone (context), *this, std::move (value));
}

void StateModel::apply (const StateUpdateValue&, StateUpdateContext) {}

void StateModel::inform (StateUpdateContext context)
{
    if (receiver == nullptr)
        notify (context);
    else
        receiver->receiveInform (inZone (context), *this);
}

void StateModel::notify (StateUpdateContext context)
{
    // The zone is filled in once, before the broadcast, so all listeners get the same context.
    broadcast ([this, context = inZone (context)] (StateModelListener& listener) {
        listener.stateChanged (context, *this);
    });
}

void StateModel::perform (std::shared_ptr<StateModelModification> modification,
                          StateUpdateContext context)
{
    if (receiver == nullptr)
        applyFrom (*modification->content, context);
    else
        receiver->receiveFull (inZone (context), *this, std::move (modification));
}

StateModel& StateModel::getChild (int)
{
    assert (false); // a model without children has none to give
    return *this;
}

std::pair<int, int> StateModel::getIdRange()
{
    // Relies on ids that run parents first and without gaps, so the last child's range ends the
    // whole: model 4 with the leaves 5 and 6 gives 4 and 7.
    const auto numChildren = getNumChildren();
    return { modelId,
             numChildren == 0 ? modelId + 1 : getChild (numChildren - 1).getIdRange().second };
}

Disposer& StateModel::getDisposer()
{
    // Shared by all models without a receiver, which it can be because it keeps no state.
    static LocalDisposer localDisposer;
    return receiver == nullptr ? localDisposer : receiver->getDisposer();
}
