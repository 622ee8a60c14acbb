/*
 * Maps records to ValueTree nodes and back by walking one member list in both directions. Each
 * stored member becomes a child whose node type is its type's name and whose id is its key; nested
 * records recurse through their members' descriptors. The shape text skips the same members as
 * encoding does, so the hash made from it follows what is stored.
 */
#include "statemodel/TypeDescriptor.h"

#include <juce_cryptography/juce_cryptography.h>

bool TypeDescriptor::fits (const juce::ValueTree& node, juce::StringArray& messages) const
{
    if (node.hasType (typeName))
        return true;

    messages.add (node.isValid() ? "Element " + typeName + " expected, but found " + node.getType()
                                 : "Missing element: " + typeName);
    return false;
}

juce::String TypeDescriptor::getShape (const juce::String& key, const juce::String& suffix) const
{
    // Key "x" with type T and suffix "-" gives "x:T/-"; an empty key drops the colon and gives
    // "T/-".
    return key + (key.isEmpty() ? "" : ":") + typeName + "/" + suffix;
}

ClassDescriptor::ClassDescriptor (const juce::Identifier& name, std::vector<VariableDescriptor> all)
    : TypeDescriptor (name),
      members (std::move (all))
{
}

void ClassDescriptor::encode (const void* object, juce::ValueTree& node) const
{
    for (const auto& member : members)
    {
        if (member.isTransient || ! member.type->isStored)
            continue;

        juce::ValueTree child (member.type->typeName);
        child.setProperty (StoredNames::id, member.keyAsVar, nullptr);
        // The cast only satisfies getAddress, which serves decoding too; encode takes the address
        // as const again.
        member.type->encode (member.getAddress (const_cast<void*> (object)), child);
        node.appendChild (child, nullptr);
    }
}

void ClassDescriptor::decode (const juce::ValueTree& node, void* object,
                              juce::StringArray& messages) const
{
    // A node of the right type with nothing in it leaves the object as it is and adds no message
    // for its fields.
    if (! fits (node, messages) || (node.getNumChildren() == 0 && node.getNumProperties() == 0))
        return;

    int expected = 0; // documents of our own have their members in this order

    for (const auto& member : members)
    {
        if (member.isTransient || ! member.type->isStored)
            continue;

        // The place advances for stored members alone, in step with encode, and also after a miss.
        // If the node holds b, a where a, b is expected, each is found by its id instead.
        auto child = node.getChild (expected++);

        if (child[StoredNames::id] != member.keyAsVar)
            child = node.getChildWithProperty (StoredNames::id, member.keyAsVar);

        if (child.isValid())
            member.type->decode (child, member.getAddress (object), messages);
        else
            messages.add (typeName + " expects field " + member.key);
    }
}

juce::String ClassDescriptor::getShape (const juce::String& key, const juce::String& suffix) const
{
    juce::StringArray shapes;

    for (const auto& member : members)
        if (! member.isTransient && member.type->isStored)
            shapes.add (member.type->getShape (member.key, "-"));

    // Sorted, because decoding finds members in any order: moving a member keeps the hash,
    // renaming it changes the hash.
    shapes.sort (false);
    return TypeDescriptor::getShape (key, suffix) +
           (shapes.isEmpty() ? juce::String() : "(" + shapes.joinIntoString (",") + ")");
}

const VariableDescriptor* ClassDescriptor::findMember (const juce::String& key) const
{
    for (const auto& member : members)
        if (member.key == key)
            return &member;
    return nullptr;
}

juce::String createTypeHash (const TypeDescriptor& type, const juce::String& version)
{
    // The version takes the suffix of the outermost type, so a new version changes the hash even
    // when no member does.
    return juce::MD5 (type.getShape ({}, version).toUTF8()).toHexString();
}
