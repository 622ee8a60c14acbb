/*
 * Writes a value tree in four byte forms and reads them back from data that may be damaged. The
 * form is recognised by its first bytes; packed data is unpacked up to a fixed size and goes
 * through read once more. Before JUCE builds a tree, StoredTreeCheck walks the same bytes and
 * refuses whatever exceeds its limits. The caller gets no result when no form matches, unpacks as
 * false when unpacking yields nothing, and an invalid tree when the content is refused.
 */
#include "statemodel/StoredTree.h"

#include "definitions/StoredNames.h"

#include <set>
#include <string_view>

namespace
{
using Bytes = std::string_view;

// The markers with the zero byte that follows them
constexpr Bytes zipMagic { StoredNames::zippedMarker, 6 };
constexpr Bytes zipFileMagic { StoredNames::zipFileMarker, 10 };
constexpr const char* zipEntry = "data";

constexpr int maxUnpackedSize = 32 * 1024 * 1024;

// No colon: for an attribute named "base64:...", JUCE takes as much memory as its value claims
constexpr const char* xmlNameCharacters =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-.";

bool beginsWith (Bytes bytes, Bytes magic) { return bytes.substr (0, magic.size()) == magic; }

/** Follows a stored tree without building it. JUCE's readers believe what they read: a few damaged
    bytes could keep them busy for minutes or overflow the stack. */
struct StoredTreeCheck
{
    // Many times what a document needs. Each name is kept in a list that is slow to grow.
    static constexpr int maxDepth = 24;
    static constexpr size_t maxNames = 1000, maxNameSize = 48;

    // Members are searched one by one. The longest list, of the oldest documents, has 7,800.
    static constexpr int maxChildren = 10000;

    // A document whose waves all have the most points has 173,000 elements
    static constexpr int maxElements = 200000, maxValues = 2 * maxElements;
    static constexpr int maxValuesOfElement = 32, maxValueSize = 64 * 1024;
    static constexpr int maxEntities = 4000; // each has the parser measure the text again

    // Follows the layout of name, properties and children. The root has depth 0, so 25 levels
    // pass. A failed readCount gives 0 and just ends its loop, which is why the result is isSound
    // and not simply true.
    bool checkBinary (int depth = 0)
    {
        if (depth > maxDepth || ! countElement() || ! skipText())
            return false;

        for (auto numProperties = readCount(); --numProperties >= 0;)
            if (! skipText() || ! checkValue (depth))
                return false;

        // The index runs down from the count: 10,000 children start at 9,999 and pass, 10,001 are
        // refused before the first is read.
        for (auto numChildren = readCount(); --numChildren >= 0;)
            if (numChildren >= maxChildren || ! checkBinary (depth + 1))
                return false;

        return isSound;
    }

    /** Allows elements and attributes alone, after the declaration: what the parser forgives could
        hide how deep the elements are nested. */
    bool checkXml()
    {
        if (! juce::CharPointer_UTF8::isValidString (bytes.data(), int (bytes.size())))
            return false;

        // isXml has already found the end of the declaration and an opening root behind it, so
        // depth cannot fall below 0.
        bytes.remove_prefix (bytes.find ("?>") + 2);
        int numSiblings[maxDepth + 2] = {}; // so far, at each depth

        for (int depth = 0; depth <= maxDepth;)
        {
            skipAll (" \t\r\n");
            const auto closes = take ("</");

            if (! (closes || take ("<")) || ! skipXmlName() || ! (closes || countElement()))
                return false;
            if (! closes && ++numSiblings[depth] > maxChildren)
                return false;
            while (! closes && skipAttribute())
                ;

            numSiblings[depth + 1] = 0;

            // An opening root, an empty child and the closing root take depth from 0 to 1, leave
            // it at 1 and bring it back to 0, which ends the walk.
            if (take (">"))
                depth += closes ? -1 : 1;
            else if (closes || ! take ("/>"))
                return false;
            if (depth == 0)
                return isSound;
        }

        return false;
    }

private:
    // Once false, isSound stays false, and since skip returns it, take fails from then on as well.
    bool require (bool condition) { return isSound = isSound && condition; }

    bool countElement()
    {
        numValuesOfElement = 0;
        return require (++numElements <= maxElements);
    }

