/*
 * Reads a stereo ring at a fractional delay, counted back from the place samplesLeft before the
 * write position. Each read first builds a range that splits the position into an index and a
 * fraction, and returns silence if it lies outside what may be read. The sinc reads share one
 * summing loop and differ in their weights and in the newest sample they may touch, while the
 * others take one or four samples directly. A window for other uses is made at the end.
 */
#include "dsp/RingBufferReads.h"

#include <cmath>

namespace
{
constexpr float pi = 3.1415927f;

/** The samples of one read, in ring indices before wrapping. */
struct ReadRange
{
    // With a write position of 100, 10 samples left and a delay of 2.25, current is 90 and the
    // position 87.75, hence an index of 87 and a fraction of 0.75. The start never lies further
    // back than the size of the ring, beyond which older samples are overwritten.
    ReadRange (const RingBuffer& ringBuffer, int samplesLeft, double delay)
        : ring (ringBuffer),
          current (ring.writePos - samplesLeft),
          start (ring.writePos - std::min (ring.size, ring.fill + RingBuffer::numClearedSamples))
    {
        const auto position = current - delay;
        isInside = delay >= 0 && position >= start;

        if (isInside)
        {
            // A cast alone would round negative positions up and make the fraction negative.
            index = int (std::floor (position));
            fraction = float (position - index);
        }
    }

    StereoSample operator[] (int i) const
    {
        // The mask wraps negative indices too, provided that it is a power of two less 1.
        const auto wrapped = size_t (i & ring.mask);
        return { ring.channels[0][wrapped], ring.channels[1][wrapped] };
    }

    const RingBuffer& ring;
    int current, start, index = 0;
    float fraction = 0;
    bool isInside;
};

float getBandwidth (double speed)
{
    // Faster reading needs a lower cutoff against aliasing: a speed of 2 gives 0.45, and speeds up
    // to 1 give 0.9. Above 28.8 the result would fall below 1 / 32, and the full bandwidth is used
    // instead.
    const auto bandwidth = 0.9f / std::max (1.0f, std::abs (float (speed)));
    return bandwidth < 1.0f / 32 ? 1 : bandwidth;
}

/** Sums numPoints samples around the read position, each times its weight (distance). */
template <typename Weight>
StereoSample readSinc (const RingBuffer& ring, int samplesLeft, double delay, int numPoints,
                       int numPointsBefore, int lastIndex, Weight weight)
{
    const ReadRange range (ring, samplesLeft, delay);

    if (! range.isInside)
        return {};
    // Without a delay the sample is returned unfiltered. With 0 samples left, current is the write
    // position itself, which has no sample yet, so the result is silence.
    if (delay <= 0.00001)
        return samplesLeft >= 1 && samplesLeft <= ring.fill ? range[range.current]
                                                            : StereoSample {};

    // Limits a kernel to 64 points. The Blackman reads take one more than their taps, so those may
    // be 63 at most.
    float weights[64], left[64], right[64];
    const auto first = range.index - numPointsBefore;

    for (int k = 0; k < numPoints; ++k)
    {
        // Points past the last index repeat its sample, while those before the start get a weight
        // of 0 below.
        const auto sample = range[std::min (first + k, lastIndex)];
        left[k] = sample.left;
        right[k] = sample.right;
        weights[k] =
            first + k < range.start ? 0 : weight (float (k - numPointsBefore) - range.fraction);
    }

    StereoSample sum;
    for (int k = 0; k < numPoints; ++k)
    {
        sum.left += left[k] * weights[k];
        sum.right += right[k] * weights[k];
    }
    return sum;
}

StereoSample readBlackmanSinc (const SincInterpolator& kernel, const RingBuffer& ring,
                               int samplesLeft, double delay, double speed, int lastIndex)
{
    const auto bandwidth = getBandwidth (speed);
    const auto before = kernel.taps / 2;

    // The extra point covers the far end of the window, which moves with the fraction. The gain
    // shrinks with the bandwidth because a sinc half as narrow in frequency is twice as wide, and
    // its weights would add up to twice as much.
    return readSinc (ring, samplesLeft, delay, kernel.taps + 1, before, lastIndex,
                     [=, gain = bandwidth * kernel.gain,
                      inverseTaps = 1 / float (kernel.taps)] (float distance) {
                         // The first point falls below 0 by the fraction, which the clamp below
                         // corrects. The window takes the distance from its middle, 0 to 0.5.
                         const auto u = (distance + float (before)) * inverseTaps;
                         return gain * delaySinc (std::abs (distance) * bandwidth * pi) *
                                blackmanHarrisWindow (std::abs (std::clamp (u, 0.0f, 1.0f) - 0.5f));
                     });
}
} // namespace

