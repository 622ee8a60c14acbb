#pragma once

#include <juce_core/juce_core.h>

/** Of whatever is typed as the name of a preset or its author, or as a part of one. */
constexpr int maxPresetNameLength = 24;

/** Names from the web service and from documents may be anything. This gives one line that a label
    can show, and that doesn't make a dialog outgrow the window. */
inline juce::String shortenName (const juce::String& name, int maxLength = 60)
{
    const auto line = name.substring (0, maxLength).replaceCharacters ("\r\n", "  ");
    return name.length() > maxLength ? line.trimEnd() + "..." : line;
}
