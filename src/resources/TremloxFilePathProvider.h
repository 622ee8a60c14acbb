#pragma once

#include "resources/DownloadList.h"
#include "statemodel/FileStateModel.h"

#include <map>

/** The sounds that a module can choose from, as a tree: the factory's, then the user's own.

    A sound is known by its id, which documents store: for a factory sound its path below the
    download folder, for one of the user's ":custom/" and its path below the user's folder. The tree
    is empty until the first rescan, as only menus need it. It belongs to the message thread. */
struct TremloxFilePathProvider : FilePathProvider
{
    struct Settings
    {
        const char* downloadKind;
        const char* userSectionName;
        juce::File userFolder;
        juce::int64 maxFileSize; // of the user's files, these and larger ones are left out
    };

    /** Valid until the next rescan. */
    struct Entry
    {
        juce::String id, name;
        bool isFolder = true;
        int index = -1;    // among the files that can be chosen; -1: not downloaded, or a folder
        int fileCount = 0; // in all of its subtree; 1 for a file
        Entry* parent = nullptr;
        std::vector<const Entry*> children;
    };

    explicit TremloxFilePathProvider (Settings);

    /** Builds the tree anew when files have come or gone, and at the first call. True if it did. */
    bool rescanFiles();

    const Entry& getRootEntry() const { return entries.at ({}); }
    const Entry* findEntry (const juce::String& id) const;
    /** Null without the user's folder. It is the root's last child only if there are sounds in it.
     */
    const Entry* findUserSection() const;

    int getNumFiles() const override { return int (indexedEntries.size()); }
    juce::String getFileName (int index) const override;
    int getFileIndex (const juce::String& id) const override;

    /** Empty for an id that points outside the two folders. A factory sound that is gone is
        brought back first. Any thread but the audio thread. */
    juce::File getFile (const juce::String& id) const;

    bool isEntryAvailable (const juce::String& id) const;

    /** The program makes this sound itself. */
    static bool isGenerated (const juce::String& id);
    static bool isUserFile (const juce::String& id);

    /** As in the menu, whether the file is there or not. */
    static juce::String getShortName (const juce::String& id);
    /** The same, but a user's file shows its path and extension. */
    static juce::String getDisplayName (const juce::String& id);

    const Settings settings;
    DownloadList* downloads = nullptr; // without it there are no factory sounds

private:
    Entry& addEntry (Entry& parent, const juce::String& id, const juce::String& name);
    void addFile (Entry& parent, const juce::String& id, bool canBeChosen);
    Entry* getFactoryFolder (const juce::String& pathInside);
    void scanUserFolder (const juce::File& folder, Entry& entry, int depth, int& numItemsLeft);
    bool haveFoldersChanged() const;

    const juce::File downloadFolder;

    std::map<juce::String, Entry> entries { { {}, {} } };
    std::vector<const Entry*> indexedEntries;

    // As they were at the last rescan
    int numDownloaded = -1;
    std::vector<std::pair<juce::File, juce::int64>> folderTimes;
};
