/*
 * Turns a tag into text and back: "*|h1|USER|" is the edited user preset h1, with an empty pack
 * name.
 */
#include "library/ProgramTag.h"

namespace
{
// Indexed by PackFilter::Kind, so both have to keep the same order.
constexpr const char* kindNames[] = { "ALL", "USER", "NORMAL", "CATEGORY" };
}

ProgramTag ProgramTag::parse (const juce::String& text)
{
    const auto parts = juce::StringArray::fromTokens (text, "|", {});

    if (parts.size() != 4)
        return {};

    // An unknown kind gives -1 and so becomes ALL.
    const auto kind = juce::StringArray (kindNames, int (std::size (kindNames))).indexOf (parts[2]);
    return { parts[1],
             { PackFilter::Kind (std::max (0, kind)), parts[3] },
             text.startsWithChar ('*') };
}

juce::String ProgramTag::toString() const
{
    return withDirtyMark (
        "|" + hash + "|" + kindNames[int (packFilter.kind)] + "|" + packFilter.name, dirty);
}

juce::String withDirtyMark (const juce::String& tag, bool dirty)
{
    // Star and flag agree already, so no second star is added.
    if (tag.startsWithChar ('*') == dirty)
        return tag;

    return dirty ? "*" + tag : tag.substring (1);
}
