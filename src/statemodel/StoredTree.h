#pragma once

#include <juce_data_structures/juce_data_structures.h>

#include <optional>

/** The byte forms of a stored tree. */
enum class StoredTreeFormat {
    Binary,
    ZippedBinary, // what hosts keep: compressed, behind the tag "#zip#\0"
    Xml,
    ZippedXml // the file "data" in a zip archive, behind the tag "#zipFile#\0"
};

/** Appends the tree to what the destination holds. */
void writeStoredTree (const juce::ValueTree& tree, StoredTreeFormat format,
                      juce::MemoryBlock& destination);

struct StoredTree
{
    juce::ValueTree tree; // invalid when the data is damaged
    bool unpacks = true;  // false when the damage shows before there is a tree
};

/** Reads any of the forms, for trees whose root has that type. Nothing when the data has none of
    them. The data may come from anywhere: what it claims is checked before it is believed. */
std::optional<StoredTree> readStoredTree (const void* data, size_t size,
                                          const juce::Identifier& rootType);

/** Reads a tree from its binary form, compressed without any marker as in files of single waves.
    Invalid when the stream holds none. */
juce::ValueTree readCompressedTree (juce::InputStream& stream);

/** Whether the data begins like one of the compressed or textual forms. */
bool looksLikeStoredTree (const void* data, size_t size);
