#include "resources/SoundFileReader.h"

#include "resources/TestFiles.h"

#include <gtest/gtest.h>

namespace
{
struct SoundFileReader : testing::Test
{
    static float sampleAt (int channel, int i)
    {
        return 0.5f * std::cos (0.1f * float (i * (channel + 1)));
    }

    juce::File write (const char* name, int bits, int numChannels = 2, double rate = 48000) const
    {
        return writeSound (folder / name, makeSamples (numChannels, 300, sampleAt), rate, bits);
    }

    static juce::MemoryBlock getBytes (const juce::File& file)
    {
        juce::MemoryBlock bytes;
        file.loadFileAsData (bytes);
        return bytes;
    }

    const TestFolder folder;
};
} // namespace

TEST_F (SoundFileReader, readsNoisesAtTheirLevel)
{
    const struct
    {
        const char* name;
        int bits, numChannels;
        float gain;
    } cases[] = { { "a.wav", 16, 1, 1 },
                  { "b.WAV", 32, 4, 0.5f },
                  { "c.aif", 24, 2, 0.5f },
                  { "d.aiff", 16, 2, 1 },
                  { "e.flac", 24, 2, 0.5f } };

    for (const auto& c : cases)
    {
        const auto noise = readNoise (write (c.name, c.bits, c.numChannels, 192000));
        ASSERT_TRUE (noise) << c.name;
        ASSERT_EQ (int (noise->channels.size()), std::min (c.numChannels, 2));
        ASSERT_EQ (noise->channels.back().size(), 300u);
        EXPECT_EQ (noise->sampleRate, 192000);
        EXPECT_NEAR (noise->gain, c.gain, 1e-6);

        for (int i = 0; i < 300; ++i)
            ASSERT_NEAR (noise->channels.back()[size_t (i)] * noise->gain / 32767,
                         sampleAt (int (noise->channels.size()) - 1, i), 1e-4)
                << c.name;
    }

    EXPECT_FALSE (readNoise (write ("fast.wav", 16, 1, 192001)));
    EXPECT_FALSE (readNoise (writeSound (folder / "short.wav", makeSamples (1, 1, sampleAt))));
}

TEST_F (SoundFileReader, refusesWhatIsNoSound)
{
    for (const auto bad : { NAN, INFINITY, 1e30f, 0.0f })
        EXPECT_FALSE (readSound (writeSound (
            folder / "a.wav", makeSamples (2, 99,
                                           [&] (int c, int i) {
                                               return c == 1 && i == 50 ? bad : bad == 0 ? 0 : 0.5f;
                                           }))))
            << bad;

    (folder / "empty.wav").create();
    (folder / "folder.wav").createDirectory();
    (folder / "text.flac").replaceWithText ("no sound");

    for (const auto* name : { "empty.wav", "folder.wav", "text.flac", "missing.aif" })
        EXPECT_FALSE (readSound (folder / name)) << name;
}

TEST_F (SoundFileReader, believesNoLengthThatAHeaderClaims)
{
    const auto piped = write ("piped.wav", 16);
    auto bytes = getBytes (piped);
    bytes.copyFrom ("\xff\xff\xff\xff", 4, 4);
    bytes.copyFrom ("\xff\xff\xff\xff", int (bytes.getSize()) - 300 * 4 - 4, 4);
    piped.replaceWithData (bytes.getData(), bytes.getSize());

    const auto sound = readSound (piped);
    ASSERT_TRUE (sound);
    EXPECT_NEAR (sound->samples.getNumSamples(), 315, 15);

    // The form for files of any size has the length in a chunk of its own
    juce::MemoryOutputStream wide;
    wide.write ("RF64\xff\xff\xff\xffWAVEds64\x1c\0\0\0", 20);

    for (const auto number : { 100000, 200 * 4, 200 })
        wide.writeInt64 (number);

    wide.writeInt (0);
    wide.write (bytes.begin() + 12, bytes.getSize() - 12);
    piped.replaceWithData (wide.getData(), wide.getDataSize());
    EXPECT_EQ (readSound (piped).value().samples.getNumSamples(), 200);

    const auto huge = write ("huge.flac", 16);
    bytes = getBytes (huge);
    bytes[22] = 0x7f; // the high byte of the number of samples
    huge.replaceWithData (bytes.getData(), bytes.getSize());
    EXPECT_FALSE (readSound (huge));
}

TEST_F (SoundFileReader, readsAFileThatEndsAmongItsMarkers)
{
    const auto file = write ("marked.wav", 16);
    const auto plain = getBytes (file);
    const char markers[] = "LIST\x14\0\0\0adtllabl\x08\0\0\0\1\0\0\0hit";

    for (const auto isBeforeSamples : { false, true })
        for (const auto size : { size_t (12), size_t (22), sizeof (markers) })
        {
            auto bytes = plain;
            bytes.copyFrom ("\0\0\1\0", 4, 4); // of the file as it was before it was cut
            bytes.insert (markers, size, isBeforeSamples ? 12 : plain.getSize());

            const auto hasSamples = ! isBeforeSamples || size == sizeof (markers);
            file.replaceWithData (bytes.getData(), hasSamples ? bytes.getSize() : 12 + size);

            const auto sound = readSound (file);
            EXPECT_EQ (sound ? sound->samples.getNumSamples() : 0, hasSamples ? 300 : 0) << size;
        }
}

TEST_F (SoundFileReader, survivesEveryDamagedByteOfAHeader)
{
    for (const auto* name : { "a.wav", "a.aif", "a.flac" })
    {
        const auto file = write (name, 24);
        const auto good = getBytes (file);

        for (size_t position = 0; position < 110; ++position)
            for (const auto value : { '\0', '\x11', '\xff' })
            {
                auto bytes = good;
                bytes[position] = value;
                juce::FileOutputStream stream (file);
                stream.setPosition (0);
                stream << bytes;
                stream.setPosition (0); // writes without waiting for the disk

                if (const auto sound = readSound (file))
                {
                    EXPECT_LE (getPeak (sound->samples), 1) << name << position;
                }
            }
    }
}
