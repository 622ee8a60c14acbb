/*
 * Keeps a tree of the factory and user sounds of one kind, and turns their ids into files, indices
 * and names. rescanFiles builds the tree from the list of downloads and a scan of the user's
 * folder, but only when one of them has changed. Entries live in one map by id; parents, children
 * and indexedEntries point into it, so pointers and indices from before a rebuild are no longer
 * valid after it. Ids of user files start with the section id, those of factory files are paths
 * inside the download folder.
 */
#include "resources/TremloxFilePathProvider.h"

#include "core/FileTime.h"
#include "definitions/FixedTexts.h"
#include "resources/FactoryArchive.h"

namespace
{
// The colon keeps the user's ids apart from factory ids, as rescanFiles refuses factory paths that
// start with one.
constexpr const char* userSectionId = ":custom";

// Somebody may put a whole sample library into the user's folder
constexpr int maxUserItems = 10000;
// The user's folder has depth 0, so its sounds and those of its direct subfolders are found.
// Folders below these get an entry but aren't searched.
constexpr int maxUserDepth = 1;

juce::String getLastName (const juce::String& id)
{
    return id.fromLastOccurrenceOf ("/", false, false);
}

// ":custom/Drums/Kick.wav" gives "Drums/Kick.wav".
juce::String getUserPath (const juce::String& id)
{
    return id.fromFirstOccurrenceOf ("/", false, false);
}

/** The names of factory items start with a number that orders them. */
juce::String getFactoryName (const juce::String& id)
{
    // "1 NOISE/1 Basic" gives "Basic". A name without a space gives an empty string.
    return getLastName (id).fromFirstOccurrenceOf (" ", false, false);
}

bool isSoundFile (const juce::String& name)
{
    return std::any_of (std::begin (audioFileWildcards), std::end (audioFileWildcards),
                        [&] (auto* wildcard) { return name.matchesWildcard (wildcard, true); });
}
} // namespace

// The folder is looked up with settings, as newSettings has been moved from by then; settings must
// therefore be declared first.
TremloxFilePathProvider::TremloxFilePathProvider (Settings newSettings)
    : settings (std::move (newSettings)),
      downloadFolder (getDownloadFolder (settings.downloadKind))
{
}

bool TremloxFilePathProvider::rescanFiles()
{
    const auto count =
        downloads == nullptr ? 0 : downloads->countDownloaded (settings.downloadKind);

    // The exchange stores the new count in any case. If it goes from 10 to 12 the tree is rebuilt
    // at once, and the next call with 12 only compares the folder times.
    if (count == std::exchange (numDownloaded, count) && ! haveFoldersChanged())
        return false;

    indexedEntries.clear();
    entries.clear();
    // The root has the empty id. It must exist before getFactoryFolder runs, whose recursion ends
    // there.
    auto& root = entries[{}];

    if (downloads != nullptr)
        for (const auto& file : downloads->getFilesOfKind (settings.downloadKind))
            if (findEntry (file.path) == nullptr && ! file.path.startsWithChar (':') &&
                getFileInside (downloadFolder, file.path) != juce::File())
                if (auto* folder = getFactoryFolder (file.path))
                    addFile (*folder, file.path, file.downloaded);

    const auto& folder = settings.userFolder;
    // Noted even if there is no such folder, and before the scan, so that a change during the scan
    // shows up at the next call.
    folderTimes = { { folder, lastWriteMilliseconds (folder) } };

    if (folder.isDirectory() && ! folder.isHidden())
    {
        auto& section = addEntry (root, userSectionId, settings.userSectionName);
        auto numItemsLeft = maxUserItems;
        scanUserFolder (folder, section, 0, numItemsLeft);

        // The section was added last, so it is the one that goes. Its entry stays in the map,
        // where findUserSection still finds it.
        if (section.fileCount == 0)
            root.children.pop_back();
    }

    return true;
}

bool TremloxFilePathProvider::haveFoldersChanged() const
{
    return std::any_of (folderTimes.begin(), folderTimes.end(), [] (const auto& folder) {
        return lastWriteMilliseconds (folder.first) != folder.second;
    });
}

// The id must be new: a known one would be listed among the children a second time.
auto TremloxFilePathProvider::addEntry (Entry& parent, const juce::String& id,
                                        const juce::String& name) -> Entry&
{
    auto& entry = entries[id];
    entry.id = id;
    entry.name = name;
    entry.parent = &parent;
    parent.children.push_back (&entry);
    return entry;
}

void TremloxFilePathProvider::addFile (Entry& parent, const juce::String& id, bool canBeChosen)
{
    auto& file = addEntry (parent, id, getShortName (id));
    file.isFolder = false;

    if (canBeChosen)
    {
        // getFileName uses the index as a position in indexedEntries, so it is taken before the
        // entry is appended.
        file.index = getNumFiles();
        indexedEntries.push_back (&file);
    }

    // Counts the file in itself and in every folder up to the root, even if it can't be chosen
    // yet.
    for (auto* entry = &file; entry != nullptr; entry = entry->parent)
        ++entry->fileCount;
}

