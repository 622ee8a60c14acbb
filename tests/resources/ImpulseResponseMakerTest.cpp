/*
 * Writes small sound files, has ImpulseResponseMaker turn them into responses under various
 * settings, and checks length, level and shape. The settings persist between calls of make within
 * a test, so each test changes only what it is about. Constant levels are used wherever possible,
 * since any gain or fade can then be read from a single sample.
 */
#include "resources/ImpulseResponseMaker.h"

#include "dsp/convolution/SegmentedImpulseResponse.h"
#include "resources/TestFiles.h"

#include <gtest/gtest.h>

#include <numeric>

namespace
{
using Kind = ImpulseResponseSource::Kind;

struct ImpulseResponseMakers : testing::Test
{
    /** A mono file of one level. */
    void choose (float level, int length, Kind kind = Kind::FactoryFile)
    {
        // Each call writes to a new path, so two chosen files never share one.
        const auto samples = makeSamples (1, length, [&] (int, int) { return level; });
        settings.source = { kind, writeSound (folder.path.getNonexistentChildFile ("a", ".wav"),
                                              samples, 44100) };
    }

    auto make()
    {
        // The second argument is asked whether to give up, and here it always says no.
        return maker.make (settings, [] { return false; });
    }

    const TestFolder folder;
    ImpulseResponseSettings settings;
    ImpulseResponseMaker maker;
};
} // namespace

// The level falls as the length grows, so the sum of the samples stays: 4410 * 0.25 equals 8820 *
// 0.125. A stretch of 0.5 keeps the length, 1 doubles it and 0 halves it.
TEST_F (ImpulseResponseMakers, keepTheLevelAtEveryRateAndStretch)
{
    choose (0.25f, 4410);

    const struct
    {
        double rate;
        float stretch;
        size_t length;
        float level;
    } cases[] = { { 44100, 0.5f, 4410, 0.25f },
                  { 88200, 0.5f, 8820, 0.125f },
                  { 44100, 1, 8820, 0.125f },
                  { 44100, 0, 2205, 0.5f * std::sqrt (2.0f) } }; // with the lows lifted

    for (const auto& c : cases)
    {
        settings.sampleRate = c.rate;
        settings.stretchFactor = c.stretch;
        const auto response = make();
        ASSERT_EQ (response->samples[0].size(), c.length);
        // Sample 2000 still lies inside the shortest response, which has 2205.
        EXPECT_NEAR (response->samples[0][2000], c.level, 1e-4);
        EXPECT_EQ (response->samples[0], response->samples[1]);
    }
}

// The tone changes sign at every sample, the highest frequency a file can hold. It must come out
// more than a tenth louder from a file of 48000 than from one of 48001.
TEST_F (ImpulseResponseMakers, liftTheHighsOfLengthenedResponses)
{
    const auto getLevel = [this] (double fileRate) {
        const auto tone =
            makeSamples (1, 4000, [] (int, int i) { return i % 2 == 0 ? 0.1f : -0.1f; });
        // The path is the same in both calls, so the last value is what tells the two sources
        // apart.
        settings.source = { Kind::FactoryFile, writeSound (folder / "a.wav", tone, fileRate),
                            juce::int64 (fileRate) };
        settings.stretchFactor = 1;
        const auto samples = make()->samples[0];
        // The ends are left out so that only the steady middle is measured.
        return *std::max_element (samples.begin() + 1000, samples.end() - 1000);
    };

    EXPECT_GT (getLevel (48000), 1.1f * getLevel (48001));
}

