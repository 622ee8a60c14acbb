/*
 * Finds files of the data folder in the zip archive that lies in memory, and writes single entries
 * of it to the disk. A lookup turns a path below the data folder into the index of an entry.
 * restoreIfMissing then unpacks that entry inside callAlone; unpackEntry takes no lock by itself.
 */
#include "resources/FactoryArchive.h"

#include "core/SafeFile.h"
#include "resources/DownloadList.h"
#include "resources/EmbeddedFiles.h"

#include <mutex>

namespace
{
/** -1 when the archive doesn't have the file. */
int findArchiveIndex (const juce::File& file, const juce::File& dataFolder)
{
    // Listed once, in the order of the archive, so that a position in this list is also the index
    // that unpackEntry takes.
    static const auto names = [] {
        const auto archive = openFactoryArchive();
        juce::StringArray all;

        for (int i = 0; i < archive.getNumEntries(); ++i)
            all.add (archive.getEntry (i)->filename);

        return all;
    }();

    return file.isAChildOf (dataFolder)
               ? names.indexOf (file.getRelativePathFrom (dataFolder).replaceCharacter ('\\', '/'))
               : -1;
}
} // namespace

juce::ZipFile openFactoryArchive()
{
    return { new juce::MemoryInputStream (presets_zip.data, size_t (presets_zip.size), false),
             true };
}

bool unpackEntry (juce::ZipFile& archive, int index, const juce::File& dataFolder)
{
    const auto* entry = archive.getEntry (index);

    // Files appear whole or not at all, so what an earlier attempt has left is good
    const auto target = getFileInside (dataFolder, entry->filename);

    // The size alone decides: a file of the right length is not compared with the entry.
    if (target.existsAsFile() && target.getSize() == entry->uncompressedSize)
        return true;

    const std::unique_ptr<juce::InputStream> stream (archive.createStreamForEntry (index));
    juce::MemoryBlock bytes;

    // An entry that yields fewer or more bytes than the archive states is never written.
    return stream != nullptr &&
           juce::int64 (stream->readIntoMemoryBlock (bytes)) == entry->uncompressedSize &&
           writeFileSafely (target, bytes.getData(), bytes.getSize());
}

void callAlone (const juce::File& dataFolder, const std::function<void()>& work)
{
    constexpr int maxMilliseconds = 30000;

    static std::mutex threads; // not on every system does the other lock keep them apart
    const std::lock_guard threadsWait (threads);
    juce::InterProcessLock processes (dataFolder.getChildFile ("presets.lock").getFullPathName());

    // If the folder can't be made or another process keeps the lock for 30 seconds, the work is
    // left out and the caller isn't told. The work must not call callAlone itself, for the mutex
    // can't be locked twice by one thread.
    if (dataFolder.createDirectory().wasOk() && processes.enter (maxMilliseconds))
        work();
}

bool isFactoryFile (const juce::File& file, const juce::File& dataFolder)
{
    return findArchiveIndex (file, dataFolder) >= 0;
}

juce::File restoreIfMissing (const juce::File& file, const juce::File& dataFolder)
{
    // The size is 0 for a missing file as well as for an empty one.
    if (file == juce::File() || file.getSize() > 0)
        return file;

    if (const auto index = findArchiveIndex (file, dataFolder); index >= 0)
        callAlone (dataFolder, [&] {
            auto archive = openFactoryArchive();
            unpackEntry (archive, index, dataFolder);
        });

    // Returned even when unpacking has failed, so the file may still be missing.
    return file;
}
