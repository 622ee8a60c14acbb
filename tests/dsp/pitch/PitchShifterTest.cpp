/*
 * Runs three kinds of pitch shifter through the same tests of pitch, latency, block sizes, limits,
 * resets, heap use and transients. A Shifter hides their different controls behind three
 * functions, and the table of cases makes a new one whenever a test needs a clean start. The run
 * function cuts a signal into blocks and hands over the transients that fall into each. Tests of a
 * single kind at the end compare with a formula, with the plain input or with measured brightness
 * and gaps.
 */
#include "dsp/pitch/PitchShifterCyclic.h"
#include "dsp/pitch/PitchShifterPsola.h"
#include "dsp/pitch/PitchShifterWsola.h"

#include "core/AllocationCounter.h"
#include "dsp/StereoSignal.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>

namespace
{
constexpr auto sampleRate = 44100.0;
// 10 ms at this sample rate, the time by which a mark comes after its transient.
constexpr auto detectorLatency = 441;

/** All shifters behind one interface, each in all its modes. */
struct Shifter
{
    std::function<void (StereoPort&, const ControlPort& pitch, const TransientMarks&, int)> process;
    std::function<void()> reset;
    std::function<int()> getLatency;
};

// Holds a function rather than a shifter, so that a call gives an instance without any history.
struct ShifterCase
{
    const char* name;
    Shifter (*make)();
};

Shifter makeCyclic()
{
    // The functions share ownership of the shifter, so it lives as long as the Shifter or a copy
    // of it does.
    const auto shifter = std::make_shared<PitchShifterCyclic>();
    shifter->prepare (sampleRate);
    // Transient marks are ignored here, and the latency is 0.
    return { [=] (auto& audio, auto& pitch, auto&, int count) {
                shifter->process (audio, pitch, standingControl (0.5f, false), count);
            },
             [=] { shifter->reset(); }, [] { return 0; } };
}

template <int grainSize, bool withMarks>
Shifter makeWsola()
{
    const auto shifter = std::make_shared<PitchShifterWsola>();
    shifter->prepare (sampleRate);
    // With marks, the shifter has to wait for the detector, so this must be set before the latency
    // is asked for.
    shifter->setTransientLatency (withMarks ? detectorLatency : 0);
    return { [=] (auto& audio, auto& pitch, auto& marks, int count) {
                shifter->process (audio, pitch, grainSize, marks, count);
            },
             [=] { shifter->reset(); }, [=] { return shifter->getLatency(); } };
}

template <bool withMarks, bool linkFormant>
Shifter makePsola()
{
    const auto shifter = std::make_shared<PitchShifterPsola>();
    shifter->prepare (sampleRate);
    shifter->setTransientLatency (withMarks ? detectorLatency : 0);
    shifter->reset();
    return { [=] (auto& audio, auto& pitch, auto& marks, int count) {
                // The formant stays at 1 and gaps are filled. These two cases are varied in the
                // last test.
                shifter->process (audio, { pitch, standingControl (1, false), linkFormant, 1 },
                                  marks, count);
            },
             [=] { shifter->reset(); }, [=] { return shifter->getLatency(); } };
}

const ShifterCase shifters[] = { { "cyclic", makeCyclic },
                                 { "WSOLA", makeWsola<0, false> },
                                 { "WSOLA long", makeWsola<2, true> },
                                 { "PSOLA voice", makePsola<false, true> },
                                 { "PSOLA voice with formants", makePsola<false, false> },
                                 { "PSOLA drums", makePsola<true, true> } };

StereoSignal run (const Shifter& shifter, const StereoSignal& signal, const ControlPort& pitch,
                  int blockSize = maxSubBlockSize, const std::vector<int>& transients = {})
{
    return processInBlocks (signal, blockSize, [&] (auto& port, int start, int count) {
        TransientMarks marks;
        // Transients are given as places in the whole signal, marks as places in the block.
        // Transient 5000 in blocks of 512 becomes mark 392 of the block that starts at 4608.
        for (const auto transient : transients)
            if (transient >= start && transient < start + count)
                marks.push (transient - start);
        shifter.process (port, pitch, marks, count);
    });
}

/** A tone with a few harmonics, as a voice has. */
StereoSignal tone (size_t length, double frequency)
{
    auto signal = impulse (length);
    for (size_t i = 0; i < length; ++i)
    {
        const auto phase = 2 * 3.14159265 * frequency * double (i) / sampleRate;
        signal.channels[0][i] = float (0.5 * std::sin (phase) + 0.2 * std::sin (2 * phase) +
                                       0.1 * std::sin (3 * phase));
        // The sides differ in level, so a swap or a mix of channels would show.
        signal.channels[1][i] = 0.5f * signal.channels[0][i];
    }
    return signal;
}

/** The lag at which the signal resembles itself most, as a frequency. */
double getPitch (const std::vector<float>& signal, size_t start)
{
    auto best = 0.0;
    size_t bestLag = 0;
    // Lags of 30 to 899 samples cover 1470 down to about 49 Hz.
    for (size_t lag = 30; lag < 900; ++lag)
    {
        auto product = 0.0, energy = 0.0;
        // The end doesn't depend on the lag, so that all lags are judged over equally many
        // samples.
        for (size_t i = start; i + 900 < signal.size(); ++i)
        {
            product += signal[i] * signal[i + lag];
            energy += signal[i + lag] * signal[i + lag];
        }
        // Dividing by the energy keeps loud stretches from winning. The small penalty favours the
        // shortest of the lags that fit: 220 Hz has a period of 200.45 samples, and twice that,
        // 400.9, lies closer to a whole lag and could win without it.
        const auto likeness = product / std::sqrt (energy) * (1 - 1e-4 * double (lag));
        if (likeness > best)
        {
            best = likeness;
            bestLag = lag;
        }
    }
    return sampleRate / double (bestLag);
}
} // namespace

