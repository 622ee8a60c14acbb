/*
 * Writes one tree in four formats, reads it back, and gives the reader cut, damaged and oversized
 * input. readStoredTree() has two ways to refuse: no result at all for data it does not recognise,
 * and a result with an invalid tree for data that begins correctly but cannot be accepted.
 * makeTree() builds equal content on each call, so anything read can be compared with a new tree.
 */
#include "statemodel/StoredTree.h"

#include <gtest/gtest.h>

namespace
{
const juce::Identifier rootType { "Toy" };

juce::ValueTree makeTree()
{
    // The name has a letter outside ASCII and brackets that XML must escape, and values such as
    // 1/7 have no short decimal form, so a loss in any format shows.
    const auto name = juce::String::fromUTF8 ("Über <Wobble>");
    juce::ValueTree tree (rootType, { { "version", "75" }, { "ProgramName", name } });
    for (int i = 0; i < 20; ++i)
        tree.appendChild ({ "float", { { "id", juce::String (i) }, { "value", i / 7.0 } } },
                          nullptr);
    return tree;
}

juce::MemoryBlock write (StoredTreeFormat format)
{
    juce::MemoryBlock bytes;
    writeStoredTree (makeTree(), format, bytes);
    return bytes;
}

constexpr StoredTreeFormat allFormats[] = { StoredTreeFormat::Binary,
                                            StoredTreeFormat::ZippedBinary, StoredTreeFormat::Xml,
                                            StoredTreeFormat::ZippedXml };
} // namespace

TEST (StoredTree, beginsAsHostsAndFilesKnowIt)
{
    // Indexed by the number of the format, so the order must be that of the enumeration. The
    // lengths are given because the texts contain zero bytes, at which a plain literal would end.
    const std::string beginnings[] = {
        { "Toy\0", 4 }, { "#zip#\0\x78", 7 }, "<?xml", { "#zipFile#\0PK\3\4", 14 }
    };

    for (auto format : allFormats)
    {
        const auto bytes = write (format);
        const auto& beginning = beginnings[int (format)];
        EXPECT_EQ (std::string (bytes.begin(), beginning.size()), beginning);
    }
}

TEST (StoredTree, readsEveryForm)
{
    for (auto format : allFormats)
    {
        const auto bytes = write (format);
        const auto read = readStoredTree (bytes.getData(), bytes.getSize(), rootType);
        ASSERT_TRUE (read.has_value()) << int (format);
        EXPECT_TRUE (read->tree.isEquivalentTo (makeTree())) << int (format);
    }
}

TEST (StoredTree, survivesDamageOfAnyByte)
{
    for (auto format : allFormats)
    {
        const auto sound = write (format);

        // Tries every length up to 40 and then takes growing steps, for example 11 bytes at a
        // length of 400, to keep the test short.
        for (size_t length = 0; length < sound.getSize(); length += 1 + length / 40)
        {
            // The result does not matter, as damage may leave a readable tree. The reader only has
            // to return.
            readStoredTree (sound.getData(), length, rootType);

            for (const char damage : { '\0', '\4', '\7', '\177', '\377' })
            {
                auto damaged = sound;
                damaged[int (length)] = damage;
                readStoredTree (damaged.getData(), damaged.getSize(), rootType);
            }
        }
    }
}

TEST (StoredTree, refusesWhatWouldHangOrCrashTheHost)
{
    std::string endless { "Toy\0\4\377\377\377\177a\0\0\0\0\0\0\0", 17 }; // two billion properties

    std::string deep;
    // Each round opens a node inside the last one, 200000 levels deep, which would exhaust the
    // stack of a reader that calls itself for each level.
    for (int i = 0; i < 200000; ++i)
        deep += std::string ("Toy\0\0\1\1", 7);

    // A number that claims to be longer than it is, with two billion children in what is left
    std::string hidden { "Toy\0\1\1a\0\1\24\1\0\0\0\0\4\377\377\377\177a\0\0\0\0\0\0\0\0\0\0\0",
                         31 };

    std::string names { "Toy\0\0\2\50\43", 8 }; // the reader takes long to keep so many
    for (int i = 0; i < 9000; ++i)
        names += std::to_string (i) + std::string (3, '\0');

    // Each search for a member would go through all of them
    std::string wide { "Toy\0\0\2\40\116", 8 }, wideXml;
    for (int i = 0; i < 20000; ++i)
    {
        wide += std::string ("a\0\0\0", 4);
        wideXml += "<a/>";
    }

    std::vector<std::string> texts { endless, hidden, deep, names, wide };

    // The second would take gigabytes, and the user would be shown the third in an error message
    for (const auto& content : { wideXml, std::string ("<a base64:b=\"2000000000.A\"/>"),
                                 "<" + std::string (1000, 'a') + "/>" })
        texts.push_back ("<?xml version=\"1.0\"?><Toy >" + content + std::string (200, ' ') +
                         "</Toy>");

    // Text, comments and broken attributes must not hide the true depth
    for (const auto* start :
         { "", "'", "<!-- ' -->", "<b =\"/>", "<b c=\"&\"/>", "<b c=\"&#x\"/>", "<b c=\"\303\"/>" })
    {
        texts.push_back ("<?xml version=\"1.0\"?><Toy >" + std::string (start));
        for (int i = 0; i < 200000; ++i)
            texts.back() += "<a>";
    }

    for (const auto& text : texts)
    {
        // The beginning is recognised, so there is a result, but its tree must be invalid.
        const auto read = readStoredTree (text.data(), text.size(), rootType);
        ASSERT_TRUE (read.has_value());
        EXPECT_FALSE (read->tree.isValid());
    }

    juce::MemoryBlock bomb ("#zip#\0", 6);
    {
        // Appends to the six bytes already there. The block ends before the data is read because
        // the compressor writes its remaining output when it is destroyed, and it must go before
        // its stream.
        juce::MemoryOutputStream stream (bomb, true);
        juce::GZIPCompressorOutputStream compressor (stream);
        // Filled with zeros, so 65 of them shrink to very little and only unpacking reveals the
        // size.
        const juce::MemoryBlock megabyte (1024 * 1024, true);
        for (int i = 0; i < 65; ++i)
            compressor << megabyte;
    }
    EXPECT_FALSE (readStoredTree (bomb.getData(), bomb.getSize(), rootType)->unpacks);
    EXPECT_FALSE (readStoredTree ("Something else", 14, rootType).has_value());
}
