#pragma once

#include <juce_core/juce_core.h>

/** In RFC 4648's alphabet for addresses and file names, and without padding. */
juce::String base64Encode (const void* data, size_t size);
