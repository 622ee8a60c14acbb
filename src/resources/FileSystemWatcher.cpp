/*
 * A thread of its own sleeps in the change source and gathers changed folders as bits; the message
 * thread then calls the listener once for each bit.
 */
#include "resources/FileSystemWatcher.h"

FileSystemWatcher::FileSystemWatcher (const std::vector<juce::File>& folders, Listener function)
    : juce::Thread ("FileSystemWatcher"),
      source (folders),
      listener (std::move (function))
{
    jassert (folders.size() <= FolderChangeSource::maxFolders);
    startThread();
}

FileSystemWatcher::~FileSystemWatcher()
{
    signalThreadShouldExit();
    // The wait has no time limit, so without this the thread would never see that it should exit.
    source.wake();
    waitForThreadToExit (-1);
    // Only after the thread has ended, for until then it could trigger another update.
    cancelPendingUpdate();
}

void FileSystemWatcher::run()
{
    while (! threadShouldExit())
    {
        if (const auto changed = source.wait(); changed.any())
        {
            changedFolders |= changed.to_ullong();
            triggerAsyncUpdate();
        }
    }
}

void FileSystemWatcher::handleAsyncUpdate()
{
    // Taken and cleared in one step: a bit that the thread sets later brings another update.
    const FolderChangeSource::Folders changed (changedFolders.exchange (0));

    for (size_t i = 0; i < changed.size(); ++i)
        if (changed[i])
            listener (i);
}
