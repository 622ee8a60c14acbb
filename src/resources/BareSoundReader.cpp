#include "resources/BareSoundReader.h"

#include <FLAC/stream_decoder.h>

namespace
{
using FormatReader = std::unique_ptr<juce::AudioFormatReader>;
using FileStream = std::unique_ptr<juce::InputStream>;
using ByteRange = juce::Range<juce::int64>;

constexpr int maxSearchSteps = 1 << 20; // chunks or bytes on the way to the samples

/** A header of our own, followed by a part of the file. */
struct BareStream : juce::InputStream
{
    BareStream (const juce::MemoryOutputStream& ownHeader, FileStream wholeFile, ByteRange part)
        : header (ownHeader.getMemoryBlock()),
          file (std::move (wholeFile)),
          offset (part.getStart() - juce::int64 (header.getSize())),
          length (part.getEnd() - offset)
    {
    }

    juce::int64 getTotalLength() override { return length; }
    juce::int64 getPosition() override { return position; }
    bool isExhausted() override { return position >= length; }

    bool setPosition (juce::int64 newPosition) override
    {
        position = std::max (newPosition, juce::int64 (0));
        return true;
    }

    int read (void* destination, int numWanted) override
    {
        const auto limit = [&] (juce::int64 end) {
            return int (std::clamp (end - position, juce::int64 (0), juce::int64 (numWanted)));
        };
        const auto numBytes = limit (length);
        auto numRead = limit (juce::int64 (header.getSize()));

        if (numRead > 0)
            header.copyTo (destination, int (position), size_t (numRead));
        if (numRead < numBytes && file->setPosition (offset + position + numRead))
            numRead += file->read (static_cast<char*> (destination) + numRead, numBytes - numRead);

        position += numRead;

        if (numRead < numBytes) // the file has shrunk or can't be read: nobody is to wait for more
            length = position;

        return numRead;
    }

