#pragma once

#include <bitset>
#include <juce_core/juce_core.h>

/** The operating system's reports that items directly in some folders have come, gone or changed.
    A folder that is missing or gets deleted reports no more. */
struct FolderChangeSource
{
    static constexpr size_t maxFolders = 62; // Windows waits for few things at a time
    using Folders = std::bitset<maxFolders>;

    explicit FolderChangeSource (const std::vector<juce::File>& folders);
    ~FolderChangeSource();

    /** Sleeps until there are reports, and says of which folders; that may be none. */
    Folders wait();

    /** From another thread: the wait ends, and so does every later one. */
    void wake();

private:
#if JUCE_WINDOWS
    void* wakeEvent;
    std::vector<void*> watches; // by folder
#else
    int wakeEvent, reports;
    std::vector<int> watches; // by folder
#endif

    JUCE_DECLARE_NON_COPYABLE (FolderChangeSource)
};
