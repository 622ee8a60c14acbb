/*
 * Times three pitch shifters with a moving pitch against the same shifter with a held one, and the
 * search for a matching waveform against a plain search of all places. For the shifters, each side
 * has its own instance and its own sawtooth, so neither disturbs the other's state. The process
 * template hides that the three take different arguments. The search runs on filtered noise that
 * is made once, before the timing.
 */
#include "core/CompareTimes.h"
#include "dsp/pitch/PitchShifterCyclic.h"
#include "dsp/pitch/PitchShifterPsola.h"
#include "dsp/pitch/PitchShifterWsola.h"

#include <memory>
#include <random>

namespace
{
ControlPort makeControl (float value, bool moving)
{
    ControlPort port;
    port.setConstant (value);
    port.expandConstant (maxSubBlockSize);
    // A moving control climbs by almost 0.1 over the sub-block, so 0.7 ends just below 0.8, and
    // starts there again in the next one.
    for (int i = 0; i < maxSubBlockSize; ++i)
        port.samples[0][i] += moving ? 0.1f * float (i) / maxSubBlockSize : 0;
    port.perSample = moving;
    return port;
}

/** A sawtooth of 220 Hz, block by block. */
struct Sawtooth
{
    const StereoPort& nextBlock()
    {
        port.perSample = true;
        for (int i = 0; i < maxSubBlockSize; ++i)
        {
            phase = phase < 1 ? phase + 220 / 44100.0f : phase - 1;
            port.samples[0][i] = port.samples[1][i] = phase - 0.5f;
        }
        return port;
    }

    StereoPort port;
    // Kept between blocks, so that the wave goes on where the last block ended.
    float phase = 0;
};

template <typename Shifter>
void process (Shifter& shifter, StereoPort& audio, const ControlPort& pitch)
{
    const TransientMarks marks;
    // The choice is made at compile time, and has to be: only the branch that fits the shifter is
    // compiled, and the others wouldn't accept its type.
    if constexpr (std::is_same_v<Shifter, PitchShifterCyclic>)
        shifter.process (audio, pitch, makeControl (0.5f, false), maxSubBlockSize);
    else if constexpr (std::is_same_v<Shifter, PitchShifterPsola>)
        shifter.process (audio, { pitch, pitch, false, 1 }, marks, maxSubBlockSize);
    else
        shifter.process (audio, pitch, 0, marks, maxSubBlockSize);
}
} // namespace

/** The reference holds its pitch. */
template <typename Shifter>
static void movingPitch (benchmark::State& state)
{
    const auto shifters = std::make_unique<Shifter[]> (2);
    // Index 0 gets the moving pitch and index 1 the held one. The shifter is prepared here, before
    // compareTimes starts. The returned lambda owns its sawtooth and control, and is mutable
    // because the sawtooth advances.
    const auto run = [&] (int index) {
        shifters[size_t (index)].prepare (44100);
        return [&shifter = shifters[size_t (index)], saw = Sawtooth(),
                pitch = makeControl (float (state.range (0)) / 100, index == 0)]() mutable {
            // A copy, since nextBlock returns a reference to the sawtooth's own port and the
            // shifter writes into the audio.
            auto audio = saw.nextBlock();
            process (shifter, audio, pitch);
        };
    };
    // The argument is the pitch in hundredths: 70 becomes 0.7 and 150 becomes 1.5.
    compareTimes (state, maxSubBlockSize, run (0), run (1));
}
BENCHMARK (movingPitch<PitchShifterCyclic>)->Arg (70)->Arg (150)->UseManualTime();
BENCHMARK (movingPitch<PitchShifterPsola>)->Arg (70)->Arg (150)->UseManualTime();
BENCHMARK (movingPitch<PitchShifterWsola>)->Arg (70)->Arg (150)->UseManualTime();

/** The search for one grain, at 44.1 kHz with the shortest window and at 192 kHz with the longest.
    The reference tries all places. */
static void waveformSearch (benchmark::State& state)
{
    const auto length = int (state.range (0)), numPlaces = int (state.range (1));
    WaveformMatcher matcher;
    // Has to come before the filling, which writes by index and doesn't make the vectors any
    // longer.
    matcher.prepare (length, numPlaces);

    std::minstd_rand random;
    std::normal_distribution<float> noise;
    const auto fill = [&] (std::vector<float>& channel, int count) {
        auto value = 0.0f;
        for (int i = 0; i < count; ++i)
            channel[size_t (i)] = value = value * 0.97f + noise (random); // mostly lows
    };
    for (const auto c : { 0, 1 })
    {
        fill (matcher.target[c], length);
        // The signal is longer than the target by the number of places, so that the last place
        // still has a full window: 858 + 175 = 1033 is within 1035.
        fill (matcher.signal[c], length + numPlaces);
    }

    // The cost doesn't depend on the content, as no sum is cut short: 859 places of 176 samples in
    // two channels are 302,368 squared differences.
    const auto tryAll = [&] {
        auto best = 1e30f;
        for (int place = 0; place < numPlaces; ++place)
            for (int c = 0; c < 2; ++c)
            {
                auto sum = 0.0f;
                for (int i = 0; i < length; ++i)
                {
                    const auto difference =
                        matcher.target[c][size_t (i)] - matcher.signal[c][size_t (place + i)];
                    sum += difference * difference;
                }
                best = std::min (best, sum);
            }
        benchmark::DoNotOptimize (best);
    };
    // A run counts as one sample, so "ns/sample" is the time of one whole search.
    compareTimes (
        state, 1, [&] { benchmark::DoNotOptimize (matcher.find (numPlaces)); }, tryAll);
}
BENCHMARK (waveformSearch)->Args ({ 176, 859 })->Args ({ 768, 5472 })->UseManualTime();
