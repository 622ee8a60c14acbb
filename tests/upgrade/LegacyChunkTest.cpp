/*
 * Builds old binary chunks byte by byte and checks what reading them gives: a document for the
 * types and sizes that are known, an invalid tree for others, and the right places and units for
 * single settings. A chunk is read either bare or wrapped by inRecord, and the flat document that
 * comes out still has to pass through upgradeDocument. That call changes the very tree it is
 * handed, so flat paths such as waves/10 are looked up in a document that has not been upgraded.
 */
#include "pluginstate/OldDocuments.h"

#include "Chunk.h"
#include "StoredDocument.h"
#include "upgrade/LegacyFactoryWaves.h"

#include <gtest/gtest.h>

TEST (LegacyChunk, opensInEveryType)
{
    for (const auto& [type, size] : chunkSizes)
    {
        Chunk chunk (type, size);
        std::strcpy (&chunk.bytes[4], "Name");

        for (const auto& document : { chunk.read(), chunk.inRecord (type).read() })
        {
            EXPECT_EQ (document.node["ProgramName"], "Name");
            ASSERT_TRUE (upgradeDocument (document.node)) << type;
            EXPECT_EQ (findFaults (document.node).joinIntoString ("\n"), "") << type;
        }
    }
}

TEST (LegacyChunk, refusesWhatIsNoProgram)
{
    for (const auto& [type, size] : chunkSizes)
        EXPECT_FALSE (Chunk (type, size - 1).read().node.isValid()) << type;

    for (const auto type : { -1, 5, 9, 14 })
    {
        // The largest chunk used elsewhere in these tests has 104536 bytes, so with 200000 it is
        // the type that has to be refused, not a lack of bytes.
        EXPECT_FALSE (Chunk (type, 200000).read().node.isValid()) << type;
        EXPECT_FALSE (Chunk (type, 71600).inRecord (4).read().node.isValid()) << type;
    }

    EXPECT_FALSE (Chunk (13, 71600).inRecord (4).read().node.isValid()) << "Too large to be inside";
    EXPECT_TRUE (Chunk (2, 71600).inRecord (4).read().node.isValid()) << "An older type";
    EXPECT_FALSE (readLegacyChunk ("", 0).isValid());
}

TEST (LegacyChunk, keepsTheSettingsOfTheFirstType)
{
    Chunk chunk (0, 7764);
    chunk.setParameter (12, 0.4f);   // how far back Time reaches
    chunk.setParameter (36, 0.7f);   // the mix
    chunk.setParameter (40, 1);      // Time is on
    chunk.set (524 + 12 * 40, 0.5f); // the first point of the third wave: Filter's resonance
    chunk.set (532 + 12 * 40, 1.0f);

    const auto document = chunk.read();
    ASSERT_TRUE (upgradeDocument (document.node));
    EXPECT_TRUE (document.getBoolProperty ("time/on"));
    EXPECT_FLOAT_EQ (document.getFloatProperty ("time/bands/2/mix"), 0.7f);
    EXPECT_EQ (document.getIntProperty ("time/bands/2/delayTimeMax"), 2);

    // The fraction 0.5 of 8192 becomes 4096, the level that was left unset becomes -1, and the
    // factor 1.0 is the last of the options 0 to 3.
    const auto point = chunk.read().getMember ("waves/10/points/0");
    EXPECT_EQ (point.getIntProperty ("x"), 4096);
    EXPECT_EQ (point.getFloatProperty ("y"), -1);
    EXPECT_EQ (point.getIntProperty ("factor"), 3);
}

TEST (LegacyChunk, putsTheOneFilterIntoTheMidBand)
{
    constexpr int oldFilter = 3 * 256, filter = 3 * 600; // where its parameters start
    Chunk chunk (12, 71660);
    chunk.setParameter (oldFilter + 20, 0.3f);  // the speed of the cutoff's LFO
    chunk.setParameter (oldFilter + 78, 0.7f);  // the mix
    chunk.setParameter (oldFilter + 128, 0.2f); // the type

    const auto document = chunk.read();
    // The old LFO speed goes to all three bands, at 16, 20 and 24, while mix and type reach only
    // the middle ones, 79 and 132. The outer bands get fixed values there.
    const std::pair<int, float> cases[] = { { 6, 1.0f },      { 16, 0.3f },      { 20, 0.3f },
                                            { 24, 0.3f },     { 78, 1.0f },      { 79, 0.7f },
                                            { 80, 1.0f },     { 128, 5 / 9.0f }, { 132, 0.2f },
                                            { 136, 5 / 9.0f } };

    for (const auto& [index, value] : cases)
        EXPECT_FLOAT_EQ (document.getFloatProperty ("parameters/" + juce::String (filter + index)),
                         value)
            << index;
}

TEST (LegacyChunk, fillsInTheSelectedWaves)
{
    Chunk chunk (12, 71660);
    // The factor of 1 marks the wave that is there already. Number 0 keeps that wave, 5 puts the
    // fifth user wave in its place, and 109 leaves it without points.
    const auto selectWave = [&] (int lfo, int wave) {
        chunk.setParameter (256 + 17 + 4 * lfo, float (wave) / 110); // of the Time module
        chunk.set (14364 + 1600 * size_t (lfo) + 8, 1);              // which has a wave already
    };
    selectWave (0, 0);
    selectWave (1, 5);
    selectWave (2, 109);
    chunk.set (60764 + 4 * 1204, 77); // the fifth user wave
    chunk.set (60764 + 4 * 1204 + 8, 2);
    chunk.set (60764 + 4 * 1204 + 1200, 8); // stands for a wave of Pan

    const auto document = chunk.read();
    EXPECT_EQ (document.getIntProperty ("waves/0/points/0/factor"), 1);
    EXPECT_EQ (document.getIntProperty ("waves/1/points/0/x"), 77);
    EXPECT_EQ (document.find ("waves/2/points/*").size(), 0u) << "No factory wave is there";
    EXPECT_EQ (document.getIntProperty ("userWaves/4/targetWave"), 12);

    selectWave (1, 11);
    EXPECT_GT (chunk.read().find ("waves/1/points/*").size(), 0u);
    EXPECT_STREQ (findLegacyFactoryWave (0, 1)->name, "time_repeat_2.wave");

    // Records of the first versions never had their waves replaced
    chunk.set (0, 4);
    // 71600 is 60764 + 9 * 1204, the end of the ninth user wave. Number 11 is still selected, yet
    // the wave's own factor has to stay.
    chunk.bytes.resize (71600);
    EXPECT_EQ (chunk.inRecord (4).read().getIntProperty ("waves/1/points/0/factor"), 1);
}
