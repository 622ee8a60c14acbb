/*
 * Checks the scrambling of bytes against a formula and then goes through the embedded files,
 * parsing each wave, SVG and PNG with the JUCE reader for its kind.
 */
#include "resources/EmbeddedFiles.h"
#include "resources/Scrambling.h"
#include <gtest/gtest.h>
#include <juce_data_structures/juce_data_structures.h>
#include <juce_graphics/juce_graphics.h>

TEST (Scrambling, turnsTheKeyWithEveryByteAndUndoesItself)
{
    for (int size : { 0, 1, 7, 8, 9, 100 })
        for (int key : { 0, 1, 0x81, 0xff })
        {
            const std::string plain (size_t (size), 'x');
            auto bytes = plain;
            scramble (bytes.data(), size, uint8_t (key));

            // The key turns left by one bit per byte and is back after eight. For key 0x81 and i =
            // 1, 0x8181 << 1 >> 8 is 0x103, and its low byte 0x03 is 0x81 turned once.
            for (int i = 0; i < size; ++i)
                ASSERT_EQ (uint8_t (bytes[size_t (i)] ^ 'x'), uint8_t (key * 0x101 << i % 8 >> 8));

            scramble (bytes.data(), size, uint8_t (key));
            EXPECT_EQ (bytes, plain);
        }
}

TEST (EmbeddedFiles, areReadableAndOfTheirKind)
{
    for (auto& file : embeddedFiles)
    {
        const juce::String name (file.name);
        juce::MemoryInputStream stream (file.data, size_t (file.size), false);
        SCOPED_TRACE (name);
        // A zero lies on both sides of the data. The SVG text below is read without a size, so it
        // relies on the one at the end.
        EXPECT_EQ (file.data[-1], 0);
        EXPECT_EQ (file.data[file.size], 0);

        auto valid = true;

        if (name.endsWith (".wave"))
            valid = juce::ValueTree::readFromGZIPData (file.data, size_t (file.size)).isValid();
        else if (name.endsWith (".svg"))
            valid = juce::parseXML (juce::String::fromUTF8 (file.data)) != nullptr;
        else if (name.endsWith (".png"))
            valid = juce::ImageFileFormat::loadFrom (stream).isValid();

        EXPECT_TRUE (valid);
    }

    EXPECT_STREQ (texts_txt.name, "texts.txt");
    EXPECT_EQ (VstBank_fxb.size, 1);
}
