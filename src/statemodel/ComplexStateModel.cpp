/*
 * Copies a record and finds its members through its class descriptor, which knows where they lie
 * in the object. With a receiver, setFrom sends a clone of the source as one modification;
 * without, it calls applyFrom, which writes to the members directly and then notifies.
 */
#include "statemodel/ComplexStateModel.h"

#include "statemodel/StateModelModification.h"

void ComplexStateModel::setFrom (const StateModel& source, StateUpdateContext context)
{
    if (receiver == nullptr)
        return applyFrom (source, context);
    if (auto copy = source.clone())
        return perform (std::make_shared<StateModelModification> (modelId, std::move (copy)),
                        context);

    // A source that can't be cloned is sent in parts, each member by its own setFrom.
    auto& other = const_cast<StateModel&> (source); // children are only read

    for (int i = 0; i < getNumChildren(); ++i)
        getChild (i).setFrom (other.getChild (i), context);
}

void ComplexStateModel::applyFrom (const StateModel& source, StateUpdateContext context)
{
    auto& other = const_cast<StateModel&> (source); // children are only read

    for (int i = 0; i < getNumChildren(); ++i)
        getChild (i).applyFrom (other.getChild (i), context);

    notify (context);
}

std::unique_ptr<StateModel> ComplexStateModel::clone() const
{
    // Null from createNew is passed on; setFrom tells by it that there is no copy to send.
    auto copy = createNew();
    if (copy != nullptr)
        copy->applyFrom (*this);
    return copy;
}

StateModel& ComplexStateModel::getChild (int index)
{
    const auto& member = getClassDescriptor().members[size_t (index)];
    // The address is worked out from the StateModel part, so this is cast before it is passed.
    return *static_cast<StateModel*> (member.getAddress (static_cast<StateModel*> (this)));
}

StateModel* ComplexStateModel::findMember (const juce::String& key)
{
    const auto* const member = getClassDescriptor().findMember (key);
    return member == nullptr
               ? nullptr
               : static_cast<StateModel*> (member->getAddress (static_cast<StateModel*> (this)));
}

const VariableDescriptor* ComplexStateModel::getMember (int index) const
{
    return &getClassDescriptor().members[size_t (index)];
}
