#include "dsp/delay/HaasEffect.h"

#include "definitions/ControlScales.h"
#include "dsp/Control.h"
#include "dsp/PowerOfTwo.h"

#include <cmath>

namespace
{
constexpr auto longestSeconds = 0.04f;

/** For a position at that distance from the centre. */
float toSeconds (float distance)
{
    return haasTimeToSeconds (std::min (1.0f, std::max (0.0f, 2 * distance)));
}
} // namespace

void HaasEffect::prepare (double newSampleRate)
{
    sampleRate = float (newSampleRate);

    for (auto& ring : rings)
        ring.setSize (powerOfTwoFrom (int (longestSeconds * sampleRate) + 1 + maxSubBlockSize));
}

void HaasEffect::reset()
{
    for (auto& ring : rings)
        ring.clear();
}

void HaasEffect::process (StereoPort& audio, const ControlPort& position, const ControlPort& mix,
                          int count)
{
    audio.expandConstant (count);

    // The rings go on listening: what they hold is heard as soon as a control moves.
    for (const auto c : { 0, 1 })
        rings[c].write (audio.channel (c), count);

    if (isHeldAt (position, 0.5f) || isHeldAt (mix, 0))
        return;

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
                    const auto& ring = rings[c];

                    for (int i = 0; i < count; ++i)
                    {
                        const auto whole = int (delay (i)), back = count - i + whole;
                        const auto near = ring.get (back), far = ring.get (back + 1);
                        const auto delayed = near + (delay (i) - float (whole)) * (far - near);
                        samples[i] += share (i) * (delayed - samples[i]);
                    }
                });
        });
    }
}
