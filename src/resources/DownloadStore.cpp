/*
 * Keeps blocks under names made from their contents, so equal blocks share one file. Storing
 * hashes the block first and writes only when no file of the right size lies at the path that the
 * name gives. Fetching goes through the factory archive, which can bring back a file that is
 * missing or empty.
 */
#include "resources/DownloadStore.h"

#include "core/Base64.h"
#include "core/SafeFile.h"
#include "resources/FactoryArchive.h"

#include <juce_cryptography/juce_cryptography.h>

juce::File getDownloadCacheFile (const juce::File& folder, const juce::String& name)
{
    if (name.length() < 2 || ! name.containsOnly ("0123456789abcdef"))
        return {};

    // The end of JUCE's substring is an index, not a length: "3fa2" lies at 3/f/3fa2.dat. A name
    // needs two digits to give both folders.
    return folder.getChildFile (name.substring (0, 1))
        .getChildFile (name.substring (1, 2))
        .getChildFile (name + ".dat");
}

juce::File fetchFromDownloadCache (const juce::File& folder, const juce::String& name)
{
    return restoreIfMissing (getDownloadCacheFile (folder, name), folder);
}

juce::String storeInDownloadCache (const juce::MemoryBlock& block, const juce::File& folder)
{
    const auto name = md5Hex (block);
    const auto file = getDownloadCacheFile (folder, name);

    // Earlier versions of the program have left files that were cut short
    const auto isStored = [&] {
        return file.existsAsFile() && file.getSize() == juce::int64 (block.getSize());
    };

    // A write fails while somebody else, who has just stored the same, reads the file
    return isStored() || writeFileSafely (file, block.getData(), block.getSize()) || isStored()
               ? name
               : juce::String();
}

juce::String md5Hex (const juce::MemoryBlock& block)
{
    return juce::MD5 (base64Encode (block.getData(), block.getSize()).toUTF8()).toHexString();
}

juce::MemoryBlock md5Digest (const juce::String& text)
{
    return juce::MD5 (text.toUTF8()).getRawChecksumData();
}
