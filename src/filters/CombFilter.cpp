/*
 * Feeds audio through a circular delay line whose delay follows the cutoff, and mixes the echo
 * with the input. prepare sizes the line and must come before process, which takes its wrap-around
 * mask from the length. settle gives the line and the blocker the same level, so that the blocker
 * finds no step in the first echo.
 */
#include "filters/CombFilter.h"

#include "dsp/PowerOfTwo.h"

/** Half of the feedback passes the clipper untouched. */
static StereoFloat saturateFeedback (StereoFloat x)
{
    const auto [lost, whole] = clippedPart (x);
    return x - 0.5f * x * lost / whole;
}

void CombFilter::prepare (double newSampleRate)
{
    sampleRate = float (newSampleRate);

    // The interpolation reads one sample beyond the whole delay, so the line must be longer than
    // the longest delay. A power of two lets a mask wrap the positions.
    line.assign (size_t (powerOfTwoFrom (int (newSampleRate / baseFrequency) + 3)), StereoFloat {});
    writePosition = 0;
}

void CombFilter::settle (StereoFloat level)
{
    blocker.state = saturateFeedback (level);
    std::fill (line.begin(), line.end(), blocker.state);
}

void CombFilter::process (StereoPort& audio, const FilterControls& controls, bool positive,
                          int count)
{
    const auto blockerGain = OnePole::toGain (100, sampleRate);
    const auto longest = float (sampleRate / baseFrequency);
    const auto toDelays = [=] (StereoFloat ratio) {
        // At least 1, as the sample at the current position isn't written until after the read.
        return limit (longest / limit (ratio, 1, 1024), 1, longest);
    };
    const auto toFeedback = [] (float x) {
        return 0.99f * std::sqrt (std::min (1.0f, std::max (0.0f, x)));
    };

    withStereoCutoff (controls, count, toDelays, [&] (auto delays) {
        withControl (controls.resonance, toFeedback, [&] (auto feedback) {
            auto* samples = line.data();
            const auto mask = int (line.size()) - 1;
            const auto sign = positive ? 1.0f : -1.0f;
            auto position = writePosition;
            auto filter = blocker;

            processStereo (audio, count, [&] (StereoFloat x, int i) {
                const auto delay = delays (i);
                const auto readChannel = [&] (int c) {
                    // A delay of 10.25 reads 10 and 11 samples back and goes a quarter of the way
                    // from the nearer to the farther; the mask wraps negative positions.
                    const auto whole = int (delay[c]);
                    const auto near = samples[(position - whole) & mask][c];
                    const auto far = samples[(position - whole - 1) & mask][c];
                    return near + (delay[c] - float (whole)) * (far - near);
                };
                const StereoFloat delayed = { readChannel (0), readChannel (1) };

                const auto echo = sign * filter.highPass (delayed, blockerGain);
                const auto in = x + feedback (i) * echo;
                samples[position] = saturateFeedback (in);
                position = (position + 1) & mask;

                // The gain falls as the feedback rises, from 0.75 at 0 to about 0.43 at 0.99.
                return 0.75f / (0.75f * feedback (i) + 1) * (in + echo);
            });

            writePosition = position;
            blocker = filter;
        });
    });
}