    const juce::MemoryBlock header;
    const FileStream file;
    const juce::int64 offset;
    juce::int64 length, position = 0;
};

/** What lies beyond the range reads as 0. */
template <size_t size>
std::array<char, size> readFields (juce::InputStream& file, ByteRange range)
{
    std::array<char, size> fields {};
    file.setPosition (range.getStart());
    file.read (fields.data(), int (std::min (range.getLength(), juce::int64 (size))));
    return fields;
}

bool hasNameAt (juce::InputStream& file, juce::int64 position, const char* name)
{
    const auto found = readFields<4> (file, { position, position + 4 });
    return std::equal (found.begin(), found.end(), name);
}

/** The contents of the first chunk of that name in a WAV or AIFF file, as long as it claims to be:
    files that were written to a pipe claim four gigabytes. Empty when there is none. */
ByteRange findChunk (juce::InputStream& file, const char* name, bool isBigEndian)
{
    const auto total = file.getTotalLength();
    juce::BufferedInputStream chunks (file, 512);
    juce::int64 start = 12;

    for (int step = 0; step < maxSearchSteps && start + 8 <= total; ++step)
    {
        const auto isFound = hasNameAt (chunks, start, name);
        const juce::int64 length =
            juce::uint32 (isBigEndian ? chunks.readIntBigEndian() : chunks.readInt());
        start += 8;

        if (isFound)
            return { start, start + length };

        start += length + (length & 1);
    }

    return {};
}

ByteRange limitToFile (ByteRange range, juce::InputStream& file)
{
    return range.getIntersectionWith ({ 0, file.getTotalLength() });
}

bool isPlainFrame (juce::int64 numChannels, juce::int64 bits)
{
    return numChannels >= 1 && numChannels <= maxSoundChannels &&
           (bits == 8 || bits == 16 || bits == 24 || bits == 32);
}

/** JUCE divides by these fields before it looks at them. */
bool isPlainWavFormat (const char* fields)
{
    const auto numChannels = juce::ByteOrder::littleEndianShort (fields + 2);
    const auto rate = int (juce::ByteOrder::littleEndianInt (fields + 4));
    const juce::int64 bytesPerSecond = int (juce::ByteOrder::littleEndianInt (fields + 8));
    const auto bits = juce::ByteOrder::littleEndianShort (fields + 14);

    // Where the number of bits makes no sense, it goes by the bytes
    return rate > 0 && numChannels > 0 &&
           isPlainFrame (numChannels, bits > 64 ? bytesPerSecond / rate * 8 / numChannels : bits);
}

FormatReader createWavReader (FileStream file)
{
    const auto isRf64 = hasNameAt (*file, 0, "RF64");

    if (! (isRf64 || hasNameAt (*file, 0, "RIFF")) || ! hasNameAt (*file, 8, "WAVE"))
        return nullptr;

    auto format = readFields<40> (*file, findChunk (*file, "fmt ", false));
    std::fill_n (&format[20], 4, 0); // where the speakers stand
    auto samples = findChunk (*file, "data", false);

    if (! isPlainWavFormat (format.data()) || samples.getStart() == 0)
        return nullptr;

    if (isRf64)
    {
        const auto sizes = readFields<16> (*file, findChunk (*file, "ds64", false));
        samples.setLength (juce::int64 (std::min (juce::ByteOrder::littleEndianInt64 (&sizes[8]),
                                                  juce::uint64 (file->getTotalLength()))));
    }

    samples = limitToFile (samples, *file);

    // Always in the form for files of any size. Its own length ends the search at the samples.
    juce::MemoryOutputStream header;
    header.write ("RF64\xff\xff\xff\xffWAVEds64\x1c\0\0\0", 20);
    header.writeInt64 (96);
    header.writeInt64 (samples.getLength());
    header.writeRepeatedByte (0, 12);
    header.write ("fmt \x28\0\0\0", 8);
    header.write (format.data(), format.size());
    header.write ("data\xff\xff\xff\xff", 8);

    return FormatReader (juce::WavAudioFormat().createReaderFor (
        new BareStream (header, std::move (file), samples), true));
}

FormatReader createAiffReader (FileStream file)
{
    if (! hasNameAt (*file, 0, "FORM") ||
        ! (hasNameAt (*file, 8, "AIFF") || hasNameAt (*file, 8, "AIFC")))
        return nullptr;

    const auto formatChunk = findChunk (*file, "COMM", true);
    const auto format = readFields<22> (*file, formatChunk);
    const auto formatSize = formatChunk.getLength() > 18 ? 22 : 18; // with an encoding or without

    // The format counts the frames, so the chunk's length is only a limit
    const auto chunk = findChunk (*file, "SSND", true);
    const juce::int64 gap = juce::ByteOrder::bigEndianInt (readFields<4> (*file, chunk).data());
    const auto samples = limitToFile (chunk + (8 + gap), *file);

    juce::MemoryOutputStream header;
    header << "FORM";
    header.writeIntBigEndian (formatSize + 28); // ends the search at the samples
    header << "AIFCCOMM";
    header.writeIntBigEndian (formatSize);
    header.write (format.data(), size_t (formatSize));
    header << "SSND";
    header.writeIntBigEndian (int (samples.getLength()));
    header.writeInt64 (0);

    FormatReader reader (juce::AiffAudioFormat().createReaderFor (
        new BareStream (header, std::move (file), samples), true));

    if (reader == nullptr || ! isPlainFrame (reader->numChannels, reader->bitsPerSample))
        return nullptr;

    return reader;
}

/** Moves behind the mark with which FLAC begins. ID3 tags and their padding may come first. */
bool findFlacMark (juce::InputStream& file)
{
    juce::uint32 lastBytes = 0;

    for (int step = 0; step < maxSearchSteps && ! file.isExhausted(); ++step)
    {
        lastBytes = lastBytes << 8 | juce::uint8 (file.readByte());

        if (lastBytes == juce::ByteOrder::bigEndianInt ("fLaC"))
            return true;

        if (lastBytes >> 8 == juce::ByteOrder::bigEndianInt ("\0ID3"))
        {
            file.readShort();
            auto length = 0;

            for (int i = 0; i < 4; ++i)
                length = length << 7 | (file.readByte() & 0x7f);

            file.setPosition (file.getPosition() + length);
        }
    }

    return false;
}

/** Returns the block with the format, and the frames behind all blocks; both empty on failure. */
std::pair<ByteRange, ByteRange> findFlacParts (juce::InputStream& file)
{
    const auto total = file.getTotalLength();
    juce::BufferedInputStream blocks (file, 512);
    ByteRange format;

    if (! findFlacMark (blocks))
        return {};

    for (int step = 0; step < maxSearchSteps && blocks.getPosition() + 4 <= total; ++step)
    {
        const auto word = juce::uint32 (blocks.readIntBigEndian());
        const auto block = ByteRange::withStartAndLength (blocks.getPosition(), word & 0xffffff);
        const auto isLast = word >> 31 != 0, isFormat = (word >> 24 & 0x7f) == 0;

        if (isFormat && format.isEmpty())
            format = block;
        if (isLast)
            return { format, { block.getEnd(), total } };

        blocks.setPosition (block.getEnd());
    }

    return {};
}

/** In place of JUCE's, which can't be stopped: a small file can hold days of silence, or damage
    that takes the decoder hours. It decodes once, so each part that is read has to follow the one
    before. */
struct BoundedFlacReader : juce::AudioFormatReader
{
    BoundedFlacReader (juce::InputStream* stream, const char* format)
        : AudioFormatReader (stream, "FLAC")
    {
        const auto fields = juce::ByteOrder::bigEndianInt64 (format + 10);
        sampleRate = double (fields >> 44);
        numChannels = unsigned (fields >> 41 & 7) + 1;
        bitsPerSample = unsigned (fields >> 36 & 31) + 1;

        // The size of the file tells nothing about the length: silence takes hardly a byte
        constexpr auto lengthLimit = juce::int64 (1) << 36;
        const auto claimed = juce::int64 (fields) & (lengthLimit - 1);
        lengthInSamples = claimed > 0 ? claimed : lengthLimit; // 0 if it was written to a pipe

        // Without a way to seek, it doesn't read again what follows each damaged frame
        if (decoder == nullptr ||
            FLAC__stream_decoder_init_stream (decoder.get(), giveBytes, nullptr, nullptr, nullptr,
                                              nullptr, takeFrame, nullptr, countError,
                                              this) != FLAC__STREAM_DECODER_INIT_STATUS_OK ||
            ! FLAC__stream_decoder_process_until_end_of_metadata (decoder.get()))
            lengthInSamples = 0;
    }

