#pragma once

#include "pluginstate/OldDocuments.h"
#include "statemodel/ValueTreeAccessor.h"

#include <cstring>

constexpr std::pair<int, size_t> chunkSizes[] = { { 0, 7764 },   { 1, 7764 },   { 2, 70396 },
                                                  { 3, 70396 },  { 4, 71600 },  { 10, 71660 },
                                                  { 11, 71660 }, { 12, 71660 }, { 13, 104536 } };

/** A program as the generations before the documents stored it. */
struct Chunk
{
    Chunk (int type, size_t size) : bytes (size) { set (0, type); }

    template <typename T>
    void set (size_t offset, T value)
    {
        std::memcpy (&bytes[offset], &value, sizeof (value));
    }

    void setParameter (int index, float value) { set (28 + 4 * size_t (index), value); }

    /** The same chunk behind the number of a version. */
    Chunk inRecord (int version) const
    {
        Chunk record (version, 4);
        record.bytes.insert (record.bytes.end(), bytes.begin(), bytes.end());
        return record;
    }

    ValueTreeAccessor read() const { return { readLegacyChunk (bytes.data(), bytes.size()) }; }

    std::vector<char> bytes;
};
