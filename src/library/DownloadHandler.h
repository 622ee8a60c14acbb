#pragma once

#include "core/Service.h"
#include "resources/DownloadList.h"

#include <atomic>
#include <optional>

struct Database;

/** Knows which of the factory's sounds there are, and which of them can be had: those on the
    disk, and those that the plug-in carries, which are unpacked when they are needed. Any thread.
 */
struct DownloadHandler : DownloadList, Service
{
    static constexpr int minimumSize = 10240; // a smaller file is a download that broke off

    DownloadHandler (Database& library, const juce::File& dataFolder)
        : database (library),
          folder (dataFolder)
    {
    }

    std::vector<DownloadableFile> getFilesOfKind (const juce::String& kind) override;
    int countDownloaded (const juce::String& kind) override;
    bool isDownloaded (const DownloadableFile&) override;

    /** Empty for an unknown kind, and for a path that leads out of its folder. */
    juce::File getLocalFile (const DownloadableFile&) const;

    /** Makes the files pending again that are missing or broken, unless the plug-in carries them.
     */
    void verifyDownloadedFiles();

    std::optional<DownloadableFile> getNextPendingDownload();
    int countPendingDownloads();

    bool setDownloaded (const DownloadableFile&, bool downloaded);

    std::atomic<bool> hasVerified { false };

private:
    bool isCarried (const DownloadableFile&) const;

    Database& database;
    const juce::File folder;
};
