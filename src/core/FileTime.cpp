/*
 * Reads a file's last write time from JUCE on Windows and from stat() elsewhere.
 */
#include "core/FileTime.h"

#if ! JUCE_WINDOWS
#include <sys/stat.h>
#endif

juce::int64 lastWriteMilliseconds (const juce::File& file)
{
#if JUCE_WINDOWS
    return file.getLastModificationTime().toMilliseconds();
#else
    struct stat status;

    if (stat (file.getFullPathName().toRawUTF8(), &status) != 0)
        return 0;
    // 5 s and 250000000 ns give 5250.
    return juce::int64 (status.st_mtim.tv_sec) * 1000 + status.st_mtim.tv_nsec / 1000000;
#endif
}
