/*
 * Checks how verification brings the downloaded marks in line with the files on disk. Each case
 * inserts a row already marked as downloaded and writes a file of a chosen size, so that the later
 * differences come from verifyDownloadedFiles alone.
 */
#include "library/TestLibrary.h"

TEST (DownloadHandler, findsWhatIsMissingOrBroken)
{
    const TestHome home;
    TestLibrary plugin (home);
    auto& downloads = plugin.library.downloads;
    plugin.clear();

    // A file of 10239 bytes is deleted as broken, one of 10240 is kept. A path that leads out of
    // its folder counts as missing although the file exists, and that file must not be touched.
    const struct
    {
        const char *kind, *path, *file;
        size_t size;
        bool isDownloaded, stays;
    } cases[] = { { "noise", "a/small.wav", "files/a/small.wav", 10239, false, false },
                  { "noise", "a/whole.wav", "files/a/whole.wav", 10240, true, true },
                  { "reverb", "a/whole.wav", "files_reverb/a/whole.wav", 10240, true, true },
                  { "reverb", "missing.wav", "other.wav", 1, false, true },
                  { "reverb", "off.generated", "other.wav", 1, true, true },
                  { "noise", "../outside.wav", "outside.wav", 1, false, true },
                  { "unknown", "other.wav", "other.wav", 1, false, true } };

    for (const auto& row : cases)
    {
        plugin.library.database.execute (LibraryTables::files.insert ({ row.kind, row.path, "1" }));
        const auto file = home.folder.getChildFile (row.file);
        file.create();
        file.replaceWithText (std::string (row.size, 'x'));
    }

    EXPECT_FALSE (downloads.getNextPendingDownload());
    downloads.verifyDownloadedFiles();

    for (const auto& row : cases)
    {
        EXPECT_EQ (downloads.isDownloaded ({ row.kind, row.path }), row.isDownloaded) << row.path;
        EXPECT_EQ (home.folder.getChildFile (row.file).exists(), row.stays) << row.path;
    }

    EXPECT_EQ (downloads.getNextPendingDownload()->path, "a/small.wav");
    // The four cases expected as not downloaded: the small, the missing, the outside and the
    // unknown one.
    EXPECT_EQ (downloads.countPendingDownloads(), 4);
    EXPECT_EQ (downloads.countDownloaded ("reverb"), 3);
    EXPECT_EQ (downloads.getFilesOfKind ("noise").size(), 3u);
    EXPECT_FALSE (downloads.isDownloaded ({ "noise", "no row" }));
}
