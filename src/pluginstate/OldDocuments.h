#pragma once

#include <juce_data_structures/juce_data_structures.h>

// What older versions of the program wrote. The folder upgrade defines these functions.

constexpr int oldestDocumentVersion = 14;
constexpr int currentDocumentVersion = 75;
constexpr int newestLegacyType = 13; // what programs before the documents begin with, at most

/** Brings a stored document to the current version, in place. False, and nothing changed, when its
    "version" is none that this program knows.

    Values are taken as they come: it is the decoder that refuses what a setting can't hold. */
bool upgradeDocument (juce::ValueTree document);

/** Reads a program of the generations before the documents: a record of fixed layout, bare or
    behind the number of its version. Gives a document of version "14", to be upgraded, whose
    "ProgramName" is the program's name; or an invalid tree when the data is no such program or too
    short. */
juce::ValueTree readLegacyChunk (const void* data, size_t size);
