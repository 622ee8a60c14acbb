/*
 * Reads every embedded wave and checks that it has between 1 and 100 points and that no two are
 * the same.
 */
#include "resources/EmbeddedFiles.h"
#include "resources/WaveFile.h"

#include <gtest/gtest.h>

TEST (FactoryWaves, areWholeAndDifferFromEachOther)
{
    std::vector<std::pair<juce::String, std::unique_ptr<WaveStateModel>>> waves;

    for (auto& file : embeddedFiles)
    {
        const juce::String name (file.name);

        if (! name.endsWith (".wave"))
            continue;

        auto wave = readEmbeddedWave (file);
        EXPECT_FALSE (wave->getPoints().empty()) << name;
        EXPECT_LE (wave->getPoints().size(), 100u) << name; // more do not fit into old user waves

        // Comparing with the waves before it is enough, as each pair then meets once.
        for (auto& [otherName, other] : waves)
            EXPECT_FALSE (wave->hasSamePoints (*other)) << name << " and " << otherName;

        waves.emplace_back (name, std::move (wave));
    }
}
