#include "statemodel/ValueAdapter.h"

int ValueAdapter::toIndex (float x) const
{
    const auto last = getNumSteps() - 1;
    const auto position = float (last) * x + 0.5f;

    // Hosts send what they like: what is no number selects the first step
    return position >= float (last) ? last : position > 0 ? int (position) : 0;
}

float ValueAdapter::toNormalised (int index) const
{
    const auto last = getNumSteps() - 1;
    return last > 0 ? float (index) / float (last) : 0;
}

std::unique_ptr<StateListener> ValueAdapter::createValueAdapterListener (
    bool notifyNow, std::function<void (ValueAdapter&, StateUpdateContext)> function)
{
    if (notifyNow)
        function (*this, getModel().inZone ({}));

    return std::make_unique<StateListener> (
        getModel(), [this, f = std::move (function)] (StateUpdateContext context, StateModel&) {
            f (*this, context);
        });
}

std::unique_ptr<StateListener>
ValueAdapter::createAdapterListener (bool notifyNow, std::function<void (ValueAdapter&)> function)
{
    return createValueAdapterListener (
        notifyNow,
        [f = std::move (function)] (ValueAdapter& adapter, StateUpdateContext) { f (adapter); });
}
