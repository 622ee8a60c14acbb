/*
 * Checks how blocks in the download cache are named by their MD5 hash, where their files lie and
 * how damaged ones are replaced.
 */
#include "resources/DownloadStore.h"

#include "definitions/ProductInfo.h"

#include <gtest/gtest.h>

// The first two characters become folders, so a name needs at least two. Separators, dots and
// capitals are refused with an empty File.
TEST (DownloadStore, takesOnlyHashesForNames)
{
    const auto folder = getAppDataFolder();
    EXPECT_EQ (getDownloadCacheFile (folder, "ab"), folder.getChildFile ("a/b/ab.dat"));

    for (const auto* name : { "", "a", "../../x", "ab/..", "AB", "ab\\c" })
        EXPECT_EQ (getDownloadCacheFile (folder, name), juce::File()) << name;
}

TEST (DownloadStore, namesBlocksAsTheWebServiceDoes)
{
    EXPECT_EQ (md5Hex ({}), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ (md5Hex ({ "\xfb\xff", 2 }), "8aecacea8dc1837028c7a1122d5842cc"); // of "-_8"

    const auto digest = md5Digest (juce::String::fromUTF8 ("\xc3\xa4"));
    EXPECT_EQ (juce::String::toHexString (digest.getData(), int (digest.getSize()), 0),
               "8419b71c87a225a2c70b50486fbee545");
}

TEST (DownloadStore, mendsAFileThatWasCutShort)
{
    const juce::MemoryBlock block ("a preset", 8);
    const auto file = getDownloadCacheFile (getAppDataFolder(), storeInDownloadCache (block));
    EXPECT_EQ (file.loadFileAsString(), "a preset");

    // The file exists under the right name but has lost its end, so storing must look at more than
    // its existence.
    file.replaceWithText ("a pre");
    EXPECT_EQ (storeInDownloadCache (block), md5Hex (block));
    EXPECT_EQ (file.loadFileAsString(), "a preset");

    file.deleteFile();
    // A folder in the file's place makes writing impossible, which is reported by an empty name.
    file.createDirectory();
    EXPECT_EQ (storeInDownloadCache (block), "");
    file.deleteFile();
}
