#include "core/SafeFile.h"

bool writeFileSafely (const juce::File& file, const void* data, size_t size)
{
    if (file == juce::File() || file.isDirectory())
        return false;

    // This also fails when another thread has just made the folder. The stream will tell.
    file.getParentDirectory().createDirectory();

    const juce::TemporaryFile newFile (file, juce::TemporaryFile::useHiddenFile);

    {
        juce::FileOutputStream stream (newFile.getFile());

        if (! stream.openedOk() || (size > 0 && ! stream.write (data, size)))
            return false;

        stream.flush();

        if (stream.getStatus().failed())
            return false;
    }

    // When the disk takes only a part of the stream's buffer, the status doesn't say so
    return newFile.getFile().getSize() == juce::int64 (size) &&
           newFile.overwriteTargetFileWithTemporary();
}

bool writeFileSafely (const juce::File& file, const juce::String& text)
{
    return writeFileSafely (file, text.toRawUTF8(), text.getNumBytesAsUTF8());
}
