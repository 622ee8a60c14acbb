/*
 * Copies, stores and loads arrays of models element by element through the virtual getChild,
 * without knowing the type of the elements. Their number is fixed: decode goes through all of
 * them, and either takes the stored content or calls resetElement.
 */
#include "statemodel/ArrayModel.h"

void AbstractArrayModel::applyFrom (const StateModel& source, StateUpdateContext context)
{
    auto& other = const_cast<StateModel&> (source); // children are only read

    // The source must have at least as many children, as its getChild is called with the same
    // index.
    for (int i = 0; i < getNumChildren(); ++i)
        getChild (i).applyFrom (other.getChild (i), context);

    notify (context);
}

ArrayModelDescriptor::ArrayModelDescriptor (const TypeDescriptor& element)
    : TypeDescriptor (StoredNames::listType),
      elementType (element)
{
}

void ArrayModelDescriptor::encode (const void* array, juce::ValueTree& node) const
{
    auto& model = *static_cast<StateModel*> (const_cast<void*> (array)); // children are only read

    for (int i = 0; i < model.getNumChildren(); ++i)
    {
        juce::ValueTree child (elementType.typeName);
        elementType.encode (&model.getChild (i), child);
        node.appendChild (child, nullptr);
    }
}

void ArrayModelDescriptor::decode (const juce::ValueTree& node, void* array,
                                   juce::StringArray& messages) const
{
    // The void pointer must stem from a StateModel*, so it goes back through that type before the
    // cast down.
    auto& model = static_cast<AbstractArrayModel&> (*static_cast<StateModel*> (array));
    // With 5 stored elements for an array of 8, the last three are reset; with 10, the last two
    // are ignored. A node that doesn't fit counts as having none.
    const auto numStored = fits (node, messages) ? node.getNumChildren() : 0;

    for (int i = 0; i < model.getNumChildren(); ++i)
    {
        const auto child = node.getChild (i);

        if (i >= numStored || bool (child[StoredNames::empty]))
            model.resetElement (i);
        else if (child.hasType (elementType.typeName))
            elementType.decode (child, &model.getChild (i), messages);
        else
        {
            messages.add ("Found unexpected element: " + child.getType());
            model.resetElement (i);
        }
    }
}

juce::String ArrayModelDescriptor::getShape (const juce::String& key,
                                             const juce::String& suffix) const
{
    return TypeDescriptor::getShape (key, suffix) + "(" + elementType.getShape ({}, "-") + ")";
}
