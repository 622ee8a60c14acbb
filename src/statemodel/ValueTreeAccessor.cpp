/*
 * Resolves paths to elements by recursion, then reads or edits what they lead to, without undo. A
 * juce::ValueTree refers to shared data, so const methods can change the document through a copy
 * of the node. Reading works on the first match, and an absent element yields an empty var that
 * converts to zero, false or empty text. Replacing and adding children both end in insertChild,
 * which detaches an element before it gets its new parent.
 */
#include "statemodel/ValueTreeAccessor.h"

#include "definitions/StoredNames.h"

namespace
{
void collect (const juce::ValueTree& node, const juce::StringArray& path, int depth,
              std::vector<ValueTreeAccessor>& found)
{
    // The depth counts the steps already taken. Lookups that fail pass an invalid node on, and it
    // is dropped here, so the steps need no checks of their own.
    if (depth == path.size())
    {
        if (node.isValid())
            found.push_back ({ node });
        return;
    }

    const auto& step = path[depth];

    if (step == "**")
        collect (node, path, depth + 1, found);

    // Digits alone are a place counted from 0: "bands/1" takes the second child, even if another
    // child has the id "1".
    if (step == "*" || step == "**")
        for (const auto& child : node)
            collect (child, path, step == "*" ? depth + 1 : depth, found);
    else if (step.containsOnly ("0123456789"))
        collect (node.getChild (step.getIntValue()), path, depth + 1, found);
    else
        collect (node.getChildWithProperty (StoredNames::id, step), path, depth + 1, found);
}
} // namespace

std::vector<ValueTreeAccessor> ValueTreeAccessor::find (const juce::String& path) const
{
    std::vector<ValueTreeAccessor> found;
    // An empty path has no steps, so it finds the element itself; the getters' default path relies
    // on this.
    collect (node, juce::StringArray::fromTokens (path, "/", {}), 0, found);
    return found;
}

ValueTreeAccessor ValueTreeAccessor::getMember (const juce::String& path) const
{
    const auto found = find (path);
    return found.empty() ? ValueTreeAccessor {} : found.front();
}

ParameterAccessor
ValueTreeAccessor::getParameterAccessor (const ParameterQuantification& quantification) const
{
    // The result keeps a reference to the quantification, which must outlive it.
    return { getMember (StoredNames::parametersKey), quantification };
}

float ValueTreeAccessor::getFloatProperty (const juce::String& path) const
{
    return float (getMember (path).node[StoredNames::value]);
}

int ValueTreeAccessor::getIntProperty (const juce::String& path) const
{
    const double value = getMember (path).node[StoredNames::value];
    // Converting NaN or a number beyond int's range is undefined, and jlimit would let NaN
    // through, hence the separate test. 3e10 gives 1000000000, -2.7 gives -2.
    return std::isnan (value) ? 0 : int (juce::jlimit (-1e9, 1e9, value));
}

bool ValueTreeAccessor::getBoolProperty (const juce::String& path) const
{
    return getMember (path).node[StoredNames::value];
}

juce::String ValueTreeAccessor::getStringProperty (const juce::String& path) const
{
    return getMember (path).node[StoredNames::value];
}

void ValueTreeAccessor::setProperty (const juce::String& path, const juce::var& value) const
{
    if (auto member = getMember (path).node; member.isValid())
        member.setProperty (StoredNames::value, value, nullptr);
}

void ValueTreeAccessor::setId (const juce::String& name) const
{
    if (auto named = node; named.isValid())
        named.setProperty (StoredNames::id, name, nullptr);
}

void ValueTreeAccessor::setType (const juce::Identifier& type)
{
    if (! node.isValid())
        return;

    // The type of a ValueTree is fixed when it is made, so a new element takes copies of the
    // properties and children. Other accessors to the old element or its children still refer to
    // the old ones.
    juce::ValueTree retyped (type);
    retyped.copyPropertiesAndChildrenFrom (node, nullptr);

    if (const auto parent = node.getParent(); parent.isValid())
        ValueTreeAccessor { parent }.setChildAt (parent.indexOf (node), retyped);

    node = retyped;
}

void ValueTreeAccessor::removeMember (const juce::String& name) const
{
    auto parent = node;
    // A name that is not there gives an invalid child, and removing that does nothing.
    parent.removeChild (node.getChildWithProperty (StoredNames::id, name), nullptr);
}

void ValueTreeAccessor::setMember (const juce::String& name, juce::ValueTree element) const
{
    if (! element.isValid())
        return;

    // The place is looked up before the element is renamed; otherwise an element that is already a
    // child here could be found under its new name.
    const auto index = node.indexOf (node.getChildWithProperty (StoredNames::id, name));
    element.setProperty (StoredNames::id, name, nullptr);

    if (index < 0)
        insertChild (-1, element);
    else
        setChildAt (index, element);
}

void ValueTreeAccessor::setChildAt (int index, const juce::ValueTree& element) const
{
    auto parent = node;
    // Removing first frees the place, so the siblings keep their order and indices.
    parent.removeChild (index, nullptr);
    insertChild (index, element);
}

void ValueTreeAccessor::insertChild (int index, juce::ValueTree element) const
{
    // Tested before the element is detached, so that without a target it stays where it was.
    if (! node.isValid())
        return;

    // A ValueTree can have one parent only. Within the same parent the index counts after this
    // removal: moving a to 2 in a, b, c gives b, c, a.
    if (auto formerParent = element.getParent(); formerParent.isValid())
        formerParent.removeChild (element, nullptr);

    auto parent = node;
    parent.addChild (element, index, nullptr);
}

juce::ValueTree ValueTreeAccessor::makeNode (const juce::Identifier& type, const juce::String& name,
                                             const std::vector<juce::ValueTree>& children)
{
    juce::ValueTree element (type);

    if (name.isNotEmpty())
        element.setProperty (StoredNames::id, name, nullptr);

    // The children are moved, not copied: they leave any parent they had.
    for (const auto& child : children)
        ValueTreeAccessor { element }.insertChild (-1, child);

    return element;
}

juce::ValueTree ValueTreeAccessor::makeValueNode (const juce::String& name, const juce::var& value)
{
    // The var's own type decides: 1 makes an int element, 1.0 a float element, so a float setting
    // needs a floating-point value even when it is whole.
    const auto& type = value.isBool()     ? StoredNames::boolType
                       : value.isInt()    ? StoredNames::intType
                       : value.isDouble() ? StoredNames::floatType
                                          : StoredNames::stringType;
    return makeNode (type, name).setProperty (StoredNames::value, value, nullptr);
}
