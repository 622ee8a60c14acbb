#pragma once

#include "statemodel/ValueTreeAccessor.h"

/** A document of version "14" with everything at 0, unlinked and without waves. Version "23" has 17
    sections. */
juce::ValueTree makeFlatDocument (int numSections = 13);

/** A document that holds one value and what stands around it. */
ValueTreeAccessor makeDocument (int version, const juce::String& path, const juce::var& value);

/** What the document lacks of version "75", or has with another type: one line for each. */
juce::StringArray findFaults (const juce::ValueTree& document);
