#include "upgrade/LegacyChunk.h"

#include "StoredDocument.h"
#include "upgrade/DocumentUpgrade.h"

#include <gtest/gtest.h>

namespace
{
constexpr std::pair<int, size_t> sizes[] = { { 0, 7764 },   { 1, 7764 },   { 2, 70396 },
                                             { 3, 70396 },  { 4, 71600 },  { 10, 71660 },
                                             { 11, 71660 }, { 12, 71660 }, { 13, 104536 } };
}

TEST (LegacyChunk, opensInEveryType)
{
    for (const auto& [type, size] : sizes)
    {
        std::vector<char> chunk (size);
        chunk[0] = char (type);
        std::strcpy (&chunk[4], "Name");

        const auto document = readLegacyChunk (chunk.data(), chunk.size());
        EXPECT_EQ (document["ProgramName"], "Name");
        ASSERT_TRUE (upgradeDocument (document)) << type;
        EXPECT_EQ (findFaults (document).joinIntoString ("\n"), "") << type;
    }
}
