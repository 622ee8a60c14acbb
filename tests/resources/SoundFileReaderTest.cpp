#include "resources/SoundFileReader.h"

#include "resources/TestFiles.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

namespace
{
std::string repeat (const std::string& text, int count)
{
    std::string result;

    while (count-- > 0)
        result += text;

    return result;
}

std::string littleEndian (size_t x)
{
    return { char (x), char (x >> 8), char (x >> 16), char (x >> 24) };
}
std::string bigEndian (size_t x) { return littleEndian (juce::ByteOrder::swap (juce::uint32 (x))); }

std::string wavChunk (const char* name, const std::string& body)
{
    return name + littleEndian (body.size()) + body + std::string (body.size() % 2, 0);
}

std::string aiffChunk (const char* name, const std::string& body)
{
    return name + bigEndian (body.size()) + body + std::string (body.size() % 2, 0);
}

std::string wavFile (const std::string& chunks) { return wavChunk ("RIFF", "WAVE" + chunks); }
std::string aiffFile (const std::string& chunks) { return aiffChunk ("FORM", "AIFC" + chunks); }

/** Of stereo at 48 kHz, unless the fields say otherwise. */
std::string wavFormat (size_t encoding, size_t bits, const std::string& extension = {},
                       size_t numChannels = 2, size_t rate = 48000, size_t bytesPerSecond = 192000)
{
    return wavChunk ("fmt ", littleEndian (encoding | numChannels << 16) + littleEndian (rate) +
                                 littleEndian (bytesPerSecond) + littleEndian (4 | bits << 16) +
                                 extension);
}

std::string extensionForSpeakers (size_t mask)
{
    return "\x16\0\x10\0"s + littleEndian (mask) + "\1\0\0\0\0\0\x10\0\x80\0\0\xaa\0\x38\x9b\x71"s;
}

/** Of 300 stereo frames at 48 kHz. */
std::string aiffFormat (char bits, const std::string& encoding = {})
{
    return aiffChunk ("COMM", "\0\2"s + bigEndian (300) + '\0' + bits +
                                  "\x40\x0e\xbb\x80\0\0\0\0\0\0"s + encoding);
}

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

    static std::vector<std::vector<float>> getSamples (const Sound& sound)
    {
        std::vector<std::vector<float>> channels;

        for (int c = 0; c < sound.samples.getNumChannels(); ++c)
        {
            const auto* x = sound.samples.getReadPointer (c);
            channels.emplace_back (x, x + sound.samples.getNumSamples());
        }

        return channels;
    }

    /** The file of 16 bits, or so many of its last bytes. */
    std::string getPlainBytes (const char* name, size_t count = 0) const
    {
        const auto bytes = getBytes (write (name, 16));
        return { count == 0 ? bytes.begin() : bytes.end() - count, bytes.end() };
    }

    /** 4000 samples of that value in one frame, without a length, as if written to a pipe. */
    std::string makeFlac (float value, int numChannels, double rate) const
    {
        const auto samples = makeSamples (numChannels, 4000, [&] (int, int) { return value; });
        const auto bytes = getBytes (writeSound (folder / "a.flac", samples, rate, 16));
        return std::string (bytes.begin(), bytes.end()).replace (22, 4, bigEndian (0));
    }

    static std::string getFrame (const std::string& flac)
    {
        return flac.substr (flac.find ("\xff\xf8", 42));
    }

