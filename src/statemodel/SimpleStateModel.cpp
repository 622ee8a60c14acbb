/*
 * Changes a text by swapping a shared pointer to an immutable Text. New strings are wrapped in a
 * temporary model first, so that from there on only the pointer travels, either to the receiver
 * through set() or straight into apply(). apply() is where the pointer is replaced and the
 * listeners are told.
 */
#include "statemodel/SimpleStateModel.h"

SimpleStateModel<juce::String>::SimpleStateModel()
{
    // All models made without a text share this one, so making them allocates no further Text.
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
    setFrom (SimpleStateModel (newText), context);
}

void SimpleStateModel<juce::String>::applyValue (const juce::String& newText,
                                                 StateUpdateContext context)
{
    applyFrom (SimpleStateModel (newText), context);
}

void SimpleStateModel<juce::String>::setFrom (const StateModel& source, StateUpdateContext context)
{
    // With a receiver, an equal text isn't sent at all, not even for a load; without one, apply()
    // still reports a load.
    if (receiver == nullptr)
        applyFrom (source, context);
    else if (static_cast<const SimpleStateModel&> (source).get() != get())
        set (source.getUpdateValue(), context);
}

void SimpleStateModel<juce::String>::applyFrom (const StateModel& source,
                                                StateUpdateContext context)
{
    apply (source.getUpdateValue(), context);
}

void SimpleStateModel<juce::String>::apply (const StateUpdateValue& value,
                                            StateUpdateContext context)
{
    const auto* shared = std::get_if<std::shared_ptr<const Deletable>> (&value);

    if (shared == nullptr)
        return;

    // The cast isn't checked: a shared object given to a text model must be a Text.
    auto newText = std::static_pointer_cast<const Text> (*shared);

    if (newText->string == get() && context.zone != Zone::Load)
        return;

    // The old text goes to the disposer instead of being released here, and the new one is in
    // place before listeners ask for it.
    getDisposer().disposeShared (std::exchange (text, std::move (newText)));
    notify (context);
}

std::unique_ptr<StateModel> SimpleStateModel<juce::String>::clone() const
{
    // Sharing the Text is enough: a later change of either model swaps its own pointer and leaves
    // the other's alone.
    auto copy = std::make_unique<SimpleStateModel>();
    copy->text = text;
    return copy;
}

const TypeDescriptor& SimpleStateModel<juce::String>::getDescriptor()
{
    static const SimpleStateModelDescriptor<juce::String> descriptor;
    return descriptor;
}