TEST (PitchShifter, changesThePitch)
{
    for (const auto& [name, make] : shifters)
        for (const auto ratio : { 0.5f, 0.8f, 1.5f, 2.0f })
        {
            const auto output =
                run (make(), tone (16000, 220), standingControl (ratio, false)).channels[1];
            // The heads of the cyclic one don't heed the waveform
            const auto tolerance = name == shifters[0].name ? 0.06 : 0.02;
            // Measured from the middle on, after the start has passed. The tolerance grows with
            // the ratio: at 0.5 it allows 110 Hz to be off by 2.2 Hz.
            EXPECT_NEAR (getPitch (output, 8000) / 220, ratio, tolerance * ratio) << name;
        }
}

TEST (PitchShifter, delaysByItsLatencyWhenNothingIsShifted)
{
    const auto input = noise (12000);

    for (const auto& [name, make] : shifters)
    {
        if (name == shifters[0].name)
            continue; // has no latency, but moves through its cycle

        const auto shifter = make();
        const auto latency = size_t (shifter.getLatency());
        const auto output = run (shifter, input, standingControl (1, false));
        constexpr size_t fadeIn = 140; // of a sound's start

        for (const auto c : { 0, 1 })
            for (auto i = latency + fadeIn; i < output.channels[c].size(); ++i)
                ASSERT_EQ (output.channels[c][i], input.channels[c][i - latency])
                    << name << " " << i;
    }
}

TEST (PitchShifter, soundsTheSameInAnyBlocksAndWithAMovingControl)
{
    const std::vector<int> transients { 4000, 5000, 7000, 8500 };

    for (const auto& [name, make] : shifters)
        for (const auto& [ratio, input] :
             { std::pair { 1.3f, tone (12000, 300) }, { 4.0f, tone (12000, 70) } })
        {
            const auto expected =
                run (make(), input, standingControl (ratio, false), 512, transients);
            // Neither the block size nor a per-sample control with a steady value may change a
            // single bit. Blocks of 37 also put the transients at other places within their
            // blocks.
            EXPECT_EQ (run (make(), input, standingControl (ratio, true), 37, transients), expected)
                << name << " " << ratio;
        }
}