StereoSample readRingBufferBlackmanSinc (const SincInterpolator& kernel, const RingBuffer& ring,
                                         int samplesLeft, double delay, double speed)
{
    // The last index is the current sample, so nothing newer than it enters the sum, even if the
    // ring already holds more.
    return readBlackmanSinc (kernel, ring, samplesLeft, delay, speed, ring.writePos - samplesLeft);
}

StereoSample readRingBufferBlackmanSincAhead (const SincInterpolator& kernel,
                                              const RingBuffer& ring, int samplesLeft, double delay,
                                              double speed)
{
    // May look ahead up to the newest sample written, which gives the kernel its real right half
    // where samples are left.
    return readBlackmanSinc (kernel, ring, samplesLeft, delay, speed, ring.writePos - 1);
}

StereoSample readRingBufferSinc (const SincInterpolator& kernel, const RingBuffer& ring,
                                 int samplesLeft, double delay, double speed)
{
    const auto bandwidth = getBandwidth (speed);

    // The window is the main lobe of a wider sinc, with its side lobes cut off at 0. The shift by
    // 1 centres it on the points: for 16 taps, distance + 1 runs from -7 to 8 less the fraction,
    // and the lobe ends at 8 on either side.
    return readSinc (ring, samplesLeft, delay, kernel.taps, kernel.taps / 2, ring.writePos - 1,
                     [=, windowStep = 2 * pi / float (kernel.taps)] (float distance) {
                         return bandwidth * delaySinc (std::abs (distance) * bandwidth * pi) *
                                std::max (0.0f, delaySinc (std::abs (distance + 1) * windowStep));
                     });
}

float readRingBufferSincChannel (const SincInterpolator& kernel, const RingBuffer& ring,
                                 int channel, int samplesLeft, double delay, double speed)
{
    // Costs as much as a stereo read, so a caller that needs both channels should not call this
    // twice.
    const auto both = readRingBufferSinc (kernel, ring, samplesLeft, delay, speed);
    return channel == 0 ? both.left : both.right;
}

StereoSample readRingBufferFloor (const RingBuffer& ring, int samplesLeft, double delay)
{
    const ReadRange range (ring, samplesLeft, delay);
    return range.isInside ? range[range.index] : StereoSample {};
}

StereoSample readRingBufferCubic (const RingBuffer& ring, int samplesLeft, double delay)
{
    const ReadRange range (ring, samplesLeft, delay);

    if (! range.isInside)
        return {};

    StereoSample s[4];
    // At either end the outermost sample is repeated for the neighbours that are out of range.
    for (int k = 0; k < 4; ++k)
        s[k] = range[std::clamp (range.index + k - 1, range.start, range.current)];

    return {
        cubicInterpolate (s[0].left, s[1].left, s[2].left, s[3].left, range.fraction),
        cubicInterpolate (s[0].right, s[1].right, s[2].right, s[3].right, range.fraction),
    };
}

std::vector<float> makeHannWindow (int n)
{
    std::vector<float> window;
    auto sum = 0.0;

    for (int i = 0; i < n; ++i)
    {
        window.push_back (0.5f - 0.5f * std::cos (pi * 2 * float (i) / float (n - 1)));
        sum += window.back();
    }

    // Scales the values to an average of 1. For n = 5 they are 0, 0.5, 1, 0.5, 0 with a sum of 2,
    // and the factor 2.5 makes them 0, 1.25, 2.5, 1.25, 0.
    for (auto& value : window)
        value *= float (n / sum);
    return window;
}