    std::optional<Sound> read (const char* name, const std::string& bytes) const
    {
        (folder / name).replaceWithData (bytes.data(), bytes.size());
        return readSound (folder / name);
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

TEST_F (SoundFileReader, boundsTheLengthOfNoises)
{
    const auto getLength = [] (const juce::File& file) {
        return readNoise (file).value().channels[0].size();
    };

    // Sixteen minutes
    EXPECT_EQ (getLength (writeSound (folder / "long.wav", makeSamples (1, 96000, sampleAt), 100)),
               90000u);

    // Eight minutes at 96 kHz, in 160 kB
    const auto flac = makeFlac (0.5f, 1, 96000), small = flac + repeat (getFrame (flac), 11500);
    (folder / "small.flac").replaceWithData (small.data(), small.size());
    EXPECT_EQ (getLength (folder / "small.flac"), 48000u * 15 * 60);
}

TEST_F (SoundFileReader, readsWhatFollowsALongSilence)
{
    const auto drop = makeFlac (0.5f, 8, 192000), silence = makeFlac (0, 8, 192000);
    const auto sound =
        read ("drops.flac", drop + repeat (getFrame (silence), 750) + getFrame (drop));

    ASSERT_EQ (sound ? sound->samples.getNumSamples() : 0, 752 * 4000);
    EXPECT_NEAR (sound->samples.getSample (7, 752 * 4000 - 1), 0.5f, 0.001f);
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

TEST_F (SoundFileReader, readsTheSameSamplesInEveryFormAndAmongAnyMetadata)
{
    const auto little = getPlainBytes ("a.wav", 1200), big = getPlainBytes ("a.aif", 1200);
    const auto fmt = wavFormat (1, 16), data = wavChunk ("data", little);
    const auto comm = aiffFormat (16), ssnd = aiffChunk ("SSND", std::string (8, 0) + big);
    const auto flac = getPlainBytes ("a.flac"), flacFormat = flac.substr (0, 42),
               flacRest = flac.substr (42);

    const struct
    {
        const char* name;
        std::string bytes;
    } cases[] = {
        { "extensible.wav", wavFile (wavFormat (0xfffe, 16, extensionForSpeakers (3)) + data) },
        { "all speakers.wav",
          wavFile (wavFormat (0xfffe, 16, extensionForSpeakers (1u << 31)) + data) },
        { "bits by bytes.wav", wavFile (wavFormat (1, 128) + data) },
        { "format last.wav", wavFile (data + fmt) },
        { "empty and odd.wav",
          wavFile (wavChunk ("JUNK", "") + fmt + wavChunk ("bext", "x") + data) },
        { "nested.wav", wavFile (fmt + wavChunk ("iXML", repeat ("<a>", 200000)) + data) },
        { "labels.wav",
          wavFile (fmt + wavChunk ("LIST", "adtl" + repeat (wavChunk ("labl", ""), 600000)) +
                   data) },
        { "twos.aif", aiffFile (aiffFormat (16, "NONE\3not"s) + ssnd) },
        { "sowt.aif",
          aiffFile (aiffFormat (16, "sowt\0"s) + aiffChunk ("SSND", std::string (8, 0) + little)) },
        { "offset.aif",
          aiffFile (comm + aiffChunk ("SSND", bigEndian (3) + bigEndian (0) + "gap" + big)) },
        { "format last.aif", aiffFile (ssnd + comm) },
        { "markers.aif", aiffFile (comm + repeat (aiffChunk ("MARK", "\xff\xff"), 20000) + ssnd) },
        { "category.aif", aiffFile (comm + ssnd + aiffChunk ("cate", "\0\0\0\1Bass"s)) },
        { "tagged.flac", "ID3\4\0\0\0\0\1\0"s + repeat ("fLaC", 32) + std::string (10, 0) + flac },
        { "piped.flac", flac.substr (0, 22) + bigEndian (0) + flac.substr (26) },
        { "two formats.flac", flacFormat + bigEndian (34) + std::string (34, '\xff') + flacRest },
        { "seek table.flac",
          flacFormat + bigEndian (0x03000013) + std::string (19, '\xff') + flacRest },
    };

    const auto plain = getSamples (readSound (folder / "a.wav").value());

    for (const auto& c : cases)
    {
        const auto sound = read (c.name, c.bytes);
        EXPECT_TRUE (sound && sound->sampleRate == 48000 && getSamples (*sound) == plain) << c.name;
    }
}

TEST_F (SoundFileReader, refusesFormatsThatMakeNoSense)
{
    const auto samples = repeat ("\0\0\0\x3e"s, 20000);

    for (const auto& format :
         { wavFormat (1, 128, {}, 2, 0xffffffff, 0x80000000), wavFormat (1, 128, {}, 0),
           wavFormat (1, 0), wavFormat (1, 12), wavFormat (3, 16), wavFormat (2, 16),
           wavFormat (0xfffe, 16), wavFormat (0xfffe, 16, extensionForSpeakers (3), 5000), ""s })
        EXPECT_FALSE (read ("a.wav", wavFile (format + wavChunk ("data", samples))))
            << testing::PrintToString (format);

    for (const auto& format :
         { aiffFormat (0), aiffFormat (12), aiffFormat (64), aiffFormat (16, "ulaw"), ""s })
        EXPECT_FALSE (
            read ("a.aif", aiffFile (format + aiffChunk ("SSND", std::string (8, 0) + samples))))
            << testing::PrintToString (format);
}

TEST_F (SoundFileReader, bearsSomeDamageAmongFlacFramesButNotAny)
{
    const auto flac = getPlainBytes ("a.flac");
    const auto firstFrame = flac.find ("\xff\xf8", 42);
    const auto withCutFrames = [&] (int count) {
        return flac.substr (0, firstFrame) + repeat (flac.substr (firstFrame, 30), count) +
               repeat (flac.substr (firstFrame), 20);
    };

    EXPECT_TRUE (read ("a.flac", withCutFrames (1)));
    EXPECT_FALSE (read ("a.flac", withCutFrames (100000)));

    // What follows the damage stays in its place
    const auto samples = makeSamples (2, 20000, sampleAt);
    auto bytes = getBytes (writeSound (folder / "b.flac", samples, 44100, 16));
    bytes[bytes.getSize() / 2] ^= 1;
    const auto damaged = read ("b.flac", { bytes.begin(), bytes.end() });
    ASSERT_TRUE (damaged && damaged->samples.getNumSamples() == 20000);
    EXPECT_NEAR (damaged->samples.getSample (1, 19999), sampleAt (1, 19999), 0.001f);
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
    EXPECT_EQ (sound->samples.getNumSamples(), 300);

    // The form for files of any size has the length in a chunk of its own
    juce::MemoryOutputStream wide;
    wide.write ("RF64\xff\xff\xff\xffWAVEds64\x1c\0\0\0", 20);

    for (const auto number : { 100000, 200 * 4, 200 })
        wide.writeInt64 (number);

    wide.writeInt (0);
    wide.write (bytes.begin() + 12, bytes.getSize() - 12);
    piped.replaceWithData (wide.getData(), wide.getDataSize());
    EXPECT_EQ (readSound (piped).value().samples.getNumSamples(), 200);

    for (const auto claimed : { 1u << 25, 1u << 31 })
    {
        const auto flac =
            read ("a.flac", getPlainBytes ("a.flac").replace (22, 4, bigEndian (claimed)));
        EXPECT_EQ (flac ? flac->samples.getNumSamples() : 0, 300) << claimed;
    }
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
