/*
 * Fills a ring with signals whose values follow from the sample index, then compares its counters,
 * its slots and the interpolating reads with values computed from that index. A read starts at the
 * current sample, which lies samplesLeft before the write position, and goes back by the delay:
 * with 100 samples written and 10 left, the current one has index 90. The right channel carries
 * the negated left one, so a mix-up of the two would show.
 */
#include "dsp/delay/RingBufferReads.h"

#include "core/Pi.h"
#include "dsp/delay/SincKernels.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numeric>

namespace
{
/** Writes numSamples of signal (index) and its negative, in blocks of up to 512. */
template <typename Signal>
void writeSignal (RingBuffer& ring, int numSamples, Signal signal)
{
    StereoPort port;
    port.perSample = true;

    for (int begin = 0; begin < numSamples; begin += maxSubBlockSize)
    {
        const auto count = std::min (maxSubBlockSize, numSamples - begin);
        for (int i = 0; i < count; ++i)
        {
            port.samples[0][i] = signal (begin + i);
            port.samples[1][i] = -port.samples[0][i];
        }
        ring.write (port, count);
    }
}

// Starts at 1, so that the first sample written differs from an empty slot.
float ramp (int i) { return float (i + 1); }
} // namespace

TEST (RingBuffer, wrapsAndCountsSilence)
{
    RingBuffer ring (1024);
    EXPECT_EQ (ring.silentCount, 1024u);

    writeSignal (ring, 1124, ramp);
    // 1124 samples go once around the 1024 slots and 100 further. Slot 99 holds the newest sample,
    // 1124, and slot 100 the oldest one left, 101, negated on the right.
    EXPECT_EQ (ring.writePos, 100);
    EXPECT_EQ (ring.fill, 1024);
    EXPECT_EQ (ring.silentCount, 0u);
    EXPECT_EQ (ring.channels[0][99], 1124);
    EXPECT_EQ (ring.channels[1][100], -101);

    StereoPort constant;
    constant.setConstant (0.7f);
    ring.write (constant, 500);
    ring.write (constant, 500);
    // A port that holds one value is stored as zeros and counts as silence, even at 0.7. The two
    // blocks fill slots 100 to 1023 and 0 to 75, so slot 76 still has its old sample, 1101.
    EXPECT_EQ (ring.silentCount, 1000u);
    EXPECT_EQ (ring.channels[0][99], 1124);
    EXPECT_EQ (ring.channels[0][100], 0); // both ends of the constant blocks
    EXPECT_EQ (ring.channels[0][75], 0);
    EXPECT_EQ (ring.channels[0][76], 77 + 1024);
}

TEST (RingBuffer, readsNothingFromBeforeAClear)
{
    RingBuffer ring (1024);
    writeSignal (ring, 2000, [] (int) { return 1e6f; });
    ring.clearAroundWritePosition();
    writeSignal (ring, 100, ramp);

    const SincInterpolator kernel { 15, sincKernelGain };

    // These delays straddle the start of the 100 new samples and the reach of the kernel beyond
    // it, then go far past the ring's size. The bound of 2 leaves room for the first small values
    // of the ramp, but a few millionths of an old sample of 1e6 would break it.
    for (double delay : { 99.5, 110.0, 129.5, 130.5, 500.0, 1023.0, 1e12 })
        for (int samplesLeft : { 1, 20 })
        {
            const auto speed = 1.0;
            const auto read = readRingBufferBlackmanSinc (kernel, ring, samplesLeft, delay, speed);
            EXPECT_LT (std::abs (read.left), 2) << delay;
            EXPECT_LT (std::abs (readRingBufferCubic (ring, samplesLeft, delay).left), 2) << delay;
            EXPECT_LT (std::abs (readRingBufferFloor (ring, samplesLeft, delay).left), 2) << delay;
        }
}

TEST (RingBufferReads, followASineBetweenTheSamples)
{
    RingBuffer ring (1024);
    const auto sine = [] (double i) { return float (std::sin (0.2 * i)); };
    writeSignal (ring, 1500, sine); // wraps

    const SincInterpolator kernel { 15, sincKernelGain }, wideKernel { 63, 1 };

    // The wide kernel reaches about 31 samples to either side, so delays start at 40 to keep it
    // behind the newest sample even with 1 sample left.
    for (int samplesLeft : { 1, 300 })
        for (double delay = 40; delay < 300; delay += 7.3)
        {
            const auto expected = sine (1500 - samplesLeft - delay);
            const auto check = [&] (StereoSample read, float tolerance) {
                EXPECT_NEAR (read.left, expected, tolerance) << delay;
                EXPECT_EQ (read.right, -read.left);
            };
            check (readRingBufferBlackmanSinc (kernel, ring, samplesLeft, delay, 1), 0.02f);
            check (readRingBufferBlackmanSincAhead (kernel, ring, samplesLeft, delay, 1), 0.02f);
            check (readRingBufferSinc (wideKernel, ring, samplesLeft, delay, 1), 0.03f);
            check (readRingBufferCubic (ring, samplesLeft, delay), 0.001f);
        }
}

