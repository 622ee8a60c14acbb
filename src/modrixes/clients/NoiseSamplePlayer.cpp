/*
 * Plays a loop of 16-bit samples into a stereo port at any speed. Where no change of speed is
 * needed, the samples are copied straight from the loop. Otherwise a position moves through it,
 * and one of two readers interpolates between the neighbours that it finds in a window of floats.
 * The window lives for one call, and only the position is kept between blocks.
 */
#include "modrixes/clients/NoiseSamplePlayer.h"

#include "dsp/Control.h"
#include "dsp/Gains.h"
#include "dsp/Interpolation.h"
#include "dsp/delay/SincKernels.h"
#include "modrixstates/NoiseModrixNoiseDefinition.h"

namespace
{
/** A stretch of the loop as floats, which moves on when a reader needs what lies beyond it. */
struct LoopWindow
{
    static constexpr int size = 256;

    // In mono both channels read the first source, and a noise with a single channel does the
    // same, as its front is also its back. The factor 2^-15 brings 16-bit samples into the range
    // from -1 to 1.
    LoopWindow (const NoiseSamples& noise, bool isMono)
        : sources { noise.channels.front().data(),
                    (isMono ? noise.channels.front() : noise.channels.back()).data() },
          length (int (noise.channels.front().size())),
          gain (noise.gain * 0x1p-15f)
    {
    }

    /** The index may lie outside the loop. */
    void copy (int channel, int index, float* destination, int count) const
    {
        // The double remainder also brings negative indices into the loop: with a length of 100,
        // -16 becomes 84. After the 16 samples up to the end, the copy goes on at 0, as often as
        // needed, so a loop may be shorter than count. It must not be empty.
        for (index = (index % length + length) % length; count > 0; index = 0)
        {
            const auto numAtOnce = std::min (count, length - index);

            for (int i = 0; i < numAtOnce; ++i)
                destination[i] = gain * float (sources[channel][index + i]);

            destination += numAtOnce;
            count -= numAtOnce;
        }
    }

    /** Where count samples from the index on stand in the window. */
    int find (int index, int count)
    {
        // The window starts out empty, so the first call fills it. Count must not exceed the
        // window's size, and a new call may overwrite what an earlier offset pointed to.
        if (index < first || index + count > end)
        {
            first = index;
            end = first + size;

            for (int c = 0; c < 2; ++c)
                copy (c, first, samples[c], size);
        }

        return index - first;
    }

    const int16_t* sources[2];
    int length;
    float gain;
    int first = 0, end = 0;
    float samples[2][size];
};

void readCubic (LoopWindow& loop, int index, float fraction, StereoPort& output, int i)
{
    // Takes one sample before the index and two after it; the fraction lies between the second and
    // the third of the four.
    const auto offset = loop.find (index - 1, 4);

    for (int c = 0; c < 2; ++c)
    {
        const auto* s = loop.samples[c] + offset;
        output.samples[c][i] = cubicInterpolate (s[0], s[1], s[2], s[3], fraction);
    }
}

/** Leaves out what would alias at this speed. */
void readSinc (LoopWindow& loop, int index, float fraction, double speed, StereoPort& output, int i)
{
    // The taps begin 16 samples before the index, which puts it in their middle. Asking for 40
    // keeps the seven samples behind the last tap inside the window too.
    constexpr int taps = 33, paddedTaps = 40;
    const auto offset = loop.find (index - taps / 2, paddedTaps);

    SincSum sum { taps, fraction, getSincBandwidth (speed), {}, {} };
    for (int c = 0; c < 2; ++c)
        sum.samples[c] = loop.samples[c] + offset;

    getSincKernels().sincWindow (sum);

    for (int c = 0; c < 2; ++c)
        output.samples[c][i] = sum.result[c];
}
} // namespace

void NoiseSamplePlayer::process (StereoPort& output, const NoiseModrixNoiseDefinition& noise,
                                 bool isMono, const ControlPort& pitch, int64_t clock, int n)
{
    LoopWindow loop (noise.samples, isMono);
    const auto baseSpeed = noise.samples.sampleRate / sampleRate;
    const auto isUnpitched = noise.isBasic || isHeldAt (pitch, 0.5f);
    output.perSample = true;

    if (isUnpitched && std::abs (baseSpeed - 1) <= 1e-12)
    {
        for (int c = 0; c < 2; ++c)
            loop.copy (c, int (clock % loop.length), output.channel (c), n);

        // Left where the next block begins, so that a pitch which starts to move then goes on from
        // here without a jump.
        position = double ((clock + n) % loop.length);
        return;
    }

    // Taken from the clock for every block, which ends whatever shift a moving pitch has left. A
    // noise at 44100 Hz played at 48000 Hz has a base speed of 0.91875, so clock 48000 stands for
    // position 44100.
    if (isHeldAt (pitch, 0.5f))
        position = double (clock) * baseSpeed;

    const auto ratios = toPitchRatio (mapControl (pitch, limitControl, n), n);

    for (int i = 0; i < n; ++i)
    {
        // Wrapping before the read keeps the index inside the loop, and the remainder keeps the
        // fraction.
        if (position >= loop.length)
            position = std::fmod (position, loop.length);

        const auto speed = isUnpitched ? baseSpeed : baseSpeed * valueAt (ratios, i);
        const auto index = int (position);
        const auto fraction = float (position - index);

        // Reading faster than the samples were made could alias, so it takes the costlier reader.
        // This can happen without any pitch, as with a noise at 48000 Hz played at 44100 Hz.
        if (speed > 1)
            readSinc (loop, index, fraction, speed, output, i);
        else
            readCubic (loop, index, fraction, output, i);

        position += speed;
    }
}
