#pragma once

#include <juce_core/juce_core.h>

/** When the file was last written, in milliseconds since 1970, or 0 when there is no such file.
    JUCE itself counts whole seconds on some systems, and so would miss quick changes. */
juce::int64 lastWriteMilliseconds (const juce::File& file);
