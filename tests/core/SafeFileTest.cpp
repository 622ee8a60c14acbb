/*
 * Checks that writing a file either replaces it as a whole or reports failure and leaves the old
 * one as it was, with no second file left in the folder.
 */
#include "core/SafeFile.h"

#include "resources/TestFiles.h"

#include <gtest/gtest.h>

#if JUCE_LINUX
#include <csignal>
#include <sys/resource.h>
#endif

TEST (SafeFile, replacesFilesButNoFolders)
{
    const TestFolder folder;
    const auto file = folder / "new/\xe6\xb3\xa2.txt";

    // Each text is shorter than the one before, so the end of an older one would show if it
    // weren't cut off. The first write also has to create the folder.
    for (const auto* text : { "a longer text\n", "short", "" })
    {
        EXPECT_TRUE (writeFileSafely (file, text));
        EXPECT_EQ (file.loadFileAsString(), text);
    }

    EXPECT_EQ (file.getParentDirectory().getNumberOfChildFiles (juce::File::findFiles), 1);
    (folder / "empty").createDirectory();

    for (const auto& impossible : { folder / "empty", file.getChildFile ("below"), juce::File() })
        EXPECT_FALSE (writeFileSafely (impossible, "text"));
}

#if JUCE_LINUX
TEST (SafeFile, keepsTheOldFileWhenTheDiskIsFull)
{
    const TestFolder folder;
    const auto file = folder / "file";
    writeFileSafely (file, "old");

    // The smaller one stays in the stream's buffer until the end
    for (const size_t size : { 1000u, 100000u })
    {
        rlimit usual;
        getrlimit (RLIMIT_FSIZE, &usual);
        // Only the soft limit falls, to 100 bytes, less than either size; with the hard limit
        // kept, it can be raised again.
        const rlimit full { 100, usual.rlim_max };
        // Writing beyond the limit raises SIGXFSZ, which by default ends the process. Ignored, it
        // lets the write fail with an error.
        const auto usualHandler = std::signal (SIGXFSZ, SIG_IGN);
        setrlimit (RLIMIT_FSIZE, &full);
        const auto isWritten = writeFileSafely (file, std::string (size, 'x').data(), size);
        setrlimit (RLIMIT_FSIZE, &usual);
        std::signal (SIGXFSZ, usualHandler);

        EXPECT_FALSE (isWritten);
        EXPECT_EQ (file.loadFileAsString(), "old");
        EXPECT_EQ (folder.path.getNumberOfChildFiles (juce::File::findFiles), 1);
    }
}
#endif
