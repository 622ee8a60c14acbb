#pragma once

#include <juce_core/juce_core.h>
#include <string_view>
#include <vector>

/** The first lines of a text, where they lie in it: a small reply can unpack to millions of them.
    A line ends with "\n", "\r\n" or "\r". The empty text has none. */
std::vector<std::string_view> findLines (const juce::String& text, size_t maxLines);
