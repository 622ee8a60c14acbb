/*
 * Holds the modules that colour or shift the sound against reference models. expectSoundOfModel
 * gets a setup for the plug-in's document and a model that turns a band's input and its BandScene,
 * which supplies the wave values, into the expected sound. For filters, pitch and drive the model
 * runs the processing classes directly; for Crush it is a separate calculation. Settings in a
 * setup and constants in its model have to agree, so change them in pairs. Further tests cover
 * display values, latency and single settings.
 */
#include "core/Pi.h"
#include "drive/DriveStage.h"
#include "dsp/pitch/PitchShifters.h"
#include "dsp/pitch/TransientDetector.h"
#include "filters/FilterWrapper.h"
#include "modrixes/clients/PlayedModule.h"

namespace
{

// The closure copies its arguments because it runs after this call has returned. It builds a fresh
// filter on each run, so no state passes from one run to the next. The fixed 0.7 is the stereo
// offset that the tests set.
BandModel filterModel (FilterWrapperType type, float drive, WarmClippingCurve curve, bool isSafe)
{
    return [=] (StereoSignal input, const BandScene& scene) {
        const auto filter = std::make_unique<FilterWrapper>();
        filter->prepare (scene.sampleRate);
        filter->reset();

        return processInBlocks (input, 512, [&] (StereoPort& audio, int start, int n) {
            filter->process (audio, type,
                             { scene.getPort (0, start, n), standingControl (0.7f, false),
                               scene.getPort (1, start, n), drive, curve, isSafe },
                             n);
        });
    };
}

// Detector, shifters and DC filter live outside the block callback, since their state has to carry
// over from block to block. The fixed 1, 0.3 and 0.4 must match the grain sizes and the gap
// filling that the test sets.
BandModel pitchModel (PitchModrixMode mode)
{
    return [mode] (StereoSignal input, const BandScene& scene) {
        const auto isDrums = mode == PitchModrixMode::PsolaDrums;
        const auto shifters = std::make_unique<PitchShifters> (scene.sampleRate);
        TransientDetector detector;
        detector.prepare (scene.sampleRate);
        // The shifters are told how late the transient marks come; PSOLA takes this into account
        // for drums and gets 0 for vocals.
        shifters->wsola.setTransientLatency (detector.getLatency());
        shifters->psola.setTransientLatency (isDrums ? detector.getLatency() : 0);
        OnePole dcFilter;

        return processInBlocks (input, 512, [&] (StereoPort& audio, int start, int n) {
            // Transients are looked for in the whole input, not in the band's share of it, so both
            // channels are overwritten before the detector sees them.
            auto whole = audio;
            for (int c = 0; c < 2; ++c)
                std::copy_n (scene.wholeInput.channels[c].data() + start, n, whole.channel (c));

            TransientMarks marks;
            detector.process (whole, marks, n);

            ControlPort ratios[] = { scene.getPort (0, start, n), scene.getPort (1, start, n) };
            // Maps 0..1 to four octaves: 0 gives a ratio of 1/4, 0.5 gives 1, 0.75 gives 2 and 1
            // gives 4.
            for (auto& ratio : ratios)
                for (auto& x : ratio.samples[0])
                    x = std::exp2 (4 * x - 2);

            if (mode == PitchModrixMode::Wsola)
                shifters->wsola.process (audio, ratios[0], 1, marks, n);
            else if (mode == PitchModrixMode::Cyclic)
                shifters->cyclic.process (audio, ratios[0], standingControl (0.3f, false), n);
            else
                shifters->psola.process (audio, { ratios[0], ratios[1], false, 0.4f }, marks, n);

            if (const auto gain = OnePole::toGain (10, float (scene.sampleRate)); isDrums)
                processStereo (audio, n,
                               [&] (StereoFloat x, int) { return dcFilter.highPass (x, gain); });
        });
    };
}

/** One channel of the Crush module, step by step and in double precision. */
struct PlainCrusher
{
    // Rounds down to stairs and gives their mean height over the straight way from the last input
    // to this one, which softens the aliasing of hard steps. From 0.5 to 2.5 with a step of 1, l
    // is 0.25 and h is 0.75, and the mean is 0 * 0.25 + 1 * 0.5 + 2 * 0.25 = 1.
    struct Staircase
    {
        double operator() (double v, double step)
        {
            const auto floor = std::floor (v), before = p * z, now = floor * step;
            // Where on the way, from 0 to 1, the first edge is crossed, and below it the last one.
            // Rising, these edges are p + 1 and floor; falling, they are p and floor + 1. If no
            // edge is crossed, l and h go unused, so it doesn't matter that v may equal q.
            const auto l = (p + (p < floor ? 1 : 0) - q) / (v - q);
            const auto h = (floor + (p < floor ? 0 : 1) - q) / (v - q);
            const auto mean =
                floor == p ? now : before * l + (before + now) / 2 * (h - l) + now * (1 - h);
            *this = { v, floor, step };
            return mean;
        }

