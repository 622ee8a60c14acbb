#pragma once

#include "definitions/ProductInfo.h"

#include <vector>

/** A factory sound. The plug-in carries it, or the library's sync fetches it. */
struct DownloadableFile
{
    juce::String kind; // "noise" or "reverb"
    juce::String path; // below the folder of its kind, with "/" between folders
    bool downloaded = false;
};

/** What the library knows of the factory sounds. When it can't tell, there are none. */
struct DownloadList
{
    virtual ~DownloadList() = default;

    virtual std::vector<DownloadableFile> getFilesOfKind (const juce::String& kind) = 0;
    virtual int countDownloaded (const juce::String& kind) = 0;
    virtual bool isDownloaded (const DownloadableFile& file) = 0;
};

/** Where the factory sounds of a kind go; empty for an unknown kind. */
juce::File getDownloadFolder (const juce::String& kind,
                              const juce::File& dataFolder = getAppDataFolder());

/** The item at a path that may come from anywhere, with "/" between its folders. Empty when the
    path could lead out of the folder or names far more folders than any sound lies in. */
juce::File getFileInside (const juce::File& folder, const juce::String& path);