TEST (PitchShifter, limitsAWildPitchAndRecoversWithAReset)
{
    const auto input = tone (6000, 300);
    for (const auto& [name, make] : shifters)
        for (const auto& [wild, limited] :
             { std::pair { 4e9f, 4.0f }, { 0.01f, 0.25f }, { std::nanf (""), 0.25f } })
        {
            const auto shifter = make();
            const auto expected = run (make(), input, standingControl (limited, false));
            EXPECT_EQ (run (shifter, input, standingControl (wild, false)), expected) << name;

            // NaN would stay in any state that feeds back, so this run leaves the worst possible
            // leftovers. After the reset, the output must equal that of a new shifter exactly.
            run (shifter, impulse (3000, std::nanf ("")), standingControl (0.7f, false));
            shifter.reset();
            EXPECT_EQ (run (shifter, input, standingControl (limited, false)), expected) << name;
        }
}

TEST (PitchShifter, neverAllocates)
{
    for (const auto& [name, make] : shifters)
    {
        // What may use the heap is made before the counting starts.
        const auto shifter = make();
        const auto pitch = standingControl (0.6f, false);
        const auto input = tone (512, 300);
        StereoPort port;
        TransientMarks marks;
        marks.push (100);

        EXPECT_EQ (countHeapCalls ([&] {
                       for (int block = 0; block < 30; ++block)
                       {
                           // The shifter writes its output over the port, so the input is copied
                           // in again for each block.
                           for (const auto c : { 0, 1 })
                               std::copy_n (input.channels[c].data(), 512, port.channel (c));
                           port.perSample = true;
                           shifter.process (port, pitch, marks, 512);
                       }
                       shifter.reset();
                   }),
                   0u)
            << name;
    }

    PitchShifterWsola wsola;
    wsola.prepare (sampleRate);
    // Changing the latency after prepare must not allocate either.
    EXPECT_EQ (countHeapCalls ([&] { wsola.setTransientLatency (detectorLatency); }), 0u);
}

TEST (PitchShifter, playsTransientsOnceAndInTime)
{
    // A click in a quiet tone, marked when the detector has seen it
    constexpr size_t click = 9000;
    auto input = tone (14000, 220);
    for (auto& channel : input.channels)
    {
        // The tone now peaks below 0.08, so what exceeds 0.6 in the output can only come from the
        // click.
        for (auto& sample : channel)
            sample *= 0.1f;
        for (size_t i = 0; i < 20; ++i)
            channel[click + i] = 1;
    }

    for (const auto& make : { makeWsola<0, true>, makePsola<true, true> })
        for (const auto ratio : { 0.6f, 1.0f, 1.7f })
        {
            const auto shifter = make();
            const auto output = run (shifter, input, standingControl (ratio, false), 512,
                                     { int (click) + detectorLatency })
                                    .channels[0];

            std::vector<int> loud;
            for (int i = 0; i < int (output.size()); ++i)
                if (output[size_t (i)] > 0.6f)
                    loud.push_back (i - shifter.getLatency() - int (click));

            ASSERT_FALSE (loud.empty()) << ratio;
            EXPECT_NEAR (loud.front(), 0, 10) << ratio;
            // The click is resampled with the pitch: its 20 samples last about 33 at 0.6 and 12 at
            // 1.7. A second copy would push the last loud sample far beyond that.
            EXPECT_NEAR (loud.back(), 20 / ratio, 10) << ratio;
        }
}

TEST (PitchShifter, keepsSoundingThroughManyTransients)
{
    for (const auto& make : { makeWsola<0, true>, makePsola<true, true> })
    {
        const auto shifter = make();
        const auto output =
            processInBlocks (tone (60000, 220), 500, [&] (auto& port, int start, int count) {
                TransientMarks marks;
                // A mark comes in one of seven blocks, about 3500 samples apart, at shifting
                // places: 259 in block 7, 18 in block 14.
                if (const auto block = start / 500; block % 7 == 0)
                    marks.push (block * 37 % 500);
                shifter.process (port, standingControl (0.3f, false), marks, count);
            }).channels[0];

        // Stretches of 1000 samples from 5000 on end exactly at 60000, so the search never runs
        // past the end.
        for (auto i = output.begin() + 5000; i < output.end(); i += 1000)
            EXPECT_GT (*std::max_element (i, i + 1000), 0.1f) << i - output.begin();
    }
}

