#include "statemodel/SimpleStateModel.h"

SimpleStateModel<juce::String>::SimpleStateModel()
{
    static const auto emptyText = std::make_shared<const Text> (juce::String());
    text = emptyText;
}

SimpleStateModel<juce::String>::SimpleStateModel (const juce::String& initial)
    : text (std::make_shared<const Text> (initial))
{
}

void SimpleStateModel<juce::String>::setValue (const juce::String& newText,
                                               StateUpdateContext context)
{
    if (receiver == nullptr || newText != get())
        setFrom (SimpleStateModel (newText), context);
}

void SimpleStateModel<juce::String>::applyValue (const juce::String& newText,
                                                 StateUpdateContext context)
{
    applyFrom (SimpleStateModel (newText), context);
}

void SimpleStateModel<juce::String>::setFrom (const StateModel& source, StateUpdateContext context)
{
    if (receiver == nullptr || static_cast<const SimpleStateModel&> (source).get() != get())
        StateModel::setFrom (source, context);
}

void SimpleStateModel<juce::String>::applyFrom (const StateModel& source,
                                                StateUpdateContext context)
{
    const auto& newText = static_cast<const SimpleStateModel&> (source).text;

    if (newText->string == get() && context.zone != Zone::Load)
        return;

    getDisposer().disposeShared (std::exchange (text, newText));
    notify (context);
}

std::unique_ptr<StateModel> SimpleStateModel<juce::String>::clone() const
{
    auto copy = std::make_unique<SimpleStateModel>();
    copy->text = text;
    return copy;
}

const TypeDescriptor& SimpleStateModel<juce::String>::getDescriptor()
{
    static const SimpleStateModelDescriptor<juce::String> descriptor;
    return descriptor;
}
