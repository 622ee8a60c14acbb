#pragma once

#include <juce_data_structures/juce_data_structures.h>

constexpr int oldestDocumentVersion = 14;
constexpr int currentDocumentVersion = 75;

/** Brings a stored document to the current version, in place. False, and nothing changed, when its
    "version" is none that this program knows.

    Values are taken as they come: it is the decoder that refuses what a setting can't hold. */
bool upgradeDocument (juce::ValueTree document);
