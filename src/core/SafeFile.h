#pragma once

#include <juce_core/juce_core.h>

/** How the program writes every file: beside the target first, which is replaced only when all
    bytes are on the disk. So nobody ever reads half a file, and when this returns false the old
    one is as it was. Missing folders are made. Any thread. */
bool writeFileSafely (const juce::File& file, const void* data, size_t size);

/** As UTF-8, with the line ends that the text has. */
bool writeFileSafely (const juce::File& file, const juce::String& text);
