#pragma once

#include <juce_core/juce_core.h>

/** Puts the factory's sounds into a data folder, as links to those that the build has packed. The
    first start leaves such files alone, and so doesn't unpack megabytes for every test. */
void linkFactorySounds (const juce::File& dataFolder);