// The channels have the levels 1 to 4 for 400 samples and are silent after that. A factory file
// keeps all 1000 and only reports 400 as its length, while a user's file is cut there.
TEST_F (ImpulseResponseMakers, trimAndLimitOnlyTheUsersFiles)
{
    const auto samples =
        makeSamples (4, 1000, [] (int c, int i) { return i < 400 ? float (c + 1) : 0; });
    settings.source = { Kind::FactoryFile, writeSound (folder / "a.wav", samples) };
    EXPECT_EQ (make()->samples[1].size(), 1000u);
    EXPECT_EQ (make()->length, 400);
    EXPECT_EQ (make()->samples[1][0], 2);
    EXPECT_EQ (make()->displayGain, 0.5f);

    settings.source.kind = Kind::UserFile;
    EXPECT_EQ (make()->samples[1].size(), 400u);
    // Both channels share the gain 1 / 40, which is 1 / (2 * sqrt (400)). The squares of channel 1
    // then add up to 400 / 20² = 1.
    EXPECT_NEAR (make()->samples[1][0], 1.0 / 20, 1e-6);
    EXPECT_NEAR (make()->samples[0][0], 1.0 / 40, 1e-6);

    settings.limitsUserFiles = false;
    EXPECT_EQ (make()->samples[1][0], 2);
}

TEST_F (ImpulseResponseMakers, decayAndGate)
{
    choose (0.5f, 66150);
    settings.decayTime = 0.3f;
    auto response = make();
    // The decay ends the response early but leaves its start alone. The length points just behind
    // the last sample that isn't zero.
    EXPECT_LT (response->length, 50000);
    EXPECT_EQ (response->samples[0][500], 0.5f);
    EXPECT_GT (response->samples[0][size_t (response->length - 1)], 0);
    EXPECT_EQ (response->samples[0][size_t (response->length)], 0);

    settings.isGated = true;

    // A gated response has 88200 samples, and its fade takes 8820. With a decay of 0.5 it starts
    // at 39690, so its middle is at 44100.
    for (const auto& [decay, fadeStart] : { std::pair (0.0f, 0u), { 0.5f, 39690u } })
    {
        settings.decayTime = decay;
        response = make();
        const auto& x = response->samples[1];
        ASSERT_EQ (x.size(), 88200u);
        EXPECT_EQ (response->length, 88200);
        EXPECT_EQ (x[fadeStart], 0.5f);
        // A quarter into the fade, the smooth curve has lost 3 * 0.25² - 2 * 0.25³ = 0.15625 of
        // the level.
        EXPECT_NEAR (x[fadeStart + 2205], 0.5f * 0.84375f, 1e-5);
        EXPECT_EQ (std::accumulate (x.begin() + fadeStart + 8820, x.end(), 0.0f), 0);
    }
}

// The second call gives up at once and must return null. The third must then read the new file
// instead of reusing the first one's samples.
TEST_F (ImpulseResponseMakers, neverHandOutTheFileBefore)
{
    choose (0.5f, 100);
    make();
    choose (0.25f, 100);
    EXPECT_EQ (maker.make (settings, [] { return true; }), nullptr);
    EXPECT_EQ (make()->samples[0][0], 0.25f);
}

// Of 31 seconds 30 remain. The level is still whole after 29, so the fade lies in the last second.
TEST_F (ImpulseResponseMakers, keepHalfAMinuteOfALongFileAndFadeIt)
{
    const auto samples = makeSamples (1, 31 * 8000, [] (int, int) { return 0.1f; });
    settings.source = { Kind::UserFile, writeSound (folder / "song.wav", samples, 8000) };
    settings.sampleRate = 8000;
    settings.limitsUserFiles = false;

    const auto x = make()->samples[0];
    EXPECT_NEAR (double (x.size()) / 8000, 30, 0.01);
    EXPECT_FLOAT_EQ (x[29 * 8000], x[0]);
    EXPECT_NEAR (x.back(), 0, 0.001);
}

// A rate of 4000 is the lowest that is taken; below it make returns null.
TEST_F (ImpulseResponseMakers, refuseFilesOfNoUsefulRate)
{
    const auto samples = makeSamples (1, 1000, [] (int, int) { return 0.5f; });

    for (const auto rate : { 1, 3999, 4000 })
    {
        settings.source = { Kind::UserFile, writeSound (folder / "slow.wav", samples, rate), rate };
        EXPECT_EQ (make() != nullptr, rate == 4000) << rate;
    }
}
