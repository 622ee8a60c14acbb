/*
 * Checks the clock that follows the position of the host, and what HostInfo knows about hosts. In
 * the fixture, process() first takes the host's position with updateTransport() and then moves on
 * with advance(). After that, beatRing and secondRing tell the time some samples back, and
 * beatJump tells how far the host has left the expected time.
 */
#include "core/AudioMath.h"

#include "core/HostInfo.h"

#include <gtest/gtest.h>
#include <juce_audio_processors/juce_audio_processors.h>

namespace
{
struct PlayHead : juce::AudioPlayHead
{
    juce::Optional<PositionInfo> getPosition() const override { return position; }

    PositionInfo position;
};

// The constructor looks for the host that is really running, so the type is replaced afterwards.
juce::PluginHostType makeHost (juce::PluginHostType::HostType type)
{
    juce::PluginHostType host;
    host.type = type;
    return host;
}

struct AudioMathTest : testing::Test
{
    AudioMathTest() { math.prepare (48000, 512); }

    /** Processes a block of n samples, in two parts. */
    void process (int n)
    {
        // The position belongs to the start of the block, so it is read before the time moves on.
        // The second part takes what the division leaves: 500 samples become 166 and 334.
        math.updateTransport (&playHead, host);
        math.advance (n / 3);
        math.advance (n - n / 3);
    }

    AudioMath math;
    PlayHead playHead;
    HostInfo host { makeHost (juce::PluginHostType::UnknownHost) };
};

constexpr auto beatsPerSample = 2.0 / 48000; // at the tempo of 120
} // namespace

TEST (HostInfo, knowsTheHostsThatNeedSpecialCare)
{
    using Host = juce::PluginHostType;
    const struct
    {
        Host::HostType type;
        bool isFlStudio, showLatencyNotices;
    } cases[] = { { Host::FruityLoops, true, false },
                  { Host::AbletonLive11, false, false },
                  { Host::SteinbergCubase10, false, false },
                  { Host::UnknownHost, false, true } };

    for (const auto& expected : cases)
    {
        const HostInfo host (makeHost (expected.type));
        EXPECT_EQ (host.isFlStudio, expected.isFlStudio) << expected.type;
        EXPECT_EQ (host.showLatencyNotices, expected.showLatencyNotices) << expected.type;
    }
}

TEST_F (AudioMathTest, tellsChangesOfTheSampleRate)
{
    struct Client : AbstractBroadcaster<SamplerateListener>::Listener
    {
        void sampleRateChanged (double rate) override { rates.push_back (rate); }
        std::vector<double> rates;
    };

    Client client;
    math.addSamplerateListener (client);
    math.prepare (48000, 1024);
    math.prepare (96000, 1024);
    // The rate of 48000 is told once, although it is prepared both before and after the listener
    // joins.
    EXPECT_EQ (client.rates, (std::vector<double> { 48000, 96000 }));
}

TEST_F (AudioMathTest, knowsThePositionsOfTheRecentPast)
{
    playHead.position.setIsPlaying (true);
    playHead.position.setPpqPosition (10.0);
    playHead.position.setTimeInSeconds (5.0);
    process (300);

    // A host that rounds a little is not followed
    playHead.position.setPpqPosition (10.0005 + 300 * beatsPerSample);
    playHead.position.setTimeInSeconds (5.0 + 300 / 48000.0);
    process (500);

    EXPECT_EQ (math.beatJump, 0);
    // Only 800 samples have been played. What lies further back is reckoned at the same tempo, and
    // so comes before beat 10.
    for (const auto back : { 0, 1, 499, 500, 700, 800, maxLatencySamples (48000) })
    {
        EXPECT_NEAR (math.beatRing.get (back), 10 + (800 - back) * beatsPerSample, 1e-9) << back;
        EXPECT_NEAR (math.secondRing.get (back), 5 + (800 - back) / 48000.0, 1e-9) << back;
    }

    // The song loops: the past stays as it was
    playHead.position.setPpqPosition (2.0);
    math.updateTransport (&playHead, host);
    // The clock had come to 10 + 800 / 24000, or 10.0333 beats, so the jump is about -8.0333.
    EXPECT_NEAR (math.beatJump, 2 - 10 - 800 * beatsPerSample, 1e-9);
    EXPECT_EQ (math.beatRing.get (0), 2);
    EXPECT_NEAR (math.beatRing.get (1), 10 + 799 * beatsPerSample, 1e-9);

    // Going ahead and back again has to end at the same beat, without writing over the present.
    math.advance (60);
    math.advance (-60);
    EXPECT_EQ (math.beatRing.get (0), 2);
    EXPECT_NEAR (math.beats, 2, 1e-12);
}

TEST_F (AudioMathTest, keepsThePastInBlocksOfAnySize)
{
    for (const auto size : { 8192, 10000, 100000, 3 })
        for (const auto lead : { 0, size }) // as for the notes of a MIDI device
        {
            // With a lead, the clock first runs ahead by the whole size, far more at once than the
            // 512 samples it was prepared for, and returns at the end.
            math.updateTransport (&playHead, host);
            math.advance (lead);

            for (int done = 0; done < size; done += 512)
            {
                // A negative distance looks ahead: -100 gives the beat 100 samples from now.
                for (const auto back : { -100, 16, maxLatencySamples (48000) })
                    ASSERT_NEAR (math.beatRing.get (back), math.beats - back * beatsPerSample,
                                 1e-9);
                math.advance (std::min (512, size - done));
            }

            math.advance (-lead);
        }
}

TEST_F (AudioMathTest, goesOnByItselfWhenTheHostGivesNoPosition)
{
    // Two blocks of 480 samples are 0.04 beats. At a tempo of 120 there are two beats in a second,
    // so the seconds stay half of the beats.
    const auto expectSteadyTime = [this] {
        const auto start = math.beats;
        process (480);
        process (480);
        EXPECT_EQ (math.beatJump, 0);
        EXPECT_NEAR (math.beats, start + 960 * beatsPerSample, 1e-9);
        EXPECT_NEAR (math.seconds, math.beats / 2, 1e-9);
    };

    expectSteadyTime();
    playHead.position.setIsPlaying (true);
    expectSteadyTime();
    EXPECT_TRUE (math.isPlaying);

    math.updateTransport (nullptr, host);
    EXPECT_FALSE (math.isPlaying);
}

TEST_F (AudioMathTest, takesTheTempoAsTheHostMeansIt)
{
    const HostInfo flStudio (makeHost (juce::PluginHostType::FruityLoops));
    playHead.position.setTimeSignature (juce::AudioPlayHead::TimeSignature { 6, 8 });

    playHead.position.setBpm (90.0);
    math.updateTransport (&playHead, flStudio);
    // In 6/8, the 90 of FL Studio counts as 180, which fits 90 * 8 / 4. Other hosts are taken at
    // their word.
    EXPECT_EQ (math.tempo, 180);
    math.updateTransport (&playHead, host);
    EXPECT_EQ (math.tempo, 90);

    playHead.position.setBpm (0.0);
    math.updateTransport (&playHead, host);
    // A tempo of 0 is raised to 1, so that time never stands still.
    EXPECT_EQ (math.tempo, 1);
}
