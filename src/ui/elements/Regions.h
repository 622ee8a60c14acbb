#pragma once

#include <juce_core/juce_core.h>

/** A stretch of marked-up text. In "Go to [our website|link|address] now" the brackets hold the
    text, its kind and its parameters; what stands outside has no kind. "^" makes the next character
    an ordinary one. */
struct Region
{
    juce::String text, kind;
    juce::StringArray parameters;
};

/** The text ends at a "]" or "|" outside brackets, and before a bracket that is never closed. */
std::vector<Region> parseRegions (const juce::String& markedUp);

/** Mark-up that shows the text as it is. Whatever comes from outside (paths, names, the words of
    exceptions and servers) passes through here before it becomes part of a tip or a dialog. */
juce::String escapeRegions (const juce::String& plain);
