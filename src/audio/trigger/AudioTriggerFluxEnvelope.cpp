/*
 * Measures for each sample how suddenly the sound gets louder. The input is split into bands, and
 * the louder channel of each band drives a fast envelope, which a slow one chases. What the fast
 * level has beyond a multiple of the slow one is joined over the bands and smoothed into the flux.
 * Bands are worked on four at a time, as the lanes of a vector. Prepare has to come first, since
 * rates and tunings depend on the sample rate; it leaves the envelopes and filters as they are,
 * which is what reset clears.
 */
#include "audio/trigger/AudioTriggerFluxEnvelope.h"

#include "core/Pi.h"
#include "dsp/FrequencyControl.h"
#include "dsp/VectorMaths.h"

void AudioTriggerFluxEnvelope::prepare (double newSampleRate)
{
    sampleRate = float (newSampleRate);
    generalBands = { tune (0, 3, 2) };
    // Eight bands take two groups of four lanes: bands 0 to 3 and 4 to 7.
    complexBands = { tune (0, 8, 4.5f), tune (4, 8, 4.5f) };
}

/** Four of the bands that share the ten octaves of hearing evenly. */
AudioTriggerFluxEnvelope::Tuning AudioTriggerFluxEnvelope::tune (int firstBand, int numBands,
                                                                 float gain) const
{
    const auto getFrequency = [&] (int edge) {
        // Also bounds the edge above the last band, which a group with an unused lane asks for.
        return std::min (20000.0f, controlToFrequency (float (edge) / float (numBands)));
    };

    const auto toEdge = [this] (Lanes frequency) {
        constexpr auto resistance = 2.82842712f;
        const auto g =
            padeTan (float (pi) * atMost (frequency / sampleRate, 0.499f)); // 0.5 has no tangent
        // The scale solves the filter's feedback in advance, so process gets its high output
        // without waiting a sample for the low and band ones.
        return Edge { g, resistance + g, 1 / (1 + g * (g + resistance)) };
    };

    Lanes lower {}, upper {}, gains {};

    for (int lane = 0; lane < 4; ++lane)
    {
        lower[lane] = getFrequency (firstBand + lane);
        upper[lane] = getFrequency (firstBand + lane + 1);
        // With three bands, the fourth lane is filtered like the others but adds nothing to the
        // sum.
        gains[lane] = firstBand + lane < numBands ? gain : 0;
    }

    // Rates for one sample, slightly faster in higher bands: at 48000 Hz, a band from 12000 Hz up
    // gets 1.25 times the pace of one near 0, so its fast level falls by 150 * 1.25 / 48000, about
    // 0.004.
    const auto pace = (1 + lower / sampleRate) / sampleRate;
    return { toEdge (lower), toEdge (upper), 150 * pace, 200 * pace, gains };
}

AudioTriggerFluxEnvelope::Lanes AudioTriggerFluxEnvelope::toRate (float frequency) const
{
    // At 48000 Hz, 10000 becomes about 0.21; low sample rates stop at 0.5.
    return spread (std::min (0.5f, frequency / sampleRate));
}

inline AudioTriggerFluxEnvelope::Filter::Outputs
AudioTriggerFluxEnvelope::Filter::process (Lanes x, const Edge& edge)
{
    const auto high = (x - (edge.damping * first + second)) * edge.scale;
    const auto band = edge.tangent * high + first;
    const auto low = edge.tangent * band + second;
    // Both states are updated from this sample's outputs, and only after those are computed,
    // because high, band and low all need the old states.
    first = edge.tangent * high + band;
    second = edge.tangent * band + low;
    return { low, high };
}

/** The peak of both channels in each band. */
inline AudioTriggerFluxEnvelope::Lanes
AudioTriggerFluxEnvelope::Group::filter (const StereoPort& input, int i, const Tuning& tuning)
{
    Lanes peak {};

    for (int c = 0; c < 2; ++c)
    {
        auto x = spread (input.samples[c][i]);
        // Two equal high-passes, then two equal low-passes, for steeper edges. Each has its own
        // state in each channel, so none of the four can be shared.
        x = filters[c][0].process (x, tuning.lower).high;
        x = filters[c][1].process (x, tuning.lower).high;
        x = filters[c][2].process (x, tuning.upper).low;
        x = filters[c][3].process (x, tuning.upper).low;
        // Compares magnitudes in place of adding the channels, so that opposite signals don't
        // cancel out.
        peak = maximum (peak, magnitude (x));
    }

    return peak;
}

