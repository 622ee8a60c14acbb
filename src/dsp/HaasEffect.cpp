/*
 * Delays one channel against the other by a time that grows with the distance of the position from
 * the centre, and blends the delayed sound in by the mix. Both channels write their rings from one
 * shared write position, which moves on only when the two are done. prepare must run first,
 * because the mask comes from the size of the rings.
 */
#include "dsp/HaasEffect.h"

#include "dsp/Control.h"
#include "dsp/PowerOfTwo.h"

#include <cmath>

namespace
{
constexpr auto longestSeconds = 0.04f;

/** Rises with the cube of the distance from the centre, and a little faster at first. */
float toSeconds (float distance)
{
    // A negative distance becomes 0, so the channel on the other side is not delayed. For a
    // position of 0.75 the left one has x = 0.5 and gets 40 * 0.125 = 5 ms; the second term has
    // just ended there.
    const auto x = std::min (1.0f, std::max (0.0f, 2 * distance));
    return (40 * x * x * x + std::max (0.0f, 2 * x * (1 - 2 * x))) / 1000;
}
} // namespace

void HaasEffect::prepare (double newSampleRate)
{
    sampleRate = float (newSampleRate);

    // The 2 extra samples are the current one and the older neighbour that the interpolation
    // reads. A power of two lets a mask wrap the indices.
    for (auto& ring : rings)
        ring.assign (size_t (powerOfTwoFrom (int (longestSeconds * sampleRate) + 2)), 0.0f);
    writePosition = 0;
}

void HaasEffect::reset()
{
    for (auto& ring : rings)
        std::fill (ring.begin(), ring.end(), 0.0f);
}

void HaasEffect::process (StereoPort& audio, const ControlPort& position, const ControlPort& mix,
                          int count)
{
    audio.expandConstant (count);
    const auto mask = int (rings[0].size()) - 1;

    for (const auto c : { 0, 1 })
    {
        // A held delay is a whole number of samples, which keeps the treble; a moving one glides.
        const auto toSamples = [&] (float x) {
            const auto delay = sampleRate * toSeconds (c == 0 ? x - 0.5f : 0.5f - x);
            return position.perSample ? delay : std::trunc (delay);
        };

        withControl (position, toSamples, [&] (auto delay) {
            withControl (
                mix, [] (float m) { return m; },
                [&] (auto share) {
                    auto* samples = audio.channel (c);
                    auto* ring = rings[c].data();

                    for (int i = 0; i < count; ++i)
                    {
                        const auto now = writePosition + i;
                        // Written before it is read, so that a delay of 0 gives the sample itself.
                        ring[now & mask] = samples[i];

                        const auto whole = int (delay (i));
                        const auto near = ring[(now - whole) & mask];
                        const auto far = ring[(now - whole - 1) & mask];
                        const auto delayed = near + (delay (i) - float (whole)) * (far - near);
                        samples[i] += share (i) * (delayed - samples[i]);
                    }
                });
        });
    }

    writePosition = (writePosition + count) & mask;
}
