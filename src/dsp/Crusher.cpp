/*
 * Coarsens a stereo signal in three steps that work in place: rounding to few levels, holding
 * samples at a lower rate, then filtering what comes out. Each step picks up its part of memory
 * where the last block left it, so blocks have to follow one another in order. Controls may be
 * held or move with every sample, and those that modulation could push out of range are limited
 * where they are used for depth and rate.
 */
#include "dsp/Crusher.h"

#include "core/Pi.h"
#include "definitions/ControlScales.h"
#include "dsp/Control.h"
#include "dsp/FrequencyControl.h"
#include "dsp/Gains.h"
#include "dsp/Interpolation.h"

namespace
{
float cube (float x) { return x * x * x; }

struct Depth
{
    explicit Depth (float bits) : isFull (bits == 1), loudness (cube (1 - bits))
    {
        const auto eighthPower = (bits * bits * bits * bits) * (bits * bits * bits * bits);
        // The 32nd power of bits, which stays close to 0 until bits comes near 1.
        const auto steep = (eighthPower * eighthPower) * (eighthPower * eighthPower);
        numLevels = crushBitsToLevels (bits, steep);
        step = 1 / numLevels;
    }

    bool isFull;
    float loudness; // that so few levels add, 0..1
    float numLevels, step;
};

struct Rate
{
    float step; // of the host's rate
    float filterGain;
};
} // namespace

float Crusher::TriangularNoise::next()
{
    const auto first = random.nextFloat();
    return (first + random.nextFloat()) / 2;
}

float Crusher::Quantiser::process (float x, float step)
{
    // Going from 0.9 to 1.3 crosses the edge at 1 after a quarter of the way, so the mean is a
    // quarter of the old output and three quarters of the new one. Differing floors imply
    // differing inputs, so the division can't be by 0 as long as lastFloor belongs to lastInput.
    const auto floor = std::floor (x), output = floor * step;
    auto mean = output;

    if (floor != lastFloor)
    {
        // On a straight way from the last input, the old output lasts up to the first edge and the
        // new one from the last edge on; between them both count alike.
        const auto middleOfEdges = 0.5f * (lastFloor + floor + 1);
        const auto oldShare = (middleOfEdges - lastInput) / (x - lastInput);
        mean += oldShare * (lastOutput - output);
    }

    *this = { x, floor, output };
    return mean;
}

StereoFloat Crusher::Hold::process (StereoFloat x, float step)
{
    auto y = held;

    // At phase 0.9 and step 0.4 the new value begins after a quarter of the sample: y is a quarter
    // of the old and three quarters of the new one, and phase goes on at 0.3. Step must not exceed
    // 1, since only one new value can begin in each call.
    if (phase + step >= 1)
    {
        const auto when = std::min (1.0f, (1 - phase) / step);
        held = lastInput + when * (x - lastInput);
        y = held + when * (y - held);
        phase -= 1;
    }

    phase += step;
    lastInput = x;

    // Close to the host's rate the hold gives way to the input.
    return step >= 1 ? x : y + smoothStep (std::max (0.0f, 1 - 100 * (1 - step))) * (x - y);
}

void Crusher::process (StereoPort& audio, const Controls& controls, int count)
{
    reduceBits (audio, controls, count);
    reduceRate (audio, controls, count);
    filterOutput (audio, controls, count);
}

