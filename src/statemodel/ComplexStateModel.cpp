#include "statemodel/ComplexStateModel.h"

void ComplexStateModel::applyFrom (const StateModel& source, StateUpdateContext context)
{
    auto& other = const_cast<StateModel&> (source); // children are only read

    for (int i = 0; i < getNumChildren(); ++i)
        getChild (i).applyFrom (other.getChild (i), context);

    notify (context);
}

std::unique_ptr<StateModel> ComplexStateModel::clone() const
{
    auto copy = createNew();
    jassert (copy != nullptr); // it exists only inside another model
    copy->applyFrom (*this);
    return copy;
}

StateModel& ComplexStateModel::getChild (int index)
{
    const auto& member = getClassDescriptor().members[size_t (index)];
    return *static_cast<StateModel*> (member.getAddress (static_cast<StateModel*> (this)));
}

const VariableDescriptor* ComplexStateModel::getMember (int index) const
{
    return &getClassDescriptor().members[size_t (index)];
}