        // The last input, its stair and the step height of that time, which may differ from the
        // present one while the number of levels changes.
        double q = 0, p = 0, z = 0;
    };

    // Adds two steps of a wrapping generator, each scaled to [-0.5, 0.5), so the sum lies in [-1,
    // 1) and values near 0 are the likeliest. The order of the two calls doesn't change the sum.
    static double draw (uint32_t& seed)
    {
        const auto next = [&] { return double (int32_t (seed = seed * 214013 + 2531011)); };
        return (next() + next()) / 0x1p32;
    }

    // A one-pole filter by the trapezoidal rule. The clamp keeps the tangent finite, as it has its
    // pole at half the sample rate.
    static double lowPass (double x, double& state, double cyclesPerSample)
    {
        const auto g = std::tan (pi * std::min (cyclesPerSample, 0.4999));
        const auto v = (x - state) * g / (1 + g), y = state + v;
        state = y + v;
        return y;
    }

    // Here b runs from coarse at 0 to fine at 1, and d from slow to full rate. The stages depend
    // on their order: quantise, filter, resample, set the treble, block DC.
    double operator() (double x, double b, double d)
    {
        // One level at b = 0, about 8 at 0.5 and 32768 at 1, because the 32nd power hardly counts
        // until b nears 1.
        const auto levels = 32767 * (std::pow (b, 32) * 32754 + b * 14) / 32768 + 1;
        const auto o = 0.499 * offset + 0.5 + (hasExtras ? draw (ditherSeed) / 2 : 0);
        const auto k = std::pow (1 - b, 3);
        // The offset takes a staircase of its own and is subtracted again. While x rests at 0,
        // both staircases get the same values and cancel, so neither offset nor dither is heard in
        // silence.
        x = signalStairs (levels * x + o, 1 / levels) - offsetStairs (o, 1 / levels);
        x *= 1 - 0.25 * (std::pow (k * offset, 3) + k);

        // From 234.78 - 225.96 = 8.82 Hz at d = 0 to 44100 Hz at d = 1, expressed in cycles per
        // sample.
        const auto r = (234.78 * std::pow (44325.96 / 234.78, d) - 225.96) / sampleRate;
        for (auto& state : preFilters)
            x = hasExtras ? lowPass (x, state, r) : x;

        const auto j = hasExtras ? jitter * jitter : 0;
        const auto step =
            std::clamp (((draw (jitterSeed) * j - 0.27182817 * j * j) * 10 + 1) * r, 0.0, 1.0);
        auto y = held;

        // A new value is taken t of the way through this sample, and the output is the mean of the
        // old and the new one by their shares. With phase 0.9 and step 0.4, t is 0.25. As phase
        // stays below 1, a step of 0 can't reach the division.
        if (phase + step >= 1)
        {
            const auto t = (1 - phase) / step, fresh = previous + (x - previous) * t;
            y = (1 - t) * fresh + t * std::exchange (held, fresh);
        }

        // Close to full rate the held signal gives way to the plain one: w is 0 up to a step of
        // 0.99, 0.5 at 0.995 and 1 at 1.
        const auto w = std::max (0.0, 1 - 100 * (1 - step));
        y += (3 - 2 * w) * w * w * (x - y);
        previous = x;
        phase = std::fmod (phase + step, 1);

        // Scales what lies above 350 Hz by 0.25 when b or d is 0, and leaves it alone when both
        // are 1.
        const auto low = lowPass (y, trebleState, 350 / sampleRate);
        y = low + ((1 - b * d) * treble + b * d) * (y - low);
        return y - lowPass (y, dcState, 10 / sampleRate);
    }

    static constexpr float offset = 0.9f, jitter = 0.4f, treble = 0.25f;

