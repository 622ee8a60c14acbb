#pragma once

#include <juce_data_structures/juce_data_structures.h>

/** Reads a program of the generations before the documents: a record of fixed layout, bare or
   behind the number of its version. Gives a document of version "14", to be upgraded, whose
   "ProgramName" is the program's name; or an invalid tree when the data is no such program or too
   short. */
juce::ValueTree readLegacyChunk (const void* data, size_t size);
