/*
 * Keeps the low or the high side of a crossover point, in place, with sections of first or second
 * order depending on the slope. For each block, run turns the frequency control into tangents,
 * Sections::toCoefficient makes coefficients of them, and tick takes every stereo sample through
 * the chain. The states outlast the block in CrossoverFilter and are copied out and back around
 * the loop. prepare has to come before process, because the sample rate starts at 0 and is divided
 * by.
 */
#include "dsp/CrossoverFilter.h"

#include "core/Pi.h"
#include "dsp/FrequencyControl.h"
#include "dsp/VectorMaths.h"

namespace
{
/** A first-order filter, or two with the allpass that brings the other band's phase in line. */
template <bool highPass, size_t numSections>
struct OnePoles
{
    static constexpr auto highestFrequency = 0.4999; // of the sample rate

    static float toCoefficient (TangentFraction<float> t)
    {
        return t.numerator / (t.denominator + t.numerator);
    }

    StereoFloat tick (StereoFloat x, float coefficient)
    {
        for (size_t s = 0; s < numSections; ++s)
        {
            const auto low = states[s].lowPass (x, coefficient);

            // With l and h = 1 - l for the two sides' responses, three sections make l * l * (l -
            // h) and h * h * (h - l), which add up to the square of l - h. The last section needs
            // its opposite signs: with equal ones the sides would cancel at the crossover
            // frequency.
            if (s < 2)
                x = highPass ? x - low : low;
            else
                x = highPass ? x - 2 * low : 2 * low - x;
        }
        return x;
    }

    CrossoverFilter::OnePoleStates states;
};

/** Two Butterworth filters of second order. They run in double precision: near 20 Hz the rounding
    of single-precision coefficients would change the level. */
template <bool highPass>
struct Biquads
{
    static constexpr auto highestFrequency = 1 / 2.02;

    struct Coefficients
    {
        double b0, a1, a2;
    };

    // Scaled so that the newest output counts once; tick derives the other input weights from b0.
    // At a quarter of the sample rate the tangent is 1, which gives b0 = 0.293, a1 = 0 and a2 =
    // 0.172 for either side.
    static Coefficients toCoefficient (TangentFraction<float> tangent)
    {
        const double n = tangent.numerator, d = tangent.denominator;
        const auto square = n * n + d * d, damping = 1.4142135623730951 * n * d;
        const auto scale = 1 / (square + damping);
        return { (highPass ? d * d : n * n) * scale, 2 * (n * n - d * d) * scale,
                 (square - damping) * scale };
    }

    StereoFloat tick (StereoFloat in, const Coefficients& c)
    {
        auto x = __builtin_convertvector(in, StereoDouble);

        for (size_t s = 0; s < 2; ++s)
        {
            auto& [x1, x2] = states[s];
            const auto& [y1, y2] = states[s + 1];
            // The first filter's outputs are the second one's inputs, so the middle pair serves
            // both. It still holds the older outputs here, as only the next round moves it on.
            const auto y = c.b0 * (x + (highPass ? -2 : 2) * x1 + x2) - c.a1 * y1 - c.a2 * y2;
            x2 = x1;
            x1 = x;
            x = y;
        }

        auto& [y1, y2] = states[2];
        y2 = y1;
        y1 = x;
        return __builtin_convertvector(x, StereoFloat);
    }

    CrossoverFilter::BiquadStates states;
};

/** Filters through sections that start from the given states and leave them there. */
template <typename Sections, typename States>
void run (States& states, double sampleRate, StereoPort& audio, const ControlPort& frequency,
          int count)
{
    const auto filter = [&] (auto coefficient) {
        Sections sections { states };
        processStereo (audio, count,
                       [&] (StereoFloat x, int i) { return sections.tick (x, coefficient (i)); });
        states = sections.states;
    };

    const auto lowestAngle = float (pi * baseFrequency / sampleRate);
    const auto highestAngle = float (pi * Sections::highestFrequency);
    float numerators[maxSubBlockSize], denominators[maxSubBlockSize];

    // Reads and writes whole vectors, even past count, so the arrays need room up to the next
    // multiple of numLanes.
    for (int i = 0; i < (frequency.perSample ? count : 1); i += numLanes)
    {
        // Control values from 0 to 1 span ten octaves. The limit stays short of pi / 2, where the
        // tangent has its pole.
        const auto angle = lowestAngle * exp2 (10 * load (frequency.samples[0] + i));
        const auto tangent = tangentFraction (atMost (angle, highestAngle));
        store (numerators + i, tangent.numerator);
        store (denominators + i, tangent.denominator);
    }

    const auto toCoefficient = [&] (int i) {
        return Sections::toCoefficient ({ numerators[i], denominators[i] });
    };
    if (frequency.perSample)
        filter (toCoefficient);
    else
        filter ([held = toCoefficient (0)] (int) { return held; });
}
} // namespace

void CrossoverFilter::reset()
{
    onePoles = {};
    biquads = {};
}

void CrossoverFilter::process (StereoPort& audio, const ControlPort& frequency,
                               CrossoverFilterSlope slope, int count)
{
    // The slopes don't share the meaning of their states, so what another one left behind would
    // sound as a burst.
    if (slope != lastSlope)
        reset();
    lastSlope = slope;

    // low and high only carry their types; run builds its own sections from states.
    const auto runEither = [&] (auto low, auto high, auto& states) {
        if (highPass)
            run<decltype (high)> (states, sampleRate, audio, frequency, count);
        else
            run<decltype (low)> (states, sampleRate, audio, frequency, count);
    };

    switch (slope)
    {
        case CrossoverFilterSlope::Db6:
            return runEither (OnePoles<false, 1> {}, OnePoles<true, 1> {}, onePoles);
        case CrossoverFilterSlope::Db12:
            return runEither (OnePoles<false, 3> {}, OnePoles<true, 3> {}, onePoles);
        case CrossoverFilterSlope::Db24:
            return runEither (Biquads<false> {}, Biquads<true> {}, biquads);
    }
}
