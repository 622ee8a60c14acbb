#pragma once

#include "resources/FolderChangeSource.h"

#include <juce_events/juce_events.h>

/** Tells on the message thread that something in a folder has changed, not what. Changes that come
    quickly are told once. */
struct FileSystemWatcher : private juce::Thread, private juce::AsyncUpdater
{
    using Listener = std::function<void (size_t folderIndex)>;

    FileSystemWatcher (const std::vector<juce::File>& folders, Listener);
    ~FileSystemWatcher() override;

private:
    void run() override;
    void handleAsyncUpdate() override;

    FolderChangeSource source;
    const Listener listener;
    std::atomic<uint64_t> changedFolders { 0 };
};
