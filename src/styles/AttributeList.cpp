/*
 * Keeps style values in a short list searched by the address of their attribute, which serves as
 * the key; merging copies the list and lets set replace or append entry by entry.
 */
#include "styles/AttributeList.h"

namespace
{
// A template so that it serves const lists for reading and mutable ones for replacing and erasing.
template <typename Entries>
auto findEntry (Entries& entries, const void* attribute)
{
    return std::find_if (entries.begin(), entries.end(),
                         [=] (const auto& entry) { return entry.attribute == attribute; });
}
} // namespace

AttributeEntry::AttributeEntry (const StyleAttribute<juce::Colour>& key, juce::uint32 argb)
    : AttributeEntry (key, juce::Colour (argb))
{
}

AttributeEntry::AttributeEntry (const StyleAttribute<IndexedColours>& key, juce::Colour colour)
    : AttributeEntry (key, IndexedColours { { 0, colour } })
{
}

AttributeEntry::AttributeEntry (const StyleAttribute<IndexedColours>& key, juce::uint32 argb)
    : AttributeEntry (key, juce::Colour (argb))
{
}

// Entries are taken as given, without a check for duplicates. If an attribute occurs twice, the
// first one is found.
AttributeList::AttributeList (std::initializer_list<AttributeEntry> given) : entries (given) {}

void AttributeList::set (const AttributeEntry& entry)
{
    if (const auto found = findEntry (entries, entry.attribute); found != entries.end())
        *found = entry;
    else
        entries.push_back (entry);
}

AttributeList AttributeList::mergedWith (const AttributeList& other) const
{
    auto merged = *this;

    for (const auto& entry : other.entries)
        merged.set (entry);

    return merged;
}

const void* AttributeList::findValue (const void* attribute) const
{
    const auto found = findEntry (entries, attribute);
    // The pointer stays valid while any copy of the entry still shares the value.
    return found != entries.end() ? found->value.get() : nullptr;
}

void AttributeList::erase (const void* attribute)
{
    if (const auto found = findEntry (entries, attribute); found != entries.end())
        entries.erase (found);
}

AttributeListSet AttributeListSet::mergedWith (const AttributeList& other) const
{
    auto merged = *this;

    // Assigning the result back is fine, as mergedWith works on its own copy.
    for (auto& list : merged.lists)
        list = list.mergedWith (other);

    return merged;
}
