/*
 * Reads single stereo samples at fractional distances behind the write position. ReadRange turns
 * the delay into an index and a fraction and decides whether the place holds any audio; the floor,
 * cubic and sinc reads then differ in how many neighbours they combine. Indices stay unwrapped,
 * and may be negative, until a sample is fetched, so that they can be compared with the limits of
 * the range.
 */
#include "dsp/delay/RingBufferReads.h"

#include "core/Pi.h"
#include "dsp/Interpolation.h"
#include "dsp/delay/SincKernels.h"

#include <cmath>

namespace
{
/** The samples of one read, in ring indices before wrapping. */
struct ReadRange
{
    // The start lies up to 31 samples before the first one written, where a clear has left zeros,
    // but never further back than the ring is long.
    ReadRange (const RingBuffer& ringBuffer, int samplesLeft, double delay)
        : ring (ringBuffer),
          current (ring.writePos - samplesLeft),
          start (ring.writePos - std::min (ring.size, ring.fill + RingBuffer::numClearedSamples))
    {
        const auto position = current - delay;
        // A negative delay or one beyond the start makes the read return silence.
        isInside = delay >= 0 && position >= start;

        if (isInside)
        {
            // Needs floor, as a cast would round negative positions up: -2.25 gives index -3 and
            // fraction 0.75.
            index = int (std::floor (position));
            fraction = float (position - index);
        }
    }

    StereoSample operator[] (int i) const
    {
        // The mask wraps negative indices too: in a ring of 1024, -3 becomes 1021.
        const auto wrapped = size_t (i & ring.mask);
        return { ring.channels[0][wrapped], ring.channels[1][wrapped] };
    }

    const RingBuffer& ring;
    int current, start, index = 0;
    float fraction = 0;
    bool isInside;
};

/** Points beyond lastIndex repeat the sample there. */
StereoSample readSinc (const SincInterpolator& kernel, const RingBuffer& ring, int samplesLeft,
                       double delay, double speed, int lastIndex, SincKernels::Kernel sumPoints)
{
    const ReadRange range (ring, samplesLeft, delay);

    if (! range.isInside)
        return {};
    // With practically no delay the sample is returned as it is, without the kernel and whatever
    // the speed. It must be one that has been written.
    if (delay <= 0.00001)
        return samplesLeft >= 1 && samplesLeft <= ring.fill ? range[range.current]
                                                            : StereoSample {};

    // 63 taps use 64 points, from 31 before the index to 32 after it, which just fills the copies
    // below. 15 taps use 16 points, from 7 before to 8 after.
    const auto numPoints = kernel.taps + 1, first = range.index - kernel.taps / 2;
    const auto firstWrapped = first & ring.mask;
    float copies[2][64];
    SincSum sum { kernel.taps, range.fraction, getSincBandwidth (speed), {}, {} };

    // The kernel can read straight from the ring only if its points all lie within the limits and
    // don't cross the ring's end: with 1024 samples and 64 points, the first may be at 960 at
    // most.
    if (first >= range.start && first + kernel.taps <= lastIndex &&
        firstWrapped + numPoints <= ring.size)
    {
        for (const auto c : { 0, 1 })
            sum.samples[c] = ring.channels[c].data() + firstWrapped;
    }
    else
    {
        // Otherwise the points are gathered one by one, with zeros before the start and the last
        // permitted sample repeated after the end.
        for (int k = 0; k < numPoints; ++k)
        {
            const auto sample =
                first + k < range.start ? StereoSample {} : range[std::min (first + k, lastIndex)];
            copies[0][k] = sample.left;
            copies[1][k] = sample.right;
        }
        sum.samples[0] = copies[0];
        sum.samples[1] = copies[1];
    }

    sumPoints (sum);
    return { sum.result[0] * kernel.gain, sum.result[1] * kernel.gain };
}
} // namespace

StereoSample readRingBufferBlackmanSinc (const SincInterpolator& kernel, const RingBuffer& ring,
                                         int samplesLeft, double delay, double speed)
{
    return readSinc (kernel, ring, samplesLeft, delay, speed, ring.writePos - samplesLeft,
                     getSincKernels().blackmanHarrisWindow);
}

StereoSample readRingBufferBlackmanSincAhead (const SincInterpolator& kernel,
                                              const RingBuffer& ring, int samplesLeft, double delay,
                                              double speed)
{
    return readSinc (kernel, ring, samplesLeft, delay, speed, ring.writePos - 1,
                     getSincKernels().blackmanHarrisWindow);
}

StereoSample readRingBufferSinc (const SincInterpolator& kernel, const RingBuffer& ring,
                                 int samplesLeft, double delay, double speed)
{
    return readSinc (kernel, ring, samplesLeft, delay, speed, ring.writePos - 1,
                     getSincKernels().sincWindow);
}

StereoSample readRingBufferFloor (const RingBuffer& ring, int samplesLeft, double delay)
{
    const ReadRange range (ring, samplesLeft, delay);
    // Rounds the position down and so the delay up: 2.5 reads the sample 3 back.
    return range.isInside ? range[range.index] : StereoSample {};
}

StereoSample readRingBufferCubic (const RingBuffer& ring, int samplesLeft, double delay)
{
    const ReadRange range (ring, samplesLeft, delay);

    if (! range.isInside)
        return {};

    StereoSample s[4];
    // Takes one point before the index and two after it. At the current sample there is nothing
    // later to use, so that one is repeated.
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
        window.push_back (0.5f - 0.5f * std::cos (float (2 * pi) * float (i) / float (n - 1)));
        sum += window.back();
    }

    // Five values of 0, 0.5, 1, 0.5 and 0 sum to 2 and are scaled by 2.5. Needs n of at least 3,
    // as shorter windows have no sum to divide by.
    for (auto& value : window)
        value *= float (n / sum);
    return window;
}
