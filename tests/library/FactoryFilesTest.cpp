/*
 * Checks that sounds, presets and pictures of the factory library come back when their files are
 * gone and only the database is left. The fixture makes a full library, closes it and moves its
 * folders away; each test then asks for a file through the class that normally uses it. Files are
 * restored on demand, without changing rows of the database and without touching files that exist.
 */
#include "library/TestLibrary.h"

#include "definitions/FixedTexts.h"
#include "dsp/convolution/SegmentedImpulseResponse.h"
#include "modrixstates/NoiseModrixNoiseDefinition.h"
#include "presetbrowser/BrowserFixture.h"
#include "presetbrowser/PackImage.h"
#include "product/PlayedPlugin.h"
#include "resources/DownloadStore.h"
#include "resources/SoundFileReader.h"
#include "resources/SoundFiles.h"

#include <juce_cryptography/juce_cryptography.h>

#include <thread>

namespace
{
constexpr auto factoryNoise = "4 CYMBAL/03 Ride/00 Acoustic Ride 1 WID0159.wav";
constexpr auto factoryReverb = "05 ROOM/30 Standard/20 Thin Room 1 r12.wav";

/** A user who has taken nothing but "presets.db" to a new computer. */
struct FactoryFiles : BrowserHome, testing::Test
{
    FactoryFiles()
    {
        // Must be a named object: it lives to the end of the constructor and unpacks the library
        // before the folders are listed and put aside.
        const TestLibrary firstStart (home);

        for (const auto& folder : home.folder.findChildFiles (juce::File::findDirectories, false))
            home.putAside (folder);
    }
};

using FactoryFilesThreads = FactoryFiles;
using FactoryPictures = BrowserFixture;
} // namespace

TEST_F (FactoryFiles, soundsAreBackForTheFirstBlock)
{
    constexpr auto mid = Defs::Band::Mid;
    PlayedPlugin plugin;
    // Tells the processor that it renders offline, where the very first block has to contain both
    // sounds.
    plugin.processor->setNonRealtime (true);
    plugin.add (ModrixId::Noise);
    plugin.add (ModrixId::Reverb);
    plugin.document.noise.bands[mid].file.setValue (factoryNoise);
    plugin.document.reverb.bands[mid].impulseResponseFile.setValue (factoryReverb);
    plugin.load();
    plugin.play (steady (64));

    auto& played = plugin.instance.audioState;
    const auto noise = played.noise.bands[mid].noiseDefinition.get();
    EXPECT_TRUE (noise != nullptr && noise->hasSamples());
    EXPECT_NE (played.reverb.bands[mid].impulseResponse.get(), nullptr);
}

TEST_F (FactoryFiles, presetsAreBackAndNoRowChanges)
{
    // The checksum covers the whole file, so even a row rewritten with the same meaning would
    // show.
    const juce::MD5 before (home.databaseFile);
    getDownloadCacheFile (home.folder, defaultPresetHash).create(); // empty is as good as gone

    TestLibrary plugin (home);
    EXPECT_TRUE (plugin.presets.loadPreset (defaultPresetHash, {}));
    // The smallest hash picks a second preset without relying on a particular one.
    EXPECT_TRUE (plugin.presets.loadPreset (plugin.read ("SELECT MIN(hash) FROM presets"), {}));

    plugin.library.downloads.verifyDownloadedFiles();
    EXPECT_FALSE (plugin.library.downloads.getNextPendingDownload());
    EXPECT_EQ (plugin.takeErrors(), "");
    EXPECT_TRUE (juce::MD5 (home.databaseFile) == before);
}

TEST_F (FactoryPictures, areBackWhenTheyAreShown)
{
    // The hash is read from a separate new library, so the database of the fixture is not needed
    // for it.
    const auto hash = TestLibrary (TestHome()).read ("SELECT MAX(image_hash) FROM packs");
    // If the picture had not been there before, its return would prove nothing about restoring it.
    ASSERT_TRUE (getDownloadCacheFile (home.folder, hash).existsAsFile());
    getDownloadCacheFile (home.folder, hash).deleteFile();

    PackImage image (ui(), home.folder);
    image.setHash (hash);
    EXPECT_EQ (image.getHash(), hash);
}

TEST_F (FactoryFiles, soundsAreOfferedThatAnEarlierReleaseNeverDownloaded)
{
    TestLibrary plugin (home);
    // Factory sounds must be offered even with all marks cleared, since they need no download. The
    // added row is no factory sound and stays unavailable.
    plugin.library.database.execute ("UPDATE files1 SET downloaded = 0");
    plugin.library.database.execute (LibraryTables::files.insert ({ "reverb", "other.wav", "0" }));

    auto& reverbs = plugin.instance.soundFiles->reverbs;
    reverbs.rescanFiles();
    EXPECT_TRUE (reverbs.getFileIndex (factoryReverb) >= 0);
    EXPECT_TRUE (reverbs.isEntryAvailable (factoryReverb));
    EXPECT_FALSE (reverbs.isEntryAvailable ("other.wav"));
}

TEST_F (FactoryFiles, thatAreThereStayAsTheyAre)
{
    // Puts other content at the path of a factory sound. Asking for the sound must return this
    // file and not overwrite it.
    const auto file = home.folder.getChildFile ("files").getChildFile (factoryNoise);
    file.create();
    file.replaceWithText ("of an earlier release");

    EXPECT_EQ (TestLibrary (home).instance.soundFiles->noises.getFile (factoryNoise), file);
    EXPECT_EQ (file.loadFileAsString(), "of an earlier release");
}

// All threads go through the same twelve paths in the same order, so they often miss the same file
// together. A thread that got a file another was still writing would fail to read it.
TEST_F (FactoryFilesThreads, areWholeForAllWhoMissThemAtOnce)
{
    TestLibrary plugin (home);
    const auto paths =
        readTexts (plugin.library.database,
                   "SELECT path FROM files1 WHERE kind = 'noise' AND path LIKE '5 %' LIMIT 12");
    // With an empty list the threads would check nothing and the test would pass.
    ASSERT_EQ (paths.size(), 12);
    std::vector<std::thread> threads;

    for (int i = 0; i < 4; ++i)
        threads.emplace_back ([&] {
            for (const auto& path : paths)
                EXPECT_TRUE (readSound (plugin.instance.soundFiles->noises.getFile (path))) << path;
        });

    for (auto& thread : threads)
        thread.join();
}