    double sampleRate;
    bool hasExtras; // dither, jitter and the filter in front
    uint32_t ditherSeed = 923763, jitterSeed = 923763;
    Staircase signalStairs {}, offsetStairs {};
    double preFilters[8] = {}, previous = 0, held = 0, phase = 0, trebleState = 0, dcState = 0;
};

/** By the rising zero crossings of the left channel's second half. */
double findCyclesPerSample (const StereoSignal& signal)
{
    const auto& x = signal.channels[0];
    auto numCrossings = 0;

    for (auto i = x.size() / 2; i < x.size(); ++i)
        numCrossings += x[i - 1] < 0 && x[i] >= 0;

    // Doubled because only half the samples were searched. For half a second at 22050 Hz, one
    // crossing more or less shifts the result by 4 Hz.
    return 2.0 * numCrossings / double (x.size());
}
} // namespace

TEST (FilterModule, runsTheChosenFilter)
{
    using Type = FilterWrapperType;

    for (const auto type : { Type::CleanLowPass6, Type::WarmHighPass24, Type::CleanPeak24 })
        expectSoundOfModel (
            ModrixId::Filter,
            [type] (PlayedModule& plugin) {
                for (auto& band : plugin.document.filter.bands)
                {
                    // This setting has no entry for bypass, so its numbers are one lower than the
                    // enum's.
                    band.typeWithoutBypass.setValue (int (type) - 1);
                    band.stereoOffset.setValue (0.7f);
                    band.drive.setValue (0.6f);
                    band.clippingCurve.setValue (WarmClippingCurve::Hard);
                }
                plugin.load();
            },
            filterModel (type, 0.6f, WarmClippingCurve::Hard, true), 2e-3);
}

TEST (FilterModule, soundsByItselfOnlyWhileItMayAndTheSongPlays)
{
    PlayedModule plugin (ModrixId::Filter, 22050);
    auto& band = plugin.document.filter.bands[Defs::Band::Mid];
    band.typeWithoutBypass.setValue (int (FilterWrapperType::WarmLowPass12) - 1);
    band.safeResonance.setValue (false);
    plugin.holdSection (0, 0.5f);
    plugin.holdSection (1, 1);
    plugin.load();
    // The input is silent after its impulse, so what still sounds at the end of three seconds is
    // the resonance keeping itself going.
    EXPECT_GT (getPeak (plugin.play (impulse (66150)), 66000), 0.01);

    plugin.isPlaying = false;
    EXPECT_LT (getPeak (plugin.play (steady (66150, 0)), 66000), 1e-3);
}

TEST (FilterModule, showsTheRangesOfTheShownBand)
{
    PlayedModule plugin (ModrixId::Filter);
    plugin.splitIntoThree();
    plugin.holdSection (0, 1);
    plugin.holdSection (1, 0.25f);
    setRampWave (plugin.getSection (1, 0).lfo.wave);
    plugin.load();
    auto& shared = plugin.instance.sharedObjects;

    plugin.play (noise (24000));
    EXPECT_EQ (shared.filterCutoff.take().second, 0);
    shared.filterResonance.take();

    plugin.show (1);
    plugin.play (noise (24000));
    const auto [low, high] = shared.filterCutoff.take();
    // The second half plays samples 24000 to 48000 of a ramp that lasts 96000, which is 0.25 to
    // 0.5.
    EXPECT_NEAR (low, 0.25, 1e-3);
    EXPECT_NEAR (high, 0.5, 1e-3);
    EXPECT_EQ (shared.filterResonance.take(), std::pair (0.25f, 0.25f));
}

TEST (LiquidModule, runsFlangersAndPhasers)
{
    struct Case
    {
        // Three indices for the settings, and the number of the FilterWrapperType that they have
        // to lead to.
        int type, mode, stages, filter;
    };

    for (const auto& c :
         { Case { 1, 0, 3, 29 }, { 1, 1, 0, 30 }, { 2, 0, 1, 26 }, { 2, 1, 3, 24 } })
        expectSoundOfModel (
            ModrixId::Liquid,
            [c] (PlayedModule& plugin) {
                for (auto& band : plugin.document.liquid.bands)
                {
                    band.typeWithBypass.setIndex (c.type);
                    band.mode.setIndex (c.mode);
                    band.phaserStages.setIndex (c.stages);
                    band.stereoOffset.setValue (0.7f);
                }
                plugin.load();
            },
            filterModel (FilterWrapperType (c.filter), 0.5f, {}, true), 1e-2);
}

