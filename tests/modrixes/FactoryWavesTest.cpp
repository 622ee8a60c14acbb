/*
 * Walks through the built-in waves of the modules, tests the lookup of single ones and measures
 * how steep those of the first Liquid section are.
 */
#include "definitions/FactoryWaves.h"

#include "resources/BinaryObject.h"
#include "resources/WaveStateModelCache.h"
#include "statemodel/WaveStateModel.h"

#include <gtest/gtest.h>

TEST (FactoryWaves, fillEveryCategoryWithNineFiles)
{
    auto numSections = 0;

    // A module's sections end at the first empty list. A module whose first list is empty is
    // passed over without a failure, so only the total at the end notices waves that got lost.
    for (int module = 0; module < numOptions<ModrixId>; ++module)
        for (int section = 0; ! getFactoryWaves (ModrixId (module), section).empty(); ++section)
        {
            ++numSections;

            for (const auto& category : getFactoryWaves (ModrixId (module), section))
            {
                EXPECT_EQ (category.waves.size(), 9) << module << category.name;

                for (const auto& wave : category.waves)
                    EXPECT_NE (wave.file, nullptr) << module << wave.hint;
            }
        }

    EXPECT_EQ (numSections, 22);
}

TEST (FactoryWaves, countTheirHintsUp)
{
    // The hint counts by the place in the category, 5 here and 7 below, not by the 3 in the file
    // name.
    const auto* wave = findFactoryWave (ModrixId::Drive, 0, 4, 5);
    EXPECT_STREQ (wave->file->name, "drive_hit_3.wave");
    EXPECT_EQ (wave->hint, "Hit 5 (works best with LFO Length at 1/4 or 1/2)");

    EXPECT_EQ (findFactoryWave (ModrixId::Drive, 0, 4, 7)->hint, "Hit 7");
    EXPECT_EQ (findFactoryWave (ModrixId::Liquid, 1, 0, 8)->hint,
               "ADSR envelope (useful if you set the LFO to 1-Shot mode)");
}

TEST (FactoryWaves, areNoneForNumbersThatNameNone)
{
    EXPECT_EQ (findFactoryWave (ModrixId::Dynamics, 0, 0, 0), nullptr);
    EXPECT_EQ (findFactoryWave (ModrixId::Time, 0, -1, 0), nullptr);
    // Nine waves have the indices 0 to 8, so 9 is the first that is too high.
    EXPECT_EQ (findFactoryWave (ModrixId::Time, 0, 0, 9), nullptr);
}

// A flanger clicks where its wave jumps.
TEST (FactoryWaves, ofLiquidGlide)
{
    for (const auto& category : getFactoryWaves (ModrixId::Liquid, 0))
        for (const auto& wave : category.waves)
        {
            const auto points = getCachedWave (*wave.file).renderBreakpoints();
            // Starting with the last point also compares the end of the wave with its beginning,
            // where it repeats.
            auto last = waveValueAt (points, WavePoint::maxX - 1), steepest = 0.0f;

            for (int x = 0; x < WavePoint::maxX; ++x)
            {
                const auto value = waveValueAt (points, x);
                steepest = std::max (steepest, std::abs (value - last));
                last = value;
            }

            EXPECT_LT (steepest, 0.03f) << wave.file->name;
        }
}
