/*
 * Wraps the plug-in's document in a preset file's header, and finds it again in files of either
 * layout. Reading takes the whole stream into memory, searches it for a document and passes that
 * to the transmitter; a file without one takes the same way out, as a result with an error.
 */
#include "library/PresetFile.h"

#include "pluginstate/OldDocuments.h"
#include "texts/Texts.h"

namespace
{
/** The document in a preset file; empty when there is none. */
juce::MemoryBlock findDocument (const juce::MemoryBlock& file)
{
    const auto readInt = [&file] (size_t offset) {
        return juce::int64 (juce::ByteOrder::bigEndianInt (file.begin() + offset));
    };

    // Keeps the reads of both size fields inside the file, and the subtraction of the start below
    // from wrapping around.
    if (file.getSize() <= 169)
        return {};

    for (const size_t sizeOffset : { 156u, 56u }) // of a bank, and of a single program
    {
        const auto start = sizeOffset + 4;
        const auto size = readInt (sizeOffset);

        // The field at 4 counts all bytes behind itself, so both sizes must agree. For a document
        // of 100 bytes in a bank it holds 252, and 252 - 156 + 4 = 100.
        if (size != readInt (4) - juce::int64 (sizeOffset) + 4 ||
            size > juce::int64 (file.getSize() - start))
            continue;

        const auto* const chunk = file.begin() + start;

        if (looksLikeStoredTree (chunk, size_t (size)) ||
            readLegacyChunk (chunk, size_t (size)).isValid())
            return { chunk, size_t (size) };
    }

    return {};
}
} // namespace

void writeFxpProgram (PluginState& state, juce::OutputStream& stream, const SaveOptions& options)
{
    juce::MemoryBlock document;
    PluginStateTransmitter::save (state, document, options);
    const auto size = int (document.getSize());

    stream.write ("CcnK", 4);
    stream.writeIntBigEndian (size + presetFileHeaderSize - 8);
    stream.write ("FBCh", 4);
    stream.writeIntBigEndian (1); // version of the format
    stream.writeIntBigEndian (JucePlugin_PluginCode);
    stream.writeIntBigEndian (JucePlugin_VersionCode);
    stream.writeIntBigEndian (1); // programs
    // After 28 bytes of fields, these 128 bring the size to offset 156, where findDocument() looks
    // for it.
    stream.writeRepeatedByte (0, 128);
    stream.writeIntBigEndian (size);
    stream.write (document.getData(), document.getSize());
}

bool readFxpProgram (const PluginStateTransmitter& transmitter, juce::InputStream& stream,
                     const juce::String& programName)
{
    juce::MemoryBlock file;
    stream.readIntoMemoryBlock (file);
    const auto document = findDocument (file);

    if (document.isEmpty())
    {
        LoadResult failure;
        failure.errors.add (Texts::getInstance().errorPresetFailedToLoadBinaryData.value());
        return transmitter.applyResult (std::move (failure));
    }

    LoadInput input;
    input.data = document.getData();
    input.size = document.getSize();
    input.programName = programName;
    input.requester = LoadingRequester::PresetManager;
    return transmitter.applyResult (transmitter.load (input));
}
