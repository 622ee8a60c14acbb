/*
 * Splits marked-up text in a single pass: readText() resolves the escapes and stops at a bare
 * delimiter, by which parseRegions() decides whether a part or a whole region ends.
 */
#include "ui/elements/Regions.h"

static bool isDelimiter (juce::juce_wchar c) { return c == '[' || c == ']' || c == '|'; }

/** Reads up to the next delimiter or the end. */
static juce::String readText (juce::String::CharPointerType& next)
{
    juce::String text;

    while (! next.isEmpty() && ! isDelimiter (*next))
    {
        // A "^" at the very end has nothing to escape and is dropped.
        if (*next == '^' && (++next).isEmpty())
            break;

        text += next.getAndAdvance();
    }

    return text;
}

std::vector<Region> parseRegions (const juce::String& markedUp)
{
    std::vector<Region> regions;
    juce::StringArray parts;
    auto isInBrackets = false;

    const auto addRegion = [&] {
        // StringArray gives an empty string for an index past its end, so text outside brackets
        // gets an empty kind.
        Region region { parts[0], parts[1], parts };
        region.parameters.removeRange (0, 2);

        if (! parts.isEmpty())
            regions.push_back (std::move (region));

        parts.clear();
    };

    for (auto next = markedUp.getCharPointer();;)
    {
        if (const auto text = readText (next); text.isNotEmpty())
            parts.add (text);

        const auto delimiter = next.getAndAdvance();

        if (! isInBrackets || delimiter == ']')
            addRegion();

        if (delimiter == 0 || (! isInBrackets && delimiter != '['))
            return regions;

        // A second "[" inside brackets starts the region over: "[a[b]" yields only b.
        if (delimiter == '[')
            parts.clear();

        isInBrackets = delimiter != ']';
    }
}

juce::String escapeRegions (const juce::String& plain)
{
    // "^" has to go first, or the marks added for the others would be doubled.
    return plain.replace ("^", "^^").replace ("[", "^[").replace ("]", "^]").replace ("|", "^|");
}
