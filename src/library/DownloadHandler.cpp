/*
 * Answers from the table of files which sounds are there and which are still to be fetched, and
 * keeps its flags in step with the disk. A flag covers downloads only, so questions about single
 * files also ask whether the plug-in carries the file. Generated files have no file to check or
 * fetch and are left out of both.
 */
#include "library/DownloadHandler.h"

#include "definitions/FixedTexts.h"
#include "library/database/LibraryTables.h"
#include "resources/FactoryArchive.h"

namespace
{
const auto& files = LibraryTables::files;

std::vector<DownloadableFile> readFiles (Database& database, const Sql& condition)
{
    return readRows<DownloadableFile> (database, files.select (condition), [] (const auto& row) {
        return DownloadableFile { row[0], row[1], flagFromText (row[2]) };
    });
}

Sql isNoGeneratedFile() { return { "path NOT LIKE ?", juce::String ("%") + generatedFileEnding }; }
Sql isPresent() { return isNoGeneratedFile() + " AND downloaded = 1"; }
// In SQL, NOT binds more loosely than "=", so this negates the whole comparison.
Sql isPending() { return isNoGeneratedFile() + " AND NOT downloaded = 1"; }
} // namespace

std::vector<DownloadableFile> DownloadHandler::getFilesOfKind (const juce::String& kind)
{
    auto rows = readFiles (database, { "kind = ?", kind });

    for (auto& row : rows)
        row.downloaded = row.downloaded || isCarried (row);

    return rows;
}

int DownloadHandler::countDownloaded (const juce::String& kind)
{
    return files.count (database, { "kind = ? AND downloaded = 1", kind }).value_or (0);
}

bool DownloadHandler::isDownloaded (const DownloadableFile& file)
{
    const auto rows = readFiles (database, files.hasKey (file.kind, file.path) + " LIMIT 1");
    return ! rows.empty() && (rows.front().downloaded || isCarried (file));
}

bool DownloadHandler::isCarried (const DownloadableFile& file) const
{
    return isFactoryFile (getLocalFile (file), folder);
}

juce::File DownloadHandler::getLocalFile (const DownloadableFile& file) const
{
    return file.path.isEmpty() ? juce::File()
                               : getFileInside (getDownloadFolder (file.kind, folder), file.path);
}

void DownloadHandler::verifyDownloadedFiles()
{
    // The rows are a copy, so the flags can be changed within the loop.
    for (const auto& row : readFiles (database, isPresent()))
    {
        const auto file = getLocalFile (row);

        // A missing file fails here as well as a short one: 10239 bytes are too few, 10240 are
        // enough.
        if (file.existsAsFile() && file.getSize() >= minimumSize)
            continue;

        if (! isCarried (row))
            setDownloaded (row, false);

        // Deleted even if the plug-in carries the sound, so that no broken file stays in its
        // place.
        if (file.existsAsFile())
            file.deleteFile();
    }

    hasVerified = true;
}

std::optional<DownloadableFile> DownloadHandler::getNextPendingDownload()
{
    const auto rows = readFiles (database, isPending() + " LIMIT 1");
    return rows.empty() ? std::nullopt : std::optional (rows.front());
}

int DownloadHandler::countPendingDownloads()
{
    return files.count (database, isPending()).value_or (0);
}

bool DownloadHandler::setDownloaded (const DownloadableFile& file, bool downloaded)
{
    return database.execute (
        files.update ("downloaded", flagToText (downloaded), files.hasKey (file.kind, file.path)));
}
