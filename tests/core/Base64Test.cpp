/*
 * Checks Base64 in its URL form, with - and _ and without padding.
 */
#include "core/Base64.h"

#include <gtest/gtest.h>

TEST (Base64, goesBothWaysWithoutPadding)
{
    const std::pair<std::string, const char*> cases[] = {
        { "", "" },        { "a", "YQ" },         { "ab", "YWI" },
        { "abc", "YWJj" }, { "\xfb\xff", "-_8" }, { { "\0\xd3\x4d\xff", 4 }, "ANNN_w" }
    };

    for (const auto& [bytes, text] : cases)
    {
        EXPECT_EQ (base64Encode (bytes.data(), bytes.size()), text);
        const auto decoded = base64Decode (text);
        EXPECT_EQ (std::string (decoded.begin(), decoded.end()), bytes) << text;
    }

    // The last character carries only 6 bits, too few for a byte, and is dropped.
    EXPECT_EQ (base64Decode ("YWJjY").toString(), "abc");
}