TEST (PitchShifter, cyclicHeadsTakeTurns)
{
    // The cycle is 0.02575 seconds or about 1136 samples, for the control of 0.5 set in
    // makeCyclic.
    constexpr auto omega = 0.05, cycle = (0.099 * 0.25 + 0.001) * sampleRate;
    auto input = impulse (9000);
    for (size_t i = 0; i < 9000; ++i)
        input.channels[0][i] = float (std::sin (omega * double (i)));
    const auto output = run (makeCyclic(), input, standingControl (1.25f, false)).channels[0];

    for (int i = 2000; i < 9000; ++i)
    {
        auto expected = 0.0;
        for (const auto offset : { 0.0, 0.5 })
        {
            // Place times cycle is a head's delay. It shrinks by 0.25 per sample, so the head
            // reads at 1.25 times the speed, and jumps back to a full cycle after about 4542
            // samples.
            const auto turns = offset - 0.25 * i / cycle, place = turns - std::floor (turns);
            const auto t = 1 - std::abs (2 * place - 1);
            // The two heads are half a cycle apart, which makes their smooth weights add up to 1.
            // A head has weight 0 where it jumps, so the jump can't be heard. A fixed delay of 7
            // samples comes on top.
            expected += t * t * (3 - 2 * t) * std::sin (omega * (i - place * cycle - 7));
        }
        ASSERT_NEAR (output[size_t (i)], expected, 0.01) << i;
    }
}

TEST (PitchShifter, wsolaReturnsToThePlainInput)
{
    const auto shifter = makeWsola<0, false>();
    const auto input = tone (12000, 220);
    const auto latency = size_t (shifter.getLatency());
    const auto output = processInBlocks (input, 500, [&] (auto& port, int start, int count) {
        // The ratio changes at a block boundary, since 6000 is a multiple of 500.
        shifter.process (port, standingControl (start < 6000 ? 1.4f : 1.0f, false), {}, count);
    });

    const auto isPlain = [&] (size_t i) {
        return output.channels[0][i] == input.channels[0][i - latency];
    };
    // Shows that the shifting did change the signal, as otherwise the check below would pass
    // without a return.
    EXPECT_FALSE (isPlain (6000 + latency - 1));
    for (auto i = 6000 + latency + 1000; i < 12000; ++i) // grains end, then a cross-fade of 10 ms
        ASSERT_TRUE (isPlain (i)) << i;
}

TEST (PitchShifter, psolaMovesTheFormantsAndFillsGaps)
{
    struct Result
    {
        double pitch, brightness, silence;
    };
    const auto shift = [] (float pitch, float formant, float fillGaps) -> Result {
        PitchShifterPsola shifter;
        shifter.prepare (sampleRate);
        const auto pitchPort = standingControl (pitch, false);
        const auto formantPort = standingControl (formant, false);
        const auto output =
            processInBlocks (tone (16000, 220), 512, [&] (auto& port, int, int count) {
                shifter.process (port, { pitchPort, formantPort, false, fillGaps }, {}, count);
            }).channels[0];

        auto power = 0.0, slopes = 0.0;
        auto numSilent = 0;
        for (size_t i = 8000; i < output.size(); ++i)
        {
            power += output[i] * output[i];
            // Steps between neighbouring samples grow with high frequencies. Dividing by the power
            // below makes the brightness independent of the level.
            slopes += std::pow (output[i] - output[i - 1], 2);
            numSilent += std::abs (output[i]) < 1e-4f;
        }
        return { getPitch (output, 8000) / 220, std::sqrt (slopes / power), numSilent / 8000.0 };
    };

    // The pitch stays at 1, so a change in brightness comes from the formant.
    const auto plain = shift (1, 1, 0), low = shift (1, 0.6f, 0), high = shift (1, 1.6f, 0);
    EXPECT_NEAR (low.pitch, 1, 0.02);
    EXPECT_NEAR (high.pitch, 1, 0.02);
    EXPECT_LT (low.brightness, 0.9 * plain.brightness);
    EXPECT_GT (high.brightness, 1.3 * plain.brightness);

    // At 0.4 the periods start about 501 samples apart instead of 200. Unfilled, this leaves more
    // than 15% of the output silent, and filling brings it under 2%.
    EXPECT_GT (shift (0.4f, 1, 0).silence, 0.15);
    EXPECT_LT (shift (0.4f, 1, 1).silence, 0.02);
}