/** The higher the fast level has jumped, the longer this one takes to catch up with it. */
inline AudioTriggerFluxEnvelope::Lanes
AudioTriggerFluxEnvelope::Group::followSlowly (Lanes fastLevel, Lanes slowestRise)
{
    // Equal levels give 2 to the power of -pi, about 0.11; a fast level four times as high gives
    // about 0.0002, which leaves little more than the slowest rise. The lower limits keep silence
    // from dividing by zero.
    const auto nearness =
        exp2 (-float (pi) * atLeast (fastLevel, 1e-12f) / atLeast (slow[3], 1e-12f));
    const auto rise = slowestRise + (0.5f - slowestRise) * nearness;
    auto level = fastLevel;

    // It falls at once. The next sample waits for all of this, so each stage adds as little as it
    // can.
    for (auto& stage : slow)
        level = stage = minimum (level, rise * level + (stage - rise * stage));
    return level;
}

void AudioTriggerFluxEnvelope::processDrums (const StereoPort& input, float* flux, int n)
{
    const auto splitGain = OnePole::toGain (500, sampleRate);
    const auto attack = toRate (10000), pace = toRate (200), decay = toRate (400);
    const auto atOnce = spread (1);
    auto& bands = memory.groups[0];

    for (int i = 0; i < n; ++i)
    {
        const StereoFloat x = { input.samples[0][i], input.samples[1][i] };
        // The high band is what the low-pass leaves over, so the two add up to the input.
        const auto low = memory.drumSplit.lowPass (x, splitGain), high = x - low;
        const auto peak =
            maximum (magnitude (Lanes { low[0], high[0] }), magnitude (Lanes { low[1], high[1] }));

        const auto level = bands.fast.follow (peak, attack, pace, pace);
        // A steady sound gives 0 as soon as the slow level is at 0.8 of the fast one. Before that,
        // levels of 1 and 0.6 give 1 - 0.75 = 0.25.
        const auto lead = atLeast (level - 1.25f * bands.followSlowly (level, pace), 0);
        // The stronger band counts alone, whereas processBands adds its bands up.
        flux[i] = memory.smoothing.follow (spread (std::max (lead[0], lead[1])), atOnce, atOnce,
                                           decay)[0];
    }
}

/** The groups take turns at each sample: one is worked on while the other waits for itself. */
template <size_t numGroups>
void AudioTriggerFluxEnvelope::processBands (const std::array<Tuning, numGroups>& tunings,
                                             const StereoPort& input, float* flux, int n)
{
    const auto attack = toRate (10000), decay = toRate (400), atOnce = spread (1);

    for (int i = 0; i < n; ++i)
    {
        Lanes sums {};

        for (size_t g = 0; g < numGroups; ++g)
        {
            auto& bands = memory.groups[g];
            const auto& tuning = tunings[g];
            const auto level = bands.fast.follow (bands.filter (input, i, tuning), attack, atOnce,
                                                  tuning.fastFall);
            // With a gain of 2, levels of 0.9 and 0.4 add 2 * (0.9 - 0.6) = 0.6. The limit at 0
            // keeps a band that is fading from cancelling an onset in another.
            sums += tuning.gain *
                    atLeast (level - 1.5f * bands.followSlowly (level, tuning.slowRise), 0);
        }

        const auto sum = spread ((sums[0] + sums[1]) + (sums[2] + sums[3]));
        // All four lanes carry the same sum, so any one of them is the result.
        flux[i] = 2 * memory.smoothing.follow (sum, atOnce, decay, decay)[0];
    }
}

void AudioTriggerFluxEnvelope::processGeneral (const StereoPort& input, float* flux, int n)
{
    processBands (generalBands, input, flux, n);
}

// The first group and the smoothing also serve the other two methods, so a change between them
// carries old levels over unless reset comes in between.
void AudioTriggerFluxEnvelope::processComplex (const StereoPort& input, float* flux, int n)
{
    processBands (complexBands, input, flux, n);
}