TEST (RingBufferReads, matchTheKernelSummedPointByPoint)
{
    RingBuffer ring (256);
    const auto noise = [] (int i) { return float (std::sin (i * i * 0.37)); };
    writeSignal (ring, 300, noise);

    const auto sinc = [] (double x) { return x == 0 ? 1 : std::sin (x) / x; };
    const SincInterpolator kernel { 15, sincKernelGain };

    for (double speed : { 1.0, -2.0, 40.0 })
        for (double delay : { 3.25, 57.75, 200.5 }) // the first kernel needs samples still to come
        {
            // Faster reading narrows the band to avoid aliasing: 0.9 at speed 1 and 0.45 at -2, as
            // direction doesn't matter. Above 28.8 the full band is used again.
            const auto bandwidth = speed > 28.8 ? 1 : 0.9 / std::max (1.0, std::abs (speed));
            // This is 280 - delay, as the current sample has index 280. A delay of 3.25 gives
            // 276.75, so the kernel would reach up to 284.
            const auto position = 299 - 20 - delay + 1;
            const auto whole = std::floor (position);
            auto expected = 0.0;

            for (int k = 0; k <= 15; ++k)
            {
                const auto distance = whole + k - 7 - position;
                const auto angle = 2 * pi * (distance + 7) / 15;
                const auto window = 0.35875 - 0.48829 * std::cos (angle) +
                                    0.14128 * std::cos (2 * angle) - 0.01168 * std::cos (3 * angle);
                // Samples after the current one are replaced by sample 280, though the ring
                // already holds them up to 299. A point more than 7 before the position lies
                // outside the window and adds nothing.
                expected += noise (int (std::min (whole + k - 7, 280.0))) * bandwidth *
                            double (sincKernelGain) * sinc (distance * bandwidth * pi) *
                            std::max (0.0, distance < -7 ? 0 : window);
            }

            const auto read = readRingBufferBlackmanSinc (kernel, ring, 20, delay, speed);
            EXPECT_NEAR (read.left, expected, 0.001) << speed << " " << delay;
        }
}

TEST (SincKernels, giveTheSameOnEveryProcessor)
{
    std::vector<float> samples;
    for (int i = 0; i < 64; ++i)
        samples.push_back (std::sin (float (i * i) * 0.37f));

    for (int taps : { 15, 33, 63 })
        for (const auto kernel : { &SincKernels::sincWindow, &SincKernels::blackmanHarrisWindow })
            for (float fraction : { 0.0f, 0.3f, 1.0f })
            {
                SincSum sum { taps, fraction, 0.9f, { samples.data(), samples.data() }, {} };
                (sincKernelsSse.*kernel) (sum);
                // The sum is used again for the next kernel, so its result has to be copied first.
                // Both channels read the same samples, which lets the right result stand against
                // the left one.
                const auto expected = sum.result[0];
                (getSincKernels().*kernel) (sum);
                EXPECT_NEAR (sum.result[1], expected, 1e-5);
                EXPECT_NEAR (expected, samples[size_t (taps / 2) + size_t (fraction)], 0.5);
            }
}

TEST (RingBufferReads, giveTheCurrentSampleItselfWithoutDelay)
{
    RingBuffer ring (256);
    writeSignal (ring, 100, ramp);

    const SincInterpolator kernel { 15, sincKernelGain };
    EXPECT_EQ (readRingBufferBlackmanSinc (kernel, ring, 10, 0, 1).left, 91);
    EXPECT_EQ (readRingBufferSinc (kernel, ring, 10, 0, 1).left, 91);
    // A delay of 0.5 leads to 89.5, and rounding down gives index 89 with value 90.
    EXPECT_EQ (readRingBufferFloor (ring, 10, 0.5).left, 90);
    EXPECT_EQ (readRingBufferCubic (ring, 10, 0).left, 91);
    // A negative delay or NaN reads as silence.
    EXPECT_EQ (readRingBufferSinc (kernel, ring, 10, -1, 1).left, 0);
    EXPECT_EQ (readRingBufferSinc (kernel, ring, 10, std::nan (""), 1).left, 0);
}

TEST (HannWindow, sumsToItsLength)
{
    const auto window = makeHannWindow (512);
    // A plain Hann window averages 0.5, so this one is scaled by two to average 1.
    EXPECT_NEAR (std::accumulate (window.begin(), window.end(), 0.0), 512, 0.001);
    EXPECT_EQ (window[0], 0);
}