    /** Corrects the length where the file ends before it. */
    bool readSamples (int* const* channels, int numWanted, int offset, juce::int64 start,
                      int count) override
    {
        frame.resize (size_t (numWanted));

        for (int done = 0; done < count;)
        {
            if (framePosition == frame[0].size() && ! decodeFrame())
            {
                lengthInSamples = start + done;
                break;
            }

            const auto n = std::min (size_t (count - done), frame[0].size() - framePosition);

            for (size_t c = 0; c < frame.size(); ++c)
                std::copy_n (&frame[c][framePosition], n, channels[c] + offset + done);

            framePosition += n;
            done += int (n);
        }

        return ! isHopeless();
    }

private:
    bool decodeFrame()
    {
        for (auto& samples : frame)
            samples.clear();

        framePosition = 0;
        FLAC__stream_decoder_process_single (decoder.get());
        return ! frame[0].empty();
    }

    bool isHopeless() const { return numErrors > 1000; }

    static FLAC__StreamDecoderReadStatus giveBytes (const FLAC__StreamDecoder*, FLAC__byte* bytes,
                                                    size_t* size, void* context)
    {
        auto& reader = *static_cast<BoundedFlacReader*> (context);
        *size = reader.isHopeless() ? 0 : size_t (reader.input->read (bytes, int (*size)));
        return *size > 0 ? FLAC__STREAM_DECODER_READ_STATUS_CONTINUE
                         : FLAC__STREAM_DECODER_READ_STATUS_END_OF_STREAM;
    }

    static FLAC__StreamDecoderWriteStatus takeFrame (const FLAC__StreamDecoder*,
                                                     const FLAC__Frame* decoded,
                                                     const FLAC__int32* const* channels,
                                                     void* context)
    {
        auto& reader = *static_cast<BoundedFlacReader*> (context);
        const auto header = decoded->header;

        // Silence for damaged frames comes together with the next good one
        for (size_t c = 0; c < reader.frame.size(); ++c)
            for (size_t i = 0; i < header.blocksize; ++i)
                reader.frame[c].push_back (
                    c < header.channels
                        ? int (juce::uint32 (channels[c][i]) << (32 - header.bits_per_sample))
                        : 0);

        return FLAC__STREAM_DECODER_WRITE_STATUS_CONTINUE;
    }

    static void countError (const FLAC__StreamDecoder*, FLAC__StreamDecoderErrorStatus,
                            void* context)
    {
        ++static_cast<BoundedFlacReader*> (context)->numErrors;
    }

    const std::unique_ptr<FLAC__StreamDecoder, void (*) (FLAC__StreamDecoder*)> decoder {
        FLAC__stream_decoder_new(), FLAC__stream_decoder_delete
    };
    std::vector<std::vector<int>> frame; // the channels that are read
    size_t framePosition = 0;            // up to here they have been
    int numErrors = 0;
};

FormatReader createFlacReader (FileStream file)
{
    const auto [formatBlock, frames] = findFlacParts (*file);
    const auto format = readFields<34> (*file, formatBlock);

    juce::MemoryOutputStream header;
    header.write ("fLaC\x80\0\0\x22", 8);
    header.write (format.data(), format.size());

    return std::make_unique<BoundedFlacReader> (new BareStream (header, std::move (file), frames),
                                                format.data());
}
} // namespace

std::unique_ptr<juce::AudioFormatReader> createBareSoundReader (const juce::File& file)
{
    // A pipe has no size either, and its opening would wait for a writer
    if (file.isDirectory() || file.getSize() == 0)
        return nullptr;

    const auto create = file.hasFileExtension ("wav;bwf")    ? createWavReader
                        : file.hasFileExtension ("aif;aiff") ? createAiffReader
                        : file.hasFileExtension ("flac")     ? createFlacReader
                                                             : nullptr;
    auto stream = file.createInputStream();

    if (create == nullptr || stream == nullptr)
        return nullptr;

    auto reader = create (std::move (stream));

    if (reader == nullptr || ! (reader->sampleRate > 0) ||
        (reader->usesFloatingPointData && reader->bitsPerSample != 32))
        return nullptr;

    return reader;
}
