/*
 * Runs a chain of first-order allpasses whose negative feedback is solved within the same sample.
 * process turns the number of stages into a template argument, and processStages gives
 * processFilter a feedback map and a sample function that calls runChain. The stages and
 * lastOutput carry over from sample to sample.
 */
#include "filters/Phaser.h"

void Phaser::reset()
{
    std::fill_n (stages, maxStages, StereoFloat {});
    lastOutput = StereoFloat {};
}

inline StereoFloat Phaser::toCoefficient (StereoFloat ratio) const
{
    // With t = n / d the result is (t - 1) / (t + 1): -1 for t = 0 and 0 for t = 1. The limit
    // stays just under pi / 2, where a tangent has its pole.
    const auto [n, d] = tangentFraction (limit (lowestAngle * ratio, 0, 1.5704822f));
    return (n - d) / (n + d);
}

template <size_t numStages>
inline StereoFloat Phaser::runChain (StereoFloat x, StereoFloat a, float feedback)
{
    // What leaves each stage is what it remembers, plus the chain's input times a power of a.
    StereoFloat remembered[numStages + 1] = {}, power[numStages + 1] = { StereoFloat {} + 1 };

    for (size_t s = 0; s < numStages; ++s)
    {
        remembered[s + 1] = remembered[s] * a + stages[s];
        power[s + 1] = power[s] * a;
    }

    const auto open = remembered[numStages] + power[numStages] * x;

    // The feedback solved for this sample: its saturation is guessed from the last output, then
    // again from the first result. Half of the feedback passes the clipper untouched.
    auto guess = feedback * lastOutput;
    StereoFloat y, fed;

    for (int round = 0; round < 2; ++round)
    {
        // gain / (2 * whole) is the feedback left after clipping. A guess of 6 gives lost 5 and
        // whole 6, so 7 / 12 of it stays: 3 untouched and 0.5 from the clipped half.
        const auto [lost, whole] = clippedPart (guess);
        const auto gain = feedback * (2 * whole - lost);
        // The number of stages is even and feedback isn't negative, so the divisor never falls
        // below 2 * whole, which is at least 6.
        const auto scaled = open / (2 * whole + power[numStages] * gain);
        y = 2 * whole * scaled;
        fed = gain * scaled;
        guess = feedback * y;
    }

    const auto in = x - fed;
    // The states change only here, once the feedback is known, as open needed the old ones.
    for (size_t s = 0; s < numStages; ++s)
    {
        const auto stageIn = remembered[s] + power[s] * in;
        const auto stageOut = remembered[s + 1] + power[s + 1] * in;
        stages[s] = stageIn - a * stageOut;
    }

    lastOutput = y;
    return y;
}

template <size_t numStages>
void Phaser::processStages (StereoPort& audio, const FilterControls& controls, PhaserMode mode,
                            int count)
{
    // Lest they come back with old sound
    std::fill (stages + numStages, std::end (stages), StereoFloat {});

    if (mode == PhaserMode::Mixed)
        processFilter (
            *this, audio, controls, count,
            [] (float x) { return 0.55f * std::min (1.0f, std::max (0.0f, 1 - x)); },
            [] (auto& phaser, StereoFloat x, StereoFloat a, float feedback) {
                const auto wet = phaser.template runChain<numStages> (x, a, feedback);
                return 0.5f * (x + (1 + feedback * feedback) * wet);
            });
    else
        processFilter (
            *this, audio, controls, count,
            [] (float x) { return 0.99f * std::min (1.0f, std::max (0.0f, x)); },
            [] (auto& phaser, StereoFloat x, StereoFloat a, float feedback) {
                // At the highest feedback, 0.99, the input shrinks to about 0.51.
                const auto gain = 1 - 0.5f * feedback * feedback;
                return phaser.template runChain<numStages> (gain * x, a, feedback);
            });
}

void Phaser::process (StereoPort& audio, const FilterControls& controls, PhaserMode mode,
                      int numStages, int count)
{
    switch (numStages)
    {
        case 4:
            return processStages<4> (audio, controls, mode, count);
        case 8:
            return processStages<8> (audio, controls, mode, count);
        case 12:
            return processStages<12> (audio, controls, mode, count);
        default:
            return processStages<16> (audio, controls, mode, count);
    }
}