TEST (CrushModule, soundsLikeThePlainModel)
{
    for (const auto hasExtras : { false, true })
        expectSoundOfModel (
            ModrixId::Crush,
            [=] (PlayedModule& plugin) {
                for (auto& band : plugin.document.crush.bands)
                {
                    band.bitsDcOffset.setValue (PlainCrusher::offset);
                    band.treble.setValue (PlainCrusher::treble);
                    band.jitter.setValue (hasExtras ? PlainCrusher::jitter : 0);
                    band.dither.setValue (hasExtras);
                    band.damp.setValue (hasExtras);
                }
                plugin.load();
            },
            [=] (StereoSignal signal, const BandScene& scene) {
                for (auto& channel : signal.channels)
                {
                    PlainCrusher crush { scene.sampleRate, hasExtras };
                    for (size_t i = 0; i < channel.size(); ++i)
                        channel[i] = float (crush (channel[i], scene.at (0, i), scene.at (1, i)));
                }
                return signal;
            },
            1e-2);
}

// With both waves at 1 the module has to leave out quantising and resampling altogether, even with
// dither and full jitter switched on. The limit of 3e-7 leaves no room for either.
TEST (CrushModule, onlyBlocksDcWhileNothingIsCrushed)
{
    PlayedModule plugin (ModrixId::Crush, 96000);
    plugin.holdSection (0, 1);
    plugin.holdSection (1, 1);
    plugin.document.crush.bands[Defs::Band::Mid].dither.setValue (true);
    plugin.document.crush.bands[Defs::Band::Mid].jitter.setValue (1);
    plugin.load();

    auto expected = noise (3000);
    for (auto& channel : expected.channels)
    {
        auto state = 0.0;
        for (auto& x : channel)
            x -= float (PlainCrusher::lowPass (x, state, 10 / 96000.0));
    }

    EXPECT_LT (getPeak (plugin.playAligned (noise (3000)) - expected), 3e-7);
}

TEST (DriveModule, runsItsStageWithTheWaveInStepAtTheCurves)
{
    expectSoundOfModel (
        ModrixId::Drive,
        [] (PlayedModule& plugin) {
            for (auto& band : plugin.document.drive.bands)
            {
                band.style.setValue (Defs::DriveStyle::SoftRectify);
                // Gives the settings 0.1, 0.225, 0.35 and so on in this order, so that mixing up
                // two of them changes the sound. The model's held (i) repeats the sequence.
                auto value = 0.1f;
                for (auto* setting : { &band.grip, &band.push, &band.accent, &band.tone,
                                       &band.inputGain, &band.outputGain })
                    setting->setValue (std::exchange (value, value + 0.125f));
            }
            plugin.load();
        },
        [] (StereoSignal input, const BandScene& scene) {
            const auto stage = std::make_unique<DriveStage>();
            stage->prepare (scene.sampleRate);
            const auto held = [] (int i) {
                return standingControl (0.1f + 0.125f * float (i), false);
            };

            return processInBlocks (input, 512, [&] (StereoPort& audio, int start, int n) {
                // The wave is read with an offset of half the stage's latency, so that it meets
                // the sound at the curve rather than at the input.
                stage->process (audio, Defs::DriveStyle::SoftRectify,
                                { scene.getPort (0, start, n, stage->getLatencySamples() / 2),
                                  held (0), held (1), held (2), held (3), held (4), held (5) },
                                false, n);
            });
        },
        3e-4);
}

TEST (DriveModule, showsDriveAndInputSinceTheLastReading)
{
    PlayedModule plugin (ModrixId::Drive);
    plugin.holdSection (0, 0.25f);
    plugin.document.drive.bands[Defs::Band::Mid].inputGain.setValue (1);
    plugin.load();
    auto& shared = plugin.instance.sharedObjects;

    plugin.play (steady (3));
    EXPECT_EQ (shared.driveInput.take().second, 0);
    shared.drive.take();

    plugin.show();
    // The reading spans both blocks and both channels: its low end comes from the left of the
    // first block, its high end from the right of the second. The input gain has no part in it.
    plugin.play ({ { { 0, -0.9f, 0 }, { 0.7f, 0, 0 } } });
    plugin.play ({ { { 0, -0.2f, 0 }, { 0.8f, 0, 0 } } });
    EXPECT_EQ (shared.driveInput.take(), std::pair (-0.9f, 0.8f));
    EXPECT_EQ (shared.drive.take(), std::pair (0.25f, 0.25f));

    plugin.play (steady (3, 0.1f));
    EXPECT_EQ (shared.driveInput.take(), std::pair (0.1f, 0.1f));
}

