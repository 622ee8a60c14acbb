/*
 * Feeds synthetic frames to the detector and turns the period it returns, in samples, back into a
 * frequency. A period of 0 means that no pitch was found. The detector remembers earlier frames
 * and leans towards their pitch, so tests of a first impression need a new or reset one.
 */
#include "dsp/pitch/PitchDetector.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

namespace
{
constexpr float voiceClarity = 0.5f;

struct Frame
{
    /** A sum of harmonics, the loudest one first. */
    Frame (double frequency, std::vector<double> harmonics, double level = 0.3)
    {
        // Entry h sounds at h + 1 times the frequency, so { 0.08, 1 } at 220 Hz is mostly 440 Hz.
        for (int i = 0; i < PitchDetector::frameSize; ++i)
            for (size_t h = 0; h < harmonics.size(); ++h)
                samples[i] += float (level * harmonics[h] *
                                     std::sin (2 * 3.14159265 * frequency * double (h + 1) * i /
                                               PitchDetector::sampleRate));
    }

    float samples[PitchDetector::frameSize] = {};
};
} // namespace

TEST (PitchDetector, findsThePeriodOfTones)
{
    // In the last set of harmonics the second is the loudest, yet the period of the fundamental
    // has to be found.
    for (const auto frequency : { 60.0, 110.0, 220.0, 440.0, 700.0 })
        for (const auto& harmonics :
             { std::vector<double> { 1 }, { 1, 0.5, 0.3, 0.2 }, { 0.3, 1, 0.6, 0.4 } })
        {
            PitchDetector detector;
            const auto period =
                detector.findPeriod (Frame (frequency, harmonics).samples, voiceClarity, 0);
            EXPECT_NEAR (PitchDetector::sampleRate / period / frequency, 1, 0.01) << frequency;
        }
}

TEST (PitchDetector, findsNothingInSilenceAndNoise)
{
    PitchDetector detector;
    // Without harmonics the frame stays at zero.
    Frame frame (440, {});
    EXPECT_EQ (detector.findPeriod (frame.samples, voiceClarity, 0), 0);

    std::minstd_rand random;
    for (auto& sample : frame.samples)
        sample = std::uniform_real_distribution<float> (-1, 1) (random);
    EXPECT_EQ (detector.findPeriod (frame.samples, voiceClarity, 0), 0);
}

TEST (PitchDetector, staysNearTheLastPitch)
{
    // Nearly all of this is at 440 Hz, and only a trace makes its period twice as long
    const Frame ambiguous (220, { 0.08, 1 });
    const auto findFrequency = [&] (PitchDetector& detector) {
        return PitchDetector::sampleRate / detector.findPeriod (ambiguous.samples, voiceClarity, 0);
    };

    PitchDetector detector;
    for (int i = 0; i < 5; ++i)
        detector.findPeriod (Frame (440, { 1, 0.5 }).samples, voiceClarity, 0);
    // The same frame is read in two ways: as 440 Hz after five frames of that pitch, and as 220 Hz
    // once the reset has wiped the memory.
    EXPECT_NEAR (findFrequency (detector), 440, 4);

    detector.reset();
    EXPECT_NEAR (findFrequency (detector), 220, 2);
}

TEST (PitchDetector, followsItsNoteIntoAChord)
{
    // The partials are at 200, 300, 400, 600 and 900 Hz. Together they repeat 100 times a second
    // though nothing sounds at 100 Hz, which is what a detector without a past reports. After
    // hearing 300 Hz it stays with that note.
    const Frame fifth (100, { 0, 1, 1, 0.5, 0, 0.8, 0, 0, 0.3 }); // of 200 and 300 Hz

    for (const auto hasHeardNote : { false, true })
    {
        PitchDetector detector;
        for (int i = 0; hasHeardNote && i < 5; ++i)
            detector.findPeriod (Frame (300, { 1, 0.5, 0.3 }).samples, voiceClarity, 0);

        const auto period = detector.findPeriod (fifth.samples, voiceClarity, 0);
        EXPECT_NEAR (PitchDetector::sampleRate / period, hasHeardNote ? 300 : 100, 5);
    }
}