/** Adds the folders that are missing. Null when a file stands in the way. */
auto TremloxFilePathProvider::getFactoryFolder (const juce::String& pathInside) -> Entry*
{
    // For "1 NOISE/1 Basic/x" this is "1 NOISE/1 Basic", then "1 NOISE" in the recursion and at
    // last the empty id of the root. The missing folders are added on the way back, parents first.
    const auto id = pathInside.substring (0, pathInside.lastIndexOfChar ('/'));

    if (const auto found = entries.find (id); found != entries.end())
        return found->second.isFolder ? &found->second : nullptr;

    auto* parent = getFactoryFolder (id);
    return parent == nullptr ? nullptr : &addEntry (*parent, id, getFactoryName (id));
}

void TremloxFilePathProvider::scanUserFolder (const juce::File& folder, Entry& entry, int depth,
                                              int& numItemsLeft)
{
    constexpr auto visibleItems =
        juce::File::findFilesAndDirectories | juce::File::ignoreHiddenFiles;
    // The map sorts the folders by name, and they are listed ahead of the sounds.
    std::map<juce::String, juce::File> folders;
    std::vector<juce::String> sounds;

    for (const auto& item : juce::RangedDirectoryIterator (folder, false, "*", visibleItems))
    {
        // Every item counts, whether a sound or not, and all folders of the scan share the number.
        // What was collected before it ran out is still added.
        if (--numItemsLeft < 0)
            break;

        // JUCE would read past the end of broken UTF-8
        if (const auto path = item.getFile().getFullPathName();
            ! juce::CharPointer_UTF8::isValidString (path.toRawUTF8(),
                                                     int (path.getNumBytesAsUTF8())))
            continue;

        const auto name = item.getFile().getFileName();

        if (item.isDirectory())
            folders[name] = item.getFile();
        else if (item.getFileSize() < settings.maxFileSize && isSoundFile (name))
            sounds.push_back (name);
    }

    for (const auto& [name, subFolder] : folders)
    {
        // Also noted for folders that aren't searched, and before the search of those that are.
        folderTimes.emplace_back (subFolder, lastWriteMilliseconds (subFolder));
        auto& subEntry = addEntry (entry, entry.id + "/" + name, name);

        if (depth < maxUserDepth && numItemsLeft > 0)
            scanUserFolder (subFolder, subEntry, depth + 1, numItemsLeft);
    }

    // The iterator promises no order, and the indices of the sounds follow from it.
    std::sort (sounds.begin(), sounds.end());

    for (const auto& name : sounds)
        addFile (entry, entry.id + "/" + name, true);
}

auto TremloxFilePathProvider::findEntry (const juce::String& id) const -> const Entry*
{
    // Unlike the index operator of a map, find adds no entry for an unknown id.
    const auto found = entries.find (id);
    return found == entries.end() ? nullptr : &found->second;
}

auto TremloxFilePathProvider::findUserSection() const -> const Entry*
{
    return findEntry (userSectionId);
}

juce::String TremloxFilePathProvider::getFileName (int index) const
{
    // The index isn't checked, so the -1 that getFileIndex gives for an unknown id must not get
    // here.
    return indexedEntries[size_t (index)]->id;
}

int TremloxFilePathProvider::getFileIndex (const juce::String& id) const
{
    const auto* entry = findEntry (id);
    return entry == nullptr ? -1 : entry->index;
}

juce::File TremloxFilePathProvider::getFile (const juce::String& id) const
{
    if (isUserFile (id))
        return getFileInside (settings.userFolder, getUserPath (id));

    // Ids with a colon that aren't the user's have no file.
    if (id.isEmpty() || id.startsWithChar (':'))
        return {};

    return restoreIfMissing (getFileInside (downloadFolder, id),
                             downloadFolder.getParentDirectory());
}

bool TremloxFilePathProvider::isEntryAvailable (const juce::String& id) const
{
    if (isGenerated (id))
        return true;

    // The user's files are looked up on the disk, factory files in the record of downloads;
    // without that record none of them is available.
    return id.startsWithChar (':')
               ? getFile (id).existsAsFile()
               : downloads != nullptr && downloads->isDownloaded ({ settings.downloadKind, id });
}

bool TremloxFilePathProvider::isGenerated (const juce::String& id)
{
    return id.endsWith (generatedFileEnding);
}

bool TremloxFilePathProvider::isUserFile (const juce::String& id)
{
    // Compares the whole first part of the path, so ":customs/a.wav" doesn't match.
    return id.upToFirstOccurrenceOf ("/", false, false) == userSectionId;
}

juce::String TremloxFilePathProvider::getShortName (const juce::String& id)
{
    // ":custom/Drums/Kick.wav" becomes "Kick". A factory name loses its number and its last word:
    // "3 Warm Air x" becomes "Warm Air".
    return id.startsWithChar (':') ? getLastName (id).upToLastOccurrenceOf (".", false, false)
                                   : getFactoryName (id).upToLastOccurrenceOf (" ", false, false);
}

juce::String TremloxFilePathProvider::getDisplayName (const juce::String& id)
{
    // The user's sounds keep subfolder and ending, which tells files of the same name apart.
    return isUserFile (id) ? getUserPath (id) : getShortName (id);
}
