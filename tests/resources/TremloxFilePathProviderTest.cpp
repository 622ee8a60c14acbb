#include "resources/TremloxFilePathProvider.h"

#include "resources/TestFiles.h"

#include <gtest/gtest.h>

#include <fstream>

namespace
{
struct FilePathProviders : testing::Test, DownloadList
{
    std::vector<DownloadableFile> getFilesOfKind (const juce::String&) override { return rows; }
    bool isDownloaded (const DownloadableFile& file) override { return file.path == rows[0].path; }

    int countDownloaded (const juce::String&) override
    {
        return int (
            std::count_if (rows.begin(), rows.end(), [] (auto& row) { return row.downloaded; }));
    }

    /** As in "name=index" and "name:files(children)". */
    static juce::String describe (const TremloxFilePathProvider::Entry& entry)
    {
        juce::StringArray children;

        for (const auto* child : entry.children)
            children.add (describe (*child));

        return entry.isFolder ? entry.name + ":" + juce::String (entry.fileCount) + "(" +
                                    children.joinIntoString (",") + ")"
                              : entry.name + "=" + juce::String (entry.index);
    }

    void SetUp() override { provider.downloads = this; }

    const TestFolder folder;
    std::vector<DownloadableFile> rows;
    TremloxFilePathProvider provider { { "noise", "Noises", folder / "user", 10 } };
};
} // namespace

TEST_F (FilePathProviders, listFactorySoundsAndThenTheUsers)
{
    rows = { { "noise", "1 NOISE/1 Basic/1 White Noise 110.generated", true },
             { "noise", "2 MORE/0 Rain 12.wav", false },
             { "noise", "1 NOISE/1 Basic/2 Pink 3.wav", true },
             { "noise", "2 MORE/0 Rain 12.wav/0 Inside 1.wav", true },
             { "noise", juce::String::repeatedString ("3 DEEP/", 10000) + "1 Deep 1.wav", true } };

    for (const auto* name :
         { "user/b.1.wav", "user/KICK.WAV", "user/note.txt", "user/z/a.flac", "user/z/deep/c.aif" })
        (folder / name).create();

#if ! JUCE_WINDOWS
    std::ofstream (folder.path.getFullPathName().toStdString() + "/user/not UTF-8 \xe9.wav");
#endif
    (folder / "user/large.wav").replaceWithText ("0123456789");
    (folder / "user/small.aiff").replaceWithText ("012345678");

    ASSERT_TRUE (provider.rescanFiles());
    EXPECT_EQ (describe (provider.getRootEntry()).toStdString(),
               ":7(NOISE:2(Basic:2(White Noise=0,Pink=1)),MORE:1(Rain=-1),"
               "Noises:4(z:1(deep:0(),a=2),KICK=3,b.1=4,small=5))");
    EXPECT_EQ (provider.getFileName (2), ":custom/z/a.flac");
    EXPECT_EQ (provider.getFileIndex (":custom/KICK.WAV"), 3);
    EXPECT_EQ (provider.getDisplayName (":custom/z/a.flac"), "z/a.flac");

    EXPECT_TRUE (provider.isEntryAvailable (":custom/z/a.flac"));
    EXPECT_TRUE (provider.isEntryAvailable ("any.generated"));
    EXPECT_FALSE (provider.isEntryAvailable (":custom/z"));
    EXPECT_FALSE (provider.isEntryAvailable (rows[1].path));
}

TEST_F (FilePathProviders, rescanAtFirstAndWhenSomethingHasChanged)
{
    const std::function<void()> changes[] = {
        [] {},
        [this] { (folder / "user/sub/note.txt").create(); },
        [this] { (folder / "user/sub/a.wav").create(); },
        [this] {
            rows.push_back ({ "noise", "0 Rain 1.wav", true });
        },
    };
    const size_t numTopEntries[] = { 0, 0, 1, 2 };

    for (size_t i = 0; i < std::size (changes); ++i)
    {
        juce::Thread::sleep (30); // file times are coarse
        changes[i]();
        EXPECT_TRUE (provider.rescanFiles()) << i;
        EXPECT_FALSE (provider.rescanFiles()) << i;
        EXPECT_EQ (provider.getRootEntry().children.size(), numTopEntries[i]);
    }
}

TEST_F (FilePathProviders, resolveNoIdToAFileOutsideTheirFolders)
{
    EXPECT_EQ (provider.getFile (":custom"), folder / "user");
    EXPECT_EQ (provider.getFile (":custom/a/b..c.wav"), folder / "user/a/b..c.wav");
    EXPECT_EQ (provider.getFile (":custom/~/a.wav"), folder / "user/~/a.wav");
    EXPECT_EQ (provider.getFile ("1 A/b.wav"),
               getDownloadFolder ("noise").getChildFile ("1 A/b.wav"));

    for (const auto* id : { "", ":other/a.wav", ":customs/a.wav", "../a.wav", "a/../../b.wav",
                            ":custom/..\\a.wav", ":custom/.. /a.wav", ":custom//etc/a.wav",
                            "/etc/a.wav", "\\\\server\\a.wav", "C:\\a.wav", ":custom/C:a.wav" })
        EXPECT_EQ (provider.getFile (id), juce::File()) << id;
}
