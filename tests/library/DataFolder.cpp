#include "definitions/ProductInfo.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace
{
/** Gives every run of the tests a new data folder, also under Wine, where all share one home.

    The factory's sounds are there already, as links to those that the build has packed: the first
    start leaves such files alone, and so doesn't unpack megabytes for every suite. */
struct DataFolder : testing::Environment
{
    void SetUp() override
    {
        const auto tests =
            juce::File::getSpecialLocation (juce::File::currentExecutableFile).getParentDirectory();
        const auto packed = tests.getSiblingFile ("generated").getChildFile ("library");
        const auto toPath = [] (const juce::File& file) {
            return std::filesystem::u8path (file.getFullPathName().toRawUTF8());
        };

        root = tests.getChildFile ("homes").getChildFile (juce::Uuid().toString());
        ProductInfo::applicationDataFolder = root;

        for (const auto& sound : packed.findChildFiles (juce::File::findFiles, true, "*.wav"))
        {
            const auto link = getAppDataFolder().getChildFile (sound.getRelativePathFrom (packed));
            link.getParentDirectory().createDirectory();

            std::error_code unpackedThen;
            std::filesystem::create_hard_link (toPath (sound), toPath (link), unpackedThen);
        }
    }

    void TearDown() override { root.deleteRecursively(); }

    juce::File root;
};

[[maybe_unused]] const auto* const dataFolder = testing::AddGlobalTestEnvironment (new DataFolder);
} // namespace
