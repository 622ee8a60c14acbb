#include "statemodel/StoredTree.h"

#include "definitions/StoredNames.h"

#include <string_view>

namespace
{
using Bytes = std::string_view;

// The markers with the zero byte that follows them
constexpr Bytes zipMagic { StoredNames::zippedMarker, 6 };
constexpr Bytes zipFileMagic { StoredNames::zipFileMarker, 10 };
constexpr const char* zipEntry = "data";

constexpr int maxDepth = 64; // many times what a document needs
constexpr int maxUnpackedSize = 64 * 1024 * 1024;

bool beginsWith (Bytes bytes, Bytes magic) { return bytes.substr (0, magic.size()) == magic; }

/** Follows the binary form of a tree without building it. JUCE's reader believes the counts that it
    finds: a few damaged bytes could keep it busy for minutes or overflow the stack. */
struct BinaryTreeCheck
{
    bool checkTree (int depth)
    {
        if (depth > maxDepth || ! skipText())
            return false;

        for (auto numProperties = readCount(); --numProperties >= 0;)
            if (! skipText() || ! checkValue (depth))
                return false;

        for (auto numChildren = readCount(); --numChildren >= 0;)
            if (! checkTree (depth + 1))
                return false;

        return isSound;
    }

    bool checkValue (int depth)
    {
        constexpr char arrayMarker = 7;
        const auto size = readCount();

        if (size == 0)
            return isSound;
        if (bytes.front() != arrayMarker)
            return skip (size);
        if (depth > maxDepth || ! skip (1))
            return false;

        for (auto numElements = readCount(); --numElements >= 0;)
            if (! checkValue (depth + 1))
                return false;

        return isSound;
    }

    /** A count of things that take a byte each at least. */
    int readCount()
    {
        int count = 0;

        if (bytes.empty())
            isSound = false;
        else if (const auto numBytes = size_t (juce::uint8 (bytes.front())); numBytes > 4)
            isSound = false; // also for negative counts
        else
        {
            juce::uint32 number = 0;
            for (size_t i = numBytes; i > 0 && i < bytes.size(); --i)
                number = number << 8 | juce::uint8 (bytes[i]);
            isSound = skip (int (numBytes + 1)) && number <= bytes.size();
            count = int (number);
        }

        return isSound ? count : 0;
    }

    bool skipText()
    {
        const auto length = bytes.find ('\0');
        return length != 0 && length != Bytes::npos && skip (int (length) + 1);
    }

    bool skip (int count)
    {
        if (size_t (count) > bytes.size())
            isSound = false;
        else
            bytes.remove_prefix (size_t (count));
        return isSound;
    }

