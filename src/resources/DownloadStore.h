#pragma once

#include "definitions/ProductInfo.h"

// Presets and pictures are stored in the data folder under names that are made from their
// contents. All of this may be used on any thread.

/** Empty unless the name is two or more lower-case hexadecimal digits: names come from the web
    service and from documents. */
juce::File getDownloadCacheFile (const juce::File& folder, const juce::String& name);

/** The same, for reading it: a file of the factory's that is gone is brought back first. */
juce::File fetchFromDownloadCache (const juce::File& folder, const juce::String& name);

/** The name under which the block is in the store now, or nothing when it can't be written. */
juce::String storeInDownloadCache (const juce::MemoryBlock& block,
                                   const juce::File& folder = getAppDataFolder());

/** The name of a block: the MD5 of its Base64 text, not of its bytes. */
juce::String md5Hex (const juce::MemoryBlock& block);

/** The 16 bytes of the MD5 of the text as UTF-8. */
juce::MemoryBlock md5Digest (const juce::String& text);
