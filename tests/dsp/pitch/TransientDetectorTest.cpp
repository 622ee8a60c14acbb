/*
 * Runs a detector block by block over noise with known beats and compares its marks with where
 * those beats start. findTransients() adds each block's start to its marks, so the results are
 * positions in the whole signal and don't depend on the block size. It doesn't reset the detector,
 * so a second run on the same one needs reset() first.
 */
#include "dsp/pitch/TransientDetector.h"

#include "dsp/StereoSignal.h"

#include <gtest/gtest.h>

namespace
{
std::vector<int> findTransients (TransientDetector& detector, const StereoSignal& signal,
                                 int blockSize = 512)
{
    std::vector<int> found;
    processInBlocks (signal, blockSize, [&] (auto& port, int start, int count) {
        TransientMarks marks;
        detector.process (port, marks, count);
        for (int i = 0; i < marks.count; ++i)
            found.push_back (start + marks[i]);
    });
    return found;
}

/** Noise that jumps up by 20 dB three times and dies away after each. */
StereoSignal beats (float level)
{
    auto signal = noise (44100);
    for (auto& channel : signal.channels)
        for (size_t i = 0; i < channel.size(); ++i)
        {
            // For i below 10000 the unsigned subtraction would wrap round, so a huge age stands in
            // and leaves the factor at 0.01. At 10000, 22000 and 34000 the age is 0 and the factor
            // 1.
            const auto age = i < 10000 ? 1e6f : float ((i - 10000) % 12000);
            channel[i] *= level * (0.01f + 0.99f * std::exp (-age / 2000));
        }
    return signal;
}
} // namespace

TEST (TransientDetector, marksBeatsOfAnyLevelAfterItsLatency)
{
    for (const auto level : { 1.0f, 0.03f })
        for (const auto& [sampleRate, blockSize] : { std::pair { 44100, 37 }, { 8000, 512 } })
        {
            TransientDetector detector;
            detector.prepare (sampleRate);
            const auto marks = findTransients (detector, beats (level), blockSize);

            // The noise setting in at 0 counts as a transient too.
            const int starts[] = { 0, 10000, 22000, 34000 };
            ASSERT_EQ (marks.size(), std::size (starts));
            for (size_t i = 0; i < marks.size(); ++i)
                EXPECT_NEAR (marks[i], starts[i] + detector.getLatency(), 25) << level;
        }
}

TEST (TransientDetector, startsAnewAfterAReset)
{
    TransientDetector detector;
    detector.prepare (48000);
    EXPECT_EQ (detector.getLatency(), 480);

    const auto expected = findTransients (detector, beats (1));
    detector.reset();
    EXPECT_EQ (findTransients (detector, beats (1)), expected);
}