    Bytes bytes;
    bool isSound = true;
};

juce::ValueTree readBinary (Bytes bytes)
{
    if (! BinaryTreeCheck { bytes }.checkTree (0))
        return {};
    return juce::ValueTree::readFromData (bytes.data(), bytes.size());
}

/** Whether the elements of an XML text are nested no deeper than the parser's stack can take. */
bool hasSoundDepth (Bytes text)
{
    int depth = 0;
    char quote = 0;

    for (size_t i = 0; i + 1 < text.size(); ++i)
    {
        const auto c = text[i], next = text[i + 1];

        if (quote != 0)
            quote = c == quote ? char (0) : quote;
        else if (c == '<' && next == '/')
            --depth;
        else if (c == '<' && next != '?' && next != '!' && ++depth > maxDepth)
            return false;
        else if (c == '/' && next == '>')
            --depth;
        else if (depth > 0 && (c == '"' || c == '\''))
            quote = c;
    }

    return true;
}

juce::ValueTree readXml (Bytes text)
{
    if (! hasSoundDepth (text))
        return {};
    return juce::ValueTree::fromXml (juce::String::fromUTF8 (text.data(), int (text.size())));
}

/** The root must be the first element after the declaration. */
bool isXml (Bytes text, const juce::Identifier& rootType)
{
    const auto root = "<" + rootType.toString().toStdString() + " ";

    if (text.size() < root.size() + 200 || ! beginsWith (text, StoredNames::xmlMarker))
        return false;

    const auto declarationEnd = text.find ("?>");
    const auto start = text.find_first_not_of (" \t\r\n", declarationEnd + 2);
    return declarationEnd != Bytes::npos && start != Bytes::npos &&
           beginsWith (text.substr (start), root);
}

/** Empty when there is nothing to read, or more than any document holds. */
juce::MemoryBlock unpack (juce::InputStream& stream)
{
    juce::MemoryBlock unpacked;
    stream.readIntoMemoryBlock (unpacked, maxUnpackedSize + 1);
    return unpacked.getSize() <= maxUnpackedSize ? unpacked : juce::MemoryBlock();
}

juce::MemoryBlock unpackZip (Bytes bytes)
{
    juce::MemoryInputStream compressed (bytes.data(), bytes.size(), false);
    juce::GZIPDecompressorInputStream stream (compressed);
    return unpack (stream);
}

juce::MemoryBlock unpackZipFile (Bytes bytes)
{
    juce::MemoryInputStream archive (bytes.data(), bytes.size(), false);
    juce::ZipFile zip (archive);
    const std::unique_ptr<juce::InputStream> stream (
        zip.createStreamForEntry (zip.getIndexOfFileName (zipEntry)));
    return stream == nullptr ? juce::MemoryBlock() : unpack (*stream);
}

std::optional<StoredTree> read (Bytes bytes, const juce::Identifier& rootType, bool mayBePacked)
{
    const auto type = rootType.toString().toStdString();

    if (beginsWith (bytes, { type.c_str(), type.size() + 1 }))
        return StoredTree { readBinary (bytes) };
    if (isXml (bytes, rootType))
        return StoredTree { readXml (bytes) };

    const auto isZip = beginsWith (bytes, zipMagic);

    if (! mayBePacked || ! (isZip || beginsWith (bytes, zipFileMagic)))
        return {};

    const auto unpacked = isZip ? unpackZip (bytes.substr (zipMagic.size()))
                                : unpackZipFile (bytes.substr (zipFileMagic.size()));

    if (unpacked.isEmpty())
        return StoredTree { {}, false };

    return read ({ unpacked.begin(), unpacked.getSize() }, rootType, false);
}
} // namespace

void writeStoredTree (const juce::ValueTree& tree, StoredTreeFormat format,
                      juce::MemoryBlock& destination)
{
    juce::MemoryOutputStream stream (destination, true);
    const auto xmlFormat = juce::XmlElement::TextFormat();

    switch (format)
    {
        case StoredTreeFormat::Binary:
            tree.writeToStream (stream);
            break;

        case StoredTreeFormat::ZippedBinary: {
            stream.write (zipMagic.data(), zipMagic.size());
            juce::GZIPCompressorOutputStream compressor (stream);
            tree.writeToStream (compressor);
            break;
        }

        case StoredTreeFormat::Xml:
            tree.createXml()->writeTo (stream, xmlFormat);
            break;

        case StoredTreeFormat::ZippedXml: {
            stream.write (zipFileMagic.data(), zipFileMagic.size());
            auto xml = std::make_unique<juce::MemoryOutputStream>();
            tree.createXml()->writeTo (*xml, xmlFormat);
            juce::ZipFile::Builder builder;
            builder.addEntry (new juce::MemoryInputStream (xml->getMemoryBlock(), true), 9,
                              zipEntry, juce::Time::getCurrentTime());
            builder.writeToStream (stream, nullptr);
            break;
        }
    }
}

std::optional<StoredTree> readStoredTree (const void* data, size_t size,
                                          const juce::Identifier& rootType)
{
    return read ({ static_cast<const char*> (data), size }, rootType, true);
}

juce::ValueTree readCompressedTree (juce::InputStream& stream)
{
    juce::GZIPDecompressorInputStream decompressor (stream);
    const auto unpacked = unpack (decompressor);
    return readBinary ({ unpacked.begin(), unpacked.getSize() });
}

bool looksLikeStoredTree (const void* data, size_t size)
{
    const Bytes bytes { static_cast<const char*> (data), size };
    return beginsWith (bytes, StoredNames::zippedMarker) ||
           beginsWith (bytes, StoredNames::zipFileMarker) ||
           beginsWith (bytes, StoredNames::xmlMarker);
}