    bool countValue (size_t size)
    {
        // An attribute without a closing quote arrives with the size npos and fails the last
        // condition. The items of an array count as values of their element too.
        return require (++numValues <= maxValues && ++numValuesOfElement <= maxValuesOfElement &&
                        size <= maxValueSize);
    }

    bool checkValue (int depth)
    {
        constexpr size_t arrayMarker = 7;
        constexpr int numberSizes[] = { 0, 5, 1, 1, 9, 0, 9 }; // with the marker
        const auto size = readCount();

        // readCount also gives 0 when it fails, so isSound tells an empty value from a broken one.
        if (! countValue (size_t (size)) || size == 0)
            return isSound;

        const auto marker = size_t (juce::uint8 (bytes.front()));

        // The reader takes a number at its own size, whatever size is told
        if (marker < std::size (numberSizes) && numberSizes[marker] > 0 &&
            numberSizes[marker] != size)
            return false;
        if (marker != arrayMarker)
            return skip (size);
        // Arrays share the depth limit with elements. Their items are followed by their own sizes,
        // not by the one told for the array.
        if (depth > maxDepth || ! skip (1))
            return false;

        for (auto length = readCount(); --length >= 0;)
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
            // The first byte tells how many follow, the lowest first: 2, 0x10, 0x27 gives 0x2710,
            // or 10,000. The bound on i keeps the loop within the data, and skip then refuses a
            // number that is cut short.
            juce::uint32 number = 0;
            for (size_t i = numBytes; i > 0 && i < bytes.size(); --i)
                number = number << 8 | juce::uint8 (bytes[i]);
            isSound = skip (int (numBytes + 1)) && number <= bytes.size();
            count = int (number);
        }

        return isSound ? count : 0;
    }

    bool skipText() { return skipName (bytes.find ('\0')) && skip (1); }

    bool skipXmlName() { return skipName (bytes.find_first_not_of (xmlNameCharacters)); }

    bool skipAttribute()
    {
        skipAll (" \t\r\n");

        if (! skipXmlName() || ! take ("=\"") || ! countValue (bytes.find ('"')))
            return false;

        // Up to the closing quote, each ampersand has to begin an entity that ends with a
        // semicolon. Their number is limited for the whole text, not for one value.
        for (skipUntil ("\"&"); take ("&"); skipUntil ("\"&"))
        {
            take ("#");
            skipAll (xmlNameCharacters);

            if (! require (take (";") && ++numEntities <= maxEntities))
                return false;
        }

        return take ("\"");
    }

    bool skipName (size_t length)
    {
        // Leaves isSound alone, because an empty name is how the loop over an element's attributes
        // normally ends.
        if (length == 0 || length > maxNameSize)
            return false;

        names.insert (bytes.substr (0, length));
        return names.size() <= maxNames && skip (int (length));
    }

    void skipAll (const char* characters)
    {
        bytes.remove_prefix (std::min (bytes.find_first_not_of (characters), bytes.size()));
    }

    void skipUntil (const char* characters)
    {
        bytes.remove_prefix (std::min (bytes.find_first_of (characters), bytes.size()));
    }

    bool take (Bytes expected)
    {
        return beginsWith (bytes, expected) && skip (int (expected.size()));
    }

    bool skip (int count)
    {
        // A negative count becomes a huge one here and is refused.
        if (size_t (count) > bytes.size())
            isSound = false;
        else
            bytes.remove_prefix (size_t (count));
        return isSound;
    }

public:
    // Public and first, so that StoredTreeCheck { bytes } can fill it. The names are views into
    // this data, and the counters are not reset, so each text needs a new check.
    Bytes bytes;
    std::set<Bytes> names {};
    bool isSound = true;
    int numElements = 0, numValues = 0, numValuesOfElement = 0, numEntities = 0;
};

juce::ValueTree readBinary (Bytes bytes)
{
    if (! StoredTreeCheck { bytes }.checkBinary())
        return {};
    return juce::ValueTree::readFromData (bytes.data(), bytes.size());
}

juce::ValueTree readXml (Bytes text)
{
    if (! StoredTreeCheck { text }.checkXml())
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
    // Without a declaration end, npos + 2 wraps round to 1, so start means something only together
    // with the test of declarationEnd below.
    const auto start = text.find_first_not_of (" \t\r\n", declarationEnd + 2);
    return declarationEnd != Bytes::npos && start != Bytes::npos &&
           beginsWith (text.substr (start), root);
}

