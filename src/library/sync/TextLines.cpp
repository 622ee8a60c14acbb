/*
 * Splits a text into views of its lines without copying, so that text must outlive them.
 */
#include "library/sync/TextLines.h"

std::vector<std::string_view> findLines (const juce::String& text, size_t maxLines)
{
    std::vector<std::string_view> lines;

    if (text.isEmpty())
        return lines;

    for (const auto* start = text.toRawUTF8(); lines.size() < maxLines;)
    {
        const auto* end = start + lines.emplace_back (start, std::strcspn (start, "\r\n")).size();

        if (*end == 0)
            break;

        // After "a\n" the loop still adds an empty second line.
        start = end + (end[0] == '\r' && end[1] == '\n' ? 2 : 1);
    }

    return lines;
}
