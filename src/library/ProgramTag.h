#pragma once

#include "library/PackFilter.h"

/** Where in the library a document came from. Projects store it as "*|hash|KIND|pack name". */
struct ProgramTag
{
    /** A text of another form gives a tag without a hash. */
    static ProgramTag parse (const juce::String& text);
    juce::String toString() const;

    juce::String hash;
    PackFilter packFilter;
    bool dirty = false; // the star: edited since
};

/** Any tag's text, with or without the star. */
juce::String withDirtyMark (const juce::String& tag, bool dirty);
