#include "resources/SoundFileReader.h"

#include "definitions/Defs.h"
#include "dsp/SmallRandom.h"
#include "resources/BareSoundReader.h"
#include "resources/BinaryObject.h"

namespace
{
using Reader = std::unique_ptr<juce::AudioFormatReader>;

constexpr juce::int64 partLength = 1 << 16;

/** How much of a file is read: so many seconds up to that sample rate, above it fewer. */
struct Limit
{
    int numChannels;
    double seconds, sampleRate;
};
constexpr Limit impulseResponseLimit { maxSoundChannels, 30, 192000 };
constexpr Limit noiseLimit { 2, 15 * 60, 48000 };

bool isAudible (const juce::AudioBuffer<float>& samples)
{
    const auto isSane = [] (float x) { return std::abs (x) < 1e6f; };

    for (int c = 0; c < samples.getNumChannels(); ++c)
        if (const auto* x = samples.getReadPointer (c);
            ! std::all_of (x, x + samples.getNumSamples(), isSane))
            return false;

    return getPeak (samples) > silenceThreshold;
}

/** Where the limit cuts the sound off, it fades out. */
std::optional<Sound> readSamples (const Reader& reader, const Limit& limit)
{
    if (reader == nullptr)
        return {};

    const auto numChannels = std::min (int (reader->numChannels), limit.numChannels);
    const auto longest =
        juce::int64 (limit.seconds * std::min (reader->sampleRate, limit.sampleRate));
    auto length = std::min (reader->lengthInSamples, longest);

    if (length <= 0)
        return {};

    Sound sound { { numChannels, int (length) }, reader->sampleRate };
    auto& samples = sound.samples;

    // A FLAC can claim to be longer than it is: what it doesn't fill of the memory costs nothing
    for (juce::int64 start = 0; start < length; start += partLength)
    {
        const auto count = int (std::min (partLength, length - start));
        juce::AudioBuffer<float> part (samples.getArrayOfWritePointers(), numChannels, int (start),
                                       count);

        if (! reader->read (part.getArrayOfWritePointers(), numChannels, start, count))
            return {};

        length = std::min (length, reader->lengthInSamples);
    }

    // A copy would take as much memory again, so a buffer that is mostly filled stays
    samples.setSize (numChannels, int (length), true, false, length > samples.getNumSamples() / 2);

    if (const auto fadeLength = int (length / 100); length < reader->lengthInSamples)
        samples.applyGainRamp (int (length) - fadeLength, fadeLength, 1, 0);

    if (! isAudible (samples))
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
    return readSamples (createBareSoundReader (file), impulseResponseLimit);
}

std::optional<Sound> readSound (const BinaryObject& wavFile)
{
    auto* const stream = new juce::MemoryInputStream (wavFile.data, size_t (wavFile.size), false);
    return readSamples (Reader (juce::WavAudioFormat().createReaderFor (stream, true)),
                        impulseResponseLimit);
}

std::optional<NoiseSamples> readNoise (const juce::File& file)
{
    const auto reader = createBareSoundReader (file);

    if (reader == nullptr || reader->sampleRate > 192000)
        return {};

    const auto sound = readSamples (reader, noiseLimit);

    if (! sound || sound->samples.getNumSamples() < 2)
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

    samples.setSize (samples.getNumChannels(), length, true, false, true);
}
