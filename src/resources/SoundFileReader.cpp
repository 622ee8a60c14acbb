#include "resources/SoundFileReader.h"

#include "definitions/Defs.h"
#include "dsp/SmallRandom.h"
#include "resources/BinaryObject.h"

#include <juce_audio_formats/juce_audio_formats.h>

namespace
{
using Reader = std::unique_ptr<juce::AudioFormatReader>;

constexpr int maxChannels = 64;             // JUCE's readers hang on frames of many kilobytes
constexpr juce::int64 maxSamples = 1 << 26; // of all channels together: 256 MB

/** Where the samples of a WAV file end, or 0 when it has none; other files count as a whole. JUCE's
    reader must not get beyond them: it hangs in a list of markers that the file's end cuts short.
 */
juce::int64 findEndOfSamples (juce::InputStream& stream)
{
    const auto readName = [&] { return juce::uint32 (stream.readInt()); };
    const auto toName = [] (const char* text) { return juce::ByteOrder::littleEndianInt (text); };
    const auto total = stream.getTotalLength();
    const auto form = readName();

    if (form != toName ("RIFF") && form != toName ("RF64"))
        return total;

    stream.setPosition (28);
    const auto lengthInRf64 = std::clamp (stream.readInt64(), juce::int64 (0), total);

    for (juce::int64 start = 12; start + 8 <= total;)
    {
        stream.setPosition (start);
        const auto name = readName();
        const juce::int64 length = juce::uint32 (stream.readInt());
        start += 8;

        if (name == 0) // the rest was never written
            break;
        if (name == toName ("data"))
            return std::min (total, start + (form == toName ("RF64") ? lengthInRf64 : length));

        start += length + (length & 1);
    }

    return 0;
}

Reader createReader (const juce::File& file)
{
    if (file.getSize() == 0) // also a pipe, whose opening would wait for a writer
        return nullptr;

    juce::AudioFormatManager formats;
    formats.registerFormat (new juce::WavAudioFormat, true);
    formats.registerFormat (new juce::AiffAudioFormat, false);
    formats.registerFormat (new juce::FlacAudioFormat, false);

    auto* const format = formats.findFormatForFileExtension (file.getFileExtension());
    auto stream = file.createInputStream();

    if (format == nullptr || stream == nullptr)
        return nullptr;

    const auto end = findEndOfSamples (*stream);
    return Reader (
        format->createReaderFor (new juce::SubregionStream (stream.release(), 0, end, true), true));
}

/** Headers may claim any length: files that were written to a pipe claim four gigabytes. */
juce::int64 getLength (const juce::AudioFormatReader& reader)
{
    const auto bits = reader.bitsPerSample;

    if (reader.numChannels < 1 || reader.numChannels > maxChannels || bits < 1 || bits > 32)
        return 0;
    if (reader.getFormatName().startsWith ("FLAC"))
        return reader.lengthInSamples;
    if (bits % 8 != 0)
        return 0;

    const auto frameBytes = juce::int64 (reader.numChannels * bits / 8);
    return std::min (reader.lengthInSamples, reader.input->getTotalLength() / frameBytes);
}

bool isAudible (const juce::AudioBuffer<float>& samples)
{
    const auto isSane = [] (float x) { return std::abs (x) < 1e6f; };

    for (int c = 0; c < samples.getNumChannels(); ++c)
        if (const auto* x = samples.getReadPointer (c);
            ! std::all_of (x, x + samples.getNumSamples(), isSane))
            return false;

    return getPeak (samples) > silenceThreshold;
}

std::optional<Sound> readSamples (const Reader& reader, int numChannelsWanted)
{
    if (reader == nullptr || ! (reader->sampleRate > 0))
        return {};

    const auto length = getLength (*reader);
    const auto numChannels = std::min (int (reader->numChannels), numChannelsWanted);

    if (length <= 0 || length > maxSamples / numChannels)
        return {};

    Sound sound { { numChannels, int (length) }, reader->sampleRate };
    sound.samples.clear();

    if (! reader->read (sound.samples.getArrayOfWritePointers(), numChannels, 0, int (length)) ||
        ! isAudible (sound.samples))
        return {};

    return sound;
}

/** Triangular, from 0 to 1, and the same for every reading of a file. */
struct Dither
{
    float next()
    {
        const auto first = random.nextFloat();
        return (first + random.nextFloat()) * 0.25f + 0.5f;
    }

    SmallRandom random;
};
} // namespace

std::optional<Sound> readSound (const juce::File& file)
{
    return readSamples (createReader (file), maxChannels);
}

std::optional<Sound> readSound (const BinaryObject& wavFile)
{
    auto* const stream = new juce::MemoryInputStream (wavFile.data, size_t (wavFile.size), false);
    return readSamples (Reader (juce::WavAudioFormat().createReaderFor (stream, true)),
                        maxChannels);
}

std::optional<NoiseSamples> readNoise (const juce::File& file)
{
    const auto reader = createReader (file);
    const auto sound = readSamples (reader, 2);

    if (! sound || sound->samples.getNumSamples() < 2 || sound->sampleRate > 192000)
        return {};

    // A deeper file is brought to full scale, so that a quiet one keeps all 16 bits
    const auto isDeep = reader->bitsPerSample > 16;
    NoiseSamples noise { {}, sound->sampleRate, isDeep ? getPeak (sound->samples) : 1 };
    const auto scale = 1 / noise.gain;
    Dither dither;

    for (int c = 0; c < sound->samples.getNumChannels(); ++c)
    {
        const auto* x = sound->samples.getReadPointer (c);

        for (auto& sample : noise.channels.emplace_back (size_t (sound->samples.getNumSamples())))
            sample = int16_t (scale * *x++ * 32767 - (isDeep ? dither.next() : 0));
    }

    return noise;
}

void trimSilence (juce::AudioBuffer<float>& samples)
{
    auto length = 0;

    for (int c = 0; c < samples.getNumChannels(); ++c)
        for (auto end = samples.getNumSamples(); end > length; --end)
            if (std::abs (samples.getSample (c, end - 1)) > silenceThreshold)
                length = end;

    samples.setSize (samples.getNumChannels(), length, true);
}
