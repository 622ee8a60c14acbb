/*
 * Gives each run of the tests its own data folder under a random name and deletes it at the end.
 * SetUp sets the folder first and then fills it through linkFactorySounds, which asks for the same
 * folder.
 */
#include "library/DataFolder.h"

#include "definitions/ProductInfo.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace
{
juce::File getTestsFolder()
{
    return juce::File::getSpecialLocation (juce::File::currentExecutableFile).getParentDirectory();
}

/** Gives every run of the tests a new data folder, also under Wine, where all share one home. */
struct DataFolder : testing::Environment
{
    void SetUp() override
    {
        root = getTestsFolder().getChildFile ("homes").getChildFile (juce::Uuid().toString());
        ProductInfo::applicationDataFolder = root;
        linkFactorySounds (getAppDataFolder());
    }

    void TearDown() override { root.deleteRecursively(); }

    juce::File root;
};

// Registers before main starts. GoogleTest owns the environment and deletes it, so nothing here
// may do so.
[[maybe_unused]] const auto* const dataFolderOfRun =
    testing::AddGlobalTestEnvironment (new DataFolder);
} // namespace

void linkFactorySounds (const juce::File& dataFolder)
{
    const auto packed = getTestsFolder().getSiblingFile ("generated").getChildFile ("library");
    const auto toPath = [] (const juce::File& file) {
        return std::filesystem::u8path (file.getFullPathName().toRawUTF8());
    };

    for (const auto& sound : packed.findChildFiles (juce::File::findFiles, true, "*.wav"))
    {
        const auto link = dataFolder.getChildFile (sound.getRelativePathFrom (packed));
        link.getParentDirectory().createDirectory();

        // With an error code a failed link doesn't throw. The loop goes on, and that sound is
        // simply not there.
        std::error_code unpackedThen;
        std::filesystem::create_hard_link (toPath (sound), toPath (link), unpackedThen);
    }
}