/** Empty when there is nothing to read, or more than any document holds. */
juce::MemoryBlock unpack (juce::InputStream& stream)
{
    juce::MemoryBlock unpacked;
    // One byte beyond the limit is enough to show that there is too much, without unpacking the
    // rest.
    stream.readIntoMemoryBlock (unpacked, maxUnpackedSize + 1);
    return unpacked.getSize() <= maxUnpackedSize ? unpacked : juce::MemoryBlock();
}

juce::MemoryBlock unpackZip (Bytes bytes)
{
    juce::MemoryInputStream compressed (bytes.data(), bytes.size(), false);
    juce::GZIPDecompressorInputStream stream (compressed);
    return unpack (stream);
}

/** JUCE takes the names in an archive's directory for UTF-8, whatever they are. */
bool hasDamagedName (Bytes archive)
{
    constexpr size_t entrySize = 46;
    const auto end = archive.rfind ("PK\5\6");
    const auto sizeAt = [&] (size_t i) { return juce::ByteOrder::littleEndianShort (&archive[i]); };

    if (end == Bytes::npos || end + 20 > archive.size())
        return false; // there is no directory

    // Offset 16 of the end record tells where the directory starts. An entry has 46 fixed bytes,
    // then its name, extra field and comment: a name of 4 bytes and nothing else moves on by 50.
    // As a step is at least 46, the loop ends.
    for (size_t entry = juce::ByteOrder::littleEndianInt (&archive[end + 16]);
         entry + entrySize <= end;)
    {
        const auto name = archive.substr (entry + entrySize, sizeAt (entry + 28));

        if (! juce::CharPointer_UTF8::isValidString (name.data(), int (name.size())))
            return true;

        entry += entrySize + name.size() + sizeAt (entry + 30) + sizeAt (entry + 32);
    }

    return false;
}

juce::MemoryBlock unpackZipFile (Bytes bytes)
{
    // Has to come before the ZipFile, whose constructor reads the names.
    if (hasDamagedName (bytes))
        return {};

    juce::MemoryInputStream archive (bytes.data(), bytes.size(), false);
    juce::ZipFile zip (archive);
    // A missing entry has the index -1, for which JUCE gives no stream.
    const std::unique_ptr<juce::InputStream> stream (
        zip.createStreamForEntry (zip.getIndexOfFileName (zipEntry)));
    return stream == nullptr ? juce::MemoryBlock() : unpack (*stream);
}

std::optional<StoredTree> read (Bytes bytes, const juce::Identifier& rootType, bool mayBePacked)
{
    const auto type = rootType.toString().toStdString();

    // The comparison includes the zero byte after the type, so a longer type name with the same
    // beginning does not match.
    if (beginsWith (bytes, { type.c_str(), type.size() + 1 }))
        return StoredTree { readBinary (bytes) };
    if (isXml (bytes, rootType))
        return StoredTree { readXml (bytes) };

    const auto isZip = beginsWith (bytes, zipMagic);

    // The second pass comes with mayBePacked false, so a packed form inside a packed form gives no
    // result and the recursion ends after one level.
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
    // Here true means append. The destination has its final size only when the stream is
    // destroyed.
    juce::MemoryOutputStream stream (destination, true);
    const auto xmlFormat = juce::XmlElement::TextFormat();

    switch (format)
    {
        case StoredTreeFormat::Binary:
            tree.writeToStream (stream);
            break;

        case StoredTreeFormat::ZippedBinary: {
            stream.write (zipMagic.data(), zipMagic.size());
            // Its destructor writes what is still to be compressed, so it has to go before the
            // outer stream does.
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
    // Empty data already fails the check at the first name, so a stream that unpacks to nothing,
    // or to too much, ends in an invalid tree.
    return readBinary ({ unpacked.begin(), unpacked.getSize() });
}

bool looksLikeStoredTree (const void* data, size_t size)
{
    const Bytes bytes { static_cast<const char*> (data), size };
    // The markers are compared without their zero byte, so this accepts more than read does. An
    // uncompressed binary tree begins with its root type instead of a marker and is not
    // recognised.
    return beginsWith (bytes, StoredNames::zippedMarker) ||
           beginsWith (bytes, StoredNames::zipFileMarker) ||
           beginsWith (bytes, StoredNames::xmlMarker);
}