void Crusher::reduceBits (StereoPort& audio, const Controls& controls, int count)
{
    const auto toDepth = [] (float bits) { return Depth (limitControl (bits)); };

    withControl (controls.bits, toDepth, [&] (auto depthAt) {
        processStereo (audio, count, [&] (StereoFloat x, int i) {
            const auto depth = depthAt (i);
            const auto dcOffset = valueAt (controls.dcOffset, i);
            const auto dither = controls.dither ? 0.5f * memory.dither.next() : 0;
            // The 0.5 makes rounding down a rounding to the nearest level. With 0.499 the full
            // offset reaches 0.999, so that without dither silence stays just below the next edge.
            const auto offset = 0.499f * dcOffset + 0.5f + dither;

            // What becomes of the offset alone is taken away again.
            const auto scaled = depth.numLevels * x + offset;
            const auto y = StereoFloat { memory.signal[0].process (scaled[0], depth.step),
                                         memory.signal[1].process (scaled[1], depth.step) } -
                           memory.offset.process (offset, depth.step);

            const auto gain = 1 - 0.25f * (cube (depth.loudness * dcOffset) + depth.loudness);
            // The quantisers have run even at full depth, so their last inputs are up to date when
            // a moving control comes down.
            return depth.isFull ? x : gain * y;
        });
    });
}

void Crusher::reduceRate (StereoPort& audio, const Controls& controls, int count)
{
    // Lets the pre-filters stand at the current signal, so that they don't start with a jump when
    // they are needed again.
    const auto rest = [this] (StereoFloat x) {
        for (auto& filter : memory.preFilters)
            filter.state = x;
    };

    if (! controls.rate.perSample && controls.rate.samples[0][0] >= 1)
    {
        const StereoFloat last = { audio.samples[0][count - 1], audio.samples[1][count - 1] };
        memory.hold.lastInput = memory.hold.held = last;
        return rest (last);
    }

    using namespace CrushRate;
    const auto powers = toPowerOfTwo (controls.rate, std::log2 (highest / lowest), 0, count);
    const auto fullPower = highest / lowest;

    const auto toRate = [&] (int i) {
        const auto hertz = lowest * std::clamp (valueAt (powers, i), 1.0f, fullPower) - shift;
        const auto step = valueAt (controls.rate, i) < 1 ? hertz / sampleRate : 1;
        // The filter's edge is the reduced rate itself, kept just below half the host's. The names
        // stand for the two parts of a tangent: a step of 0.25 makes it 1 and the gain 0.5.
        const auto [sine, cosine] = tangentFraction (float (pi) * std::min (step, 0.4999f));
        return Rate { step, sine / (sine + cosine) };
    };

    auto rate = toRate (0);

    processStereo (audio, count, [&] (StereoFloat x, int i) {
        if (controls.rate.perSample)
            rate = toRate (i);

        if (controls.preFilter)
            for (auto& filter : memory.preFilters)
                x = filter.lowPass (x, rate.filterGain);

        const auto jitter = valueAt (controls.jitter, i) * valueAt (controls.jitter, i);
        // Without jitter this is 1. At full jitter it can turn negative or far exceed 1; the limit
        // then makes the hold stand still or take the input as it is.
        const auto haste = 1 + 10 * jitter * (memory.jitter.next() - 0.27182817f * jitter);
        return memory.hold.process (x, limitControl (haste * rate.step));
    });

    if (! controls.preFilter)
        rest (memory.hold.lastInput);
}

void Crusher::filterOutput (StereoPort& audio, const Controls& controls, int count)
{
    const auto trebleGain = OnePole::toGain (350, sampleRate);
    const auto dcGain = OnePole::toGain (10, sampleRate);
    auto trebleFilter = memory.trebleFilter, dcFilter = memory.dcFilter;

    processStereo (audio, count, [&] (StereoFloat x, int i) {
        const auto intact =
            limitControl (valueAt (controls.bits, i)) * limitControl (valueAt (controls.rate, i));
        // With bits and rate both at 0.5, intact is 0.25; a treble of 0.2 then cuts 0.75 * 0.8 =
        // 0.6 of what lies above the 350 Hz filter. With nothing crushed, treble has no effect.
        const auto cut = (1 - intact) * (1 - valueAt (controls.treble, i));
        return dcFilter.highPass (x - cut * trebleFilter.highPass (x, trebleGain), dcGain);
    });

    memory.trebleFilter = trebleFilter;
    memory.dcFilter = dcFilter;
}