TEST (PitchModule, shiftsInEveryModeAndIsAsLateAsItSays)
{
    for (const auto rate : { 22050.0, 96000.0 })
        for (int mode = 0; mode < numOptions<PitchModrixMode>; ++mode)
        {
            SCOPED_TRACE (testing::Message() << rate << " Hz, mode " << mode);
            PlayedModule plugin (ModrixId::Pitch, rate);
            plugin.holdSection (0, 0.5f);
            plugin.holdSection (1, 0.5f);
            plugin.load();
            plugin.play (steady (100, 0));
            plugin.live.pitch.mode.setIndex (mode);

            const auto input = tone (size_t (rate / 2), 220 / rate);
            const auto output = plugin.playAligned (input);

            // Two read heads, half a cycle apart, can't be in time
            if (PitchModrixMode (mode) != PitchModrixMode::Cyclic)
            {
                // A wave at 0.5 is a ratio of 1, so the aligned output has to repeat the input.
                // The 0.75 below is a ratio of 2, which lifts 220 Hz to 440 Hz.
                EXPECT_LT (getRms (output - input, size_t (rate / 10), size_t (rate / 3)), 0.01);
                EXPECT_GT (plugin.instance.chain.latency, 0.02 * rate);
            }

            setFlatWave (plugin.live.pitch.bands[Defs::Band::Mid].pitch.lfo.wave, 0.75f);
            EXPECT_NEAR (findCyclesPerSample (plugin.play (input)) * rate, 440, 45);
            EXPECT_EQ (plugin.heapCalls, 0u);
        }
}

TEST (PitchModule, runsTheShifterOfItsModeWithTheTransientsOfTheWholeSound)
{
    using Mode = PitchModrixMode;

    for (const auto mode : { Mode::Wsola, Mode::PsolaVocals, Mode::PsolaDrums, Mode::Cyclic })
    {
        SCOPED_TRACE (testing::Message() << "mode " << int (mode));
        expectSoundOfModel (
            ModrixId::Pitch,
            [=] (PlayedModule& plugin) {
                plugin.document.pitch.mode.setValue (mode);
                for (auto& band : plugin.document.pitch.bands)
                {
                    band.grainSizeWsola.setIndex (1);
                    band.grainSizeCyclic.setValue (0.3f);
                    band.linkFormant.setValue (false);
                    band.fillGaps.setValue (0.4f);
                }
                plugin.load();
            },
            pitchModel (mode), 2e-2);
    }
}

TEST (PitchModule, movesTheFormantsOnlyWhenTheyAreNotLinked)
{
    auto voice = steady (24000, 0); // pulses at 150 Hz, which ring at 1200 Hz
    for (auto& channel : voice.channels)
        for (size_t i = 0; i < channel.size(); ++i)
            channel[i] =
                float (std::sin (double (i % 320) * pi / 20) * std::exp (double (i % 320) / -80));

    for (const auto isLinked : { true, false })
    {
        PlayedModule plugin (ModrixId::Pitch);
        plugin.holdSection (0, 0.5f);
        // Asks for formants an octave up at an unchanged pitch: the ringing moves from 1200 Hz, pi
        // / 20 per sample, to 2400 Hz, pi / 10, unless the link makes the formants follow the
        // pitch.
        plugin.holdSection (1, 0.75f);
        plugin.document.pitch.mode.setValue (PitchModrixMode::PsolaVocals);
        plugin.document.pitch.bands[Defs::Band::Mid].linkFormant.setValue (isLinked);
        plugin.load();

        const auto output = plugin.playAligned (voice).channels[0];
        EXPECT_EQ (std::abs (responseAt (output, pi / 10)) >
                       std::abs (responseAt (output, pi / 20)),
                   ! isLinked);
    }
}

TEST (PitchModule, hasShiftersOnlyInTheChainAndAlwaysForTheHostsRate)
{
    PlayedModule plugin (ModrixId::Pitch, 96000), atOtherRate (ModrixId::Pitch, 22050);
    EXPECT_EQ (plugin.live.pitch.bands[Defs::Band::Mid].shifters.object, nullptr);
    plugin.load();
    plugin.play (noise (100));

    // They are still on their way when the rate changes
    atOtherRate.live.pitch.on.setValue (true);
    atOtherRate.live.pitch.VISIBLE.setValue (true);
    atOtherRate.processor->prepareToPlay (96000, 512);

    EXPECT_GT (plugin.instance.chain.latency, 2000);
    EXPECT_EQ (atOtherRate.processor->getLatencySamples(), plugin.instance.chain.latency);
}
