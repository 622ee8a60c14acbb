#pragma once

#include <juce_core/juce_core.h>
#include <string_view>

/** In RFC 4648's alphabet for addresses and file names, and without padding. */
juce::String base64Encode (const void* data, size_t size);

/** Checks nothing: characters of no alphabet give bytes too, which some checksum has to find out.
 */
juce::MemoryBlock base64Decode (std::string_view text);
