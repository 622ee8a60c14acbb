#pragma once

#include "statemodel/ValueTreeAccessor.h"

/** A document of version "14" with everything at 0, unlinked and without waves. */
juce::ValueTree makeFlatDocument();

/** What the document lacks of version "75", or has with another type: one line for each. */
juce::StringArray findFaults (const juce::ValueTree& document);
