/*
 * Checks a drive stage against its formulas, written a second time in double precision, and
 * against known answers for its filters, delay and clipping. Controls holds the settings,
 * makeStage gives a fresh stage and run sends a signal through it in blocks. Tests of the bare
 * curves call applyDriveCurve instead, which takes levels without any filter or delay. A stage
 * remembers its past, so comparisons of two runs start each with a stage of its own unless the
 * change from one run to the next is the point.
 */
#include "drive/DriveStage.h"

#include "core/AllocationCounter.h"
#include "core/Pi.h"
#include "dsp/StereoSignal.h"

#include <gtest/gtest.h>

#include <memory>

namespace
{
using Style = Defs::DriveStyle;
constexpr auto numStyles = numOptions<Style>;

/** The ports of a band, neutral at first. */
struct Controls
{
    // Drive, grip and push do nothing at 0, the other controls in the middle of their range.
    Controls()
    {
        for (auto* port : { &drive, &grip, &push })
            port->setConstant (0);
        for (auto* port : { &accent, &tone, &inputGain, &outputGain })
            port->setConstant (0.5f);
    }

    DriveControls ports() const
    {
        // The order has to be that of the fields in DriveControls. The ports share one type, so
        // the compiler wouldn't notice two that are swapped.
        return { drive, grip, push, accent, tone, inputGain, outputGain };
    }

    ControlPort drive, grip, push, accent, tone, inputGain, outputGain;
};

std::unique_ptr<DriveStage> makeStage (double sampleRate)
{
    auto stage = std::make_unique<DriveStage>();
    stage->prepare (sampleRate);
    return stage;
}

// The stage keeps its state afterwards: another run with it continues the signal, as the test of
// style changes needs.
StereoSignal run (DriveStage& stage, const StereoSignal& signal, Style style,
                  const Controls& controls, int blockSize = maxSubBlockSize)
{
    return processInBlocks (signal, blockSize, [&] (auto& port, int, int count) {
        stage.process (port, style, controls.ports(), false, count);
    });
}

// ---- The curves once more, from their formulas ----

double sign (double x) { return x < 0 ? -1 : 1; }
double clip (double x, double limit = 1) { return std::clamp (x, -limit, limit); }

double nearTanh (double x)
{
    // At 3 the quotient is 3 * 36 / 108, exactly 1, and flat. The limit thus continues it without
    // a step; beyond it the formula would grow again.
    const auto y = clip (x, 3);
    return y * (27 + y * y) / (27 + 9 * y * y);
}

double softClip (double x)
{
    return nearTanh (x + 0.3324 * std::pow (x, 3) + 0.217 * std::pow (x, 5));
}

// The unused push gives it the signature that Reference::loudness asks for.
double power8 (double drive, double) { return std::pow (1 + drive, 8); }
double power4 (double drive, double) { return std::pow (1 + drive, 4); }

struct Reference
{
    double strength; // of the level compensation
    // The gain that expectedLevel compensates for; 1 means that nothing is taken back.
    double (*loudness) (double drive, double push);
    double (*shape) (double x, double drive, double push);
};

// Has to follow the order of Style, as expectedLevel picks an entry by the style's number.
const Reference references[numStyles] = {
    { 0.5, power8,
      [] (double x, double d, double) {
          // The two sides differ: upwards the curve nears 1.5, downwards -1. With y = 3 it gives 3
          // / (1 + 2) = 1.
          const auto y = x * std::pow (1 + d, 8), m = -y;
          const auto sum = m + m * m + std::pow (m, 3) + std::pow (m, 4) + std::pow (m, 5);
          return y >= 0 ? y / (1 + 2 * y / 3) : -sum / (1 + sum);
      } },
    { 0.5, [] (double d, double) { return std::pow (2, 8 * d); },
      [] (double x, double d, double) {
          // Straight up to 1 - room, then a bend towards 1. Where they meet the divisor is room
          // itself, so level and slope agree on both sides. Without drive the bend starts at 0.85,
          // with full drive at 0.97.
          const auto y = std::abs (x) * std::pow (2, 8 * d), room = 0.15 - 0.12 * d;
          return sign (x) * (y < 1 - room ? y : 1 - room * room / (2 * room + y - 1));
      } },
    { 0.5, power8, [] (double x, double d, double) { return clip (x * std::pow (1 + d, 8)); } },
    { 0.4, [] (double d, double) { return 1 + 6 * d * d; },
      [] (double x, double d, double) {
          // Full drive takes the seventh root, which is very steep around 0.
          return sign (x) * std::pow (std::abs (x), 1 / (1 + 6 * d * d));
      } },
    { 1, [] (double d, double) { return 1 + 4 * d * d; },
      [] (double x, double d, double) { return nearTanh (x + d * d * clip (10000 * x)); } },
    { 0.5, power4,
      [] (double x, double d, double p) {
          const auto u = 0.5 * (x * std::pow (1 + d, 4) + 1 - p);
          // The product is |u| with a rounded tip at 0; from |u| = 1 on it is exactly |u|.
          return 2 * softClip (u * nearTanh (3 * u));
      } },
    { 0.5, power4,
      [] (double x, double d, double p) {
          return 2 * std::min (1.0, std::abs (0.5 * (x * std::pow (1 + d, 4) + 1 - p)));
      } },
    { 0.43, [] (double d, double) { return 1 + 199 * std::pow (d, 3); },
      [] (double x, double d, double p) {
          const auto gain = 0.005 + 0.995 * std::pow (d, 3);
          auto v = 0.9902952 * softClip (1.0098 * (x * gain + (gain + 0.035) * 0.1 * p));
          // Each pass turns the sign and folds the upper half back: 0.5 becomes -1, and 1 becomes
          // 0.
          for (int fold = 0; fold < 4; ++fold)
              v = 2 * v * (2 * std::abs (v) - 2);
          return v;
      } },
    { 0.5, [] (double d, double) { return std::pow (1 + 1.7987878 * d, 4); },
      [] (double x, double d, double p) {
          const auto u = 2 * x * std::pow (1 + 1.7987878 * d, 4) + p * (1.5 * pi + 1);
          // A straight line up to 1, then a sine that starts there with the same level and slope.
          // Full push moves silence to 1.5 * pi + 1, the sine's lowest point, where the result is
          // 0.
          return std::abs (u) <= 1 ? u / 2 : (std::sin (u - sign (u)) + sign (u)) / 2;
      } },
    { 0.5, [] (double d, double) { return std::pow (1 + 1.5 * d, 4); },
      [] (double x, double d, double p) {
          const auto u = x * std::pow (1 + 1.5 * d, 4) + 2 * p;
          // A triangle wave: |u| = 1 gives 1, 1.5 gives 0.5 and 2 gives 0 again.
          return sign (u) * (1 - std::abs (std::fmod (std::abs (u), 2) - 1));
      } },
    { 0.25,
      [] (double d, double p) {
          // Without drive this is 0.3 * push, with full drive it is the drive alone.
          const auto e = d + (0.3 * p - d) * std::pow (1 - d, 8);
          return 1 + 21.627417 * e * e;
      },
      [] (double x, double d, double p) {
          // The remainder keeps the sign: 1.25 becomes 0.25 and -1.25 becomes -0.25. Full push
          // adds 0.99, just short of a whole turn.
          return std::fmod (x * (1 + 21.627417 * d * d) + 0.99 * p * (2 - p), 1);
      } },
    { 0.333,
      [] (double d, double p) { return std::pow (1 + 6.5 * d * d + 0.5 * p * (d + 0.8), 3); },
      [] (double x, double d, double p) {
          auto y = x + 0.5 * p * nearTanh (10 * x);
          for (int fold = 0; fold < 3; ++fold)
          {
              const auto a = y * (1 + 6.5 * d * d) / 3.07;
              const auto u = 3.07 * nearTanh (a + 0.21 * std::pow (a, 3));
              // As u stays within 3.07, so does the fold: it rises to 0.99 at u = 1.49, is back at
              // 0 at 2.58 and ends at -1.27.
              y = u - 0.15 * std::pow (u, 3);
          }
          return y;
      } },
};

double expectedLevel (int style, double x, double drive, double push, double accent)
{
    const auto& reference = references[style];
    const auto strength =
        reference.strength * (Style (style) == Style::SkewFold ? 1 - 0.1 * push : 1);
    // The sum in brackets falls from 2 at accent 0 to 1 at 0.5 and 0.6 at 0.9. A higher accent
    // thus makes k larger and the loss smaller.
    const auto k =
        0.23 / (strength * (std::max (0.5, 1.5 - 2 * accent) + std::min (0.5, 1 - accent)));
    const auto excess = k * (reference.loudness (drive, push) - 1);
    const auto share = Style (style) < Style::SawFold ? 0.8 : 0;
    // For a small excess both functions nearly equal it, so 1 + loss is about the loudness and the
    // gain is taken back almost fully. For a large one the loss lags behind; the arc tangent even
    // has a limit.
    const auto loss = (share * std::atan (excess) + (1 - share) * std::log1p (excess)) / k;

    // Push moves the curve's resting point; without the subtraction silence would come out as a
    // constant level.
    return (reference.shape (x, drive, push) - reference.shape (0, drive, push)) / (1 + loss);
}
} // namespace

TEST (DriveStage, followsTheFormulasOfAllStyles)
{
    constexpr int numLevels = 101;

    for (int style = 0; style < numStyles; ++style)
        for (const auto drive : { 0.0f, 0.3f, 0.7f, 1.0f })
            for (const auto push : { 0.0f, 0.4f, 1.0f })
                for (const auto accent : { 0.0f, 0.5f, 0.9f })
                {
                    float inputs[numLevels], outputs[numLevels];
                    // Covers -1.05 to 1.08 and never hits 0, around which some curves are too
                    // steep to compare. The outputs start as copies, as the curve is applied in
                    // place.
                    for (int i = 0; i < numLevels; ++i)
                        inputs[i] = outputs[i] = float (i) * 0.0213f - 1.05f;
                    applyDriveCurve (Style (style), drive, 0, push, accent, outputs, numLevels);

                    for (int i = 0; i < numLevels; ++i)
                        ASSERT_NEAR (outputs[i],
                                     expectedLevel (style, inputs[i], drive, push, accent), 1e-4)
                            << optionTexts<Style>[size_t (style)] << " at " << inputs[i]
                            << ", drive " << drive << ", push " << push << ", accent " << accent;
                }
}

TEST (DriveStage, soundsTheSameOnEveryProcessor)
{
    // Running the AVX2 kernels on a processor without them would end the whole test program.
    if (! __builtin_cpu_supports ("avx2"))
        GTEST_SKIP();

    for (int style = 0; style < numStyles; ++style)
    {
        const auto shape = [style] (const DriveKernels& kernels) {
            const auto signal = noise (maxSubBlockSize);
            const auto work = std::make_unique<DriveWork>();
            work->factor = 4;
            work->count = maxSubBlockSize;
            work->controlsMove = true;
            for (auto& taps : work->taps)
                taps[3] = 1;
            for (size_t i = 0; i < maxSubBlockSize; ++i)
            {
                work->input[0][i] = signal.channels[0][i];
                // The second channel's noise, made positive, gives the samples different controls,
                // so that a vector kernel can't get by with one value for several.
                work->drive[i] = work->grip[i] = work->push[i] = std::abs (signal.channels[1][i]);
            }

            // The kernels work on the same data one after another, in the order of the signal's
            // way.
            for (const auto kernel :
                 { kernels.upsample, kernels.applyGrip, kernels.styles[style], kernels.downsample })
                kernel (*work);
            return std::vector<float> (std::begin (work->output[0]), std::end (work->output[0]));
        };
        // Compares without any tolerance: the two sets have to agree in the last bit.
        EXPECT_EQ (shape (driveKernelsSse), shape (driveKernelsAvx2)) << "style " << style;
    }
}

TEST (DriveStage, gripSinksWhatIsQuiet)
{
    // Smooth Clip leaves levels below its knee alone
    float levels[] = { 0.5f, 0.1f, -0.1f, 0, 0.6f };
    // Half the grip lifts 0.5 and 0.6 by the same factor of 1.0625 but takes 0.1 down to two
    // thirds. Both signs are treated alike, and 0 stays 0.
    applyDriveCurve (Style::SmoothClip, 0, 0.5f, 0, 0.5f, levels, 5);
    const float sunk[] = { 0.53125f, 0.0668013f, -0.0668013f, 0, 0.6375f };
    for (int i = 0; i < 5; ++i)
        EXPECT_NEAR (levels[i], sunk[i], 1e-5);
}

TEST (DriveStage, hasALowPassAndAHighPassForItsTone)
{
    // The cutoff rises by 18 octaves per unit of tone in both halves: 0.5 + 18 * tone below the
    // middle, 18 * tone - 8.5 above it. So 0.45 gives 8.6 octaves and 0.6 gives 2.3.
    const struct
    {
        float tone;
        double octaves; // of the cutoff, above the lowest frequency
    } cases[] = {
        { 0, 0.5 }, { 0.25f, 5 }, { 0.45f, 8.6 }, { 0.6f, 2.3 }, { 0.75f, 5 }, { 1, 9.5 }
    };

    const auto respond = [] (float tone) {
        Controls controls;
        controls.drive.setConstant (1);
        controls.tone.setConstant (tone);
        const auto click = impulse (16000, 1e-3f); // too soft to be clipped
        return run (*makeStage (48000), click, Style::HardClip, controls).channels[0];
    };
    // Dividing by this response leaves only the tone filter's share, without the gain and the
    // other filters.
    const auto neutral = respond (0.5f);

    for (const auto& [tone, octaves] : cases)
    {
        const auto toned = respond (tone);
        const auto cutoff = baseFrequency * std::exp2 (octaves);

        for (const auto frequency : { 100, 1000, 10000 })
        {
            const auto omega = 2 * pi * frequency / 48000;
            // How a filter of first order, made digital with the bilinear transform, sees the
            // distance to its cutoff. At the cutoff the ratio is 1, and either filter passes 1 /
            // sqrt (2).
            const auto ratio = std::tan (omega / 2) / std::tan (pi * cutoff / 48000);
            EXPECT_NEAR (std::abs (responseAt (toned, omega) / responseAt (neutral, omega)),
                         (tone < 0.5f ? 1 : ratio) / std::hypot (1, ratio), 1e-3)
                << "tone " << tone << " at " << frequency;
        }
    }
}

TEST (DriveStage, delaysByItsLatencyAtEveryRate)
{
    // The stage works differently below 88200 Hz, below 176400 Hz and from there on. The rates
    // just under these limits have to behave like the lower range.
    const struct
    {
        double sampleRate;
        int latency;
        float peak, neighbour;
    } cases[] = { { 44100, 16, 0.8161054f, 0.166683f },
                  { 88199.9, 16, 0.8161054f, 0.166683f },
                  { 88200, 16, 0.8939755f, 0.099529f },
                  { 176399.9, 16, 0.8939755f, 0.099529f },
                  { 176400, 0, 1, 0 } };

    for (const auto& expected : cases)
    {
        const auto stage = makeStage (expected.sampleRate);
        EXPECT_EQ (stage->getLatencySamples(), expected.latency);

        const auto out = run (*stage, impulse (40), Style::HardClip, {}).channels[1];
        // The impulse is at sample 0, so its peak comes out at the index of the latency. Around it
        // the response is symmetrical; without latency there is no earlier sample to look at.
        const auto peak = size_t (expected.latency);
        EXPECT_NEAR (out[peak], expected.peak, 2e-3) << expected.sampleRate;
        EXPECT_NEAR (out[peak + 1], expected.neighbour, 2e-3);
        if (peak > 0)
        {
            EXPECT_NEAR (out[peak - 1], expected.neighbour, 2e-3);
            EXPECT_EQ (out[0], 0);
        }
    }
}

TEST (DriveStage, soundsTheSameInAnyBlocksAndWithMovingControls)
{
    const std::pair<ControlPort Controls::*, float> settings[] = {
        { &Controls::drive, 0.6f },     { &Controls::grip, 0.3f }, { &Controls::push, 0.4f },
        { &Controls::accent, 0.7f },    { &Controls::tone, 0.2f }, { &Controls::inputGain, 0.55f },
        { &Controls::outputGain, 0.4f }
    };
    // Both get the same values and differ in the second argument alone, so that constant controls
    // and those read anew at each sample can be compared.
    Controls held, moving;
    for (const auto& [port, value] : settings)
    {
        held.*port = standingControl (value, false);
        moving.*port = standingControl (value, true);
    }

    // One rate from each range in which the stage works differently.
    for (const auto sampleRate : { 44100.0, 96000.0, 192000.0 })
        for (int style = 0; style < numStyles; ++style)
        {
            const auto expected = run (*makeStage (sampleRate), noise (1500), Style (style), held);

            // Blocks of 37 leave a last one of 20 samples, and blocks of 512 one of 476.
            for (const auto blockSize : { 1, 37, 512 })
                EXPECT_EQ (
                    run (*makeStage (sampleRate), noise (1500), Style (style), moving, blockSize),
                    expected)
                    << sampleRate << " Hz, style " << style << ", blocks of " << blockSize;
        }
}

TEST (DriveStage, shapesEachSampleWithItsOwnDrive)
{
    // So short a signal passes the filter against offsets nearly unchanged
    constexpr size_t length = 24;
    auto signal = impulse (length);
    Controls controls;
    controls.drive.perSample = true;
    for (size_t i = 0; i < length; ++i)
    {
        // The alternating sign keeps the mean at 0, which leaves the filter against offsets little
        // to remove.
        signal.channels[0][i] = i % 2 ? 0.1f : -0.1f;
        controls.drive.samples[0][i] = float (i) / length;
    }

    for (int style = 0; style < numStyles; ++style)
    {
        if (Style (style) == Style::HardClip || Style (style) == Style::HardSquare)
            continue; // these look at the way between two samples

        // At this rate the stage has no latency, so output and input samples have the same index.
        const auto out = run (*makeStage (192000), signal, Style (style), controls).channels[0];
        for (size_t i = 0; i < length; ++i)
        {
            auto level = signal.channels[0][i];
            applyDriveCurve (Style (style), controls.drive.samples[0][i], 0, 0, 0.5f, &level, 1);
            EXPECT_NEAR (out[i], level, 0.01) << "style " << style << ", sample " << i;
        }
    }
}

TEST (DriveStage, clipsTheWayBetweenTwoSamples)
{
    Controls controls;
    controls.inputGain.setConstant (0.5f + 0.5f / 6); // doubles
    const StereoSignal signal { { { 0, 0.25f, 0.25f, 2, -2, -2 }, std::vector<float> (6) } };

    // The means of clipped straight lines: 0 to 0.5, 0.5 to 0.5, 0.5 to 4, 4 to -4, -4 to -4
    const float expected[] = { 0, 0.25f, 0.5f, 0.964286f, 0, -1 };
    // On the way from 0.5 to 4 the first seventh lies below 1, with a mean of 0.75, and the rest
    // is clipped: (0.75 + 6) / 7 is 0.964286. The very high rate keeps the filter against offsets
    // from changing so few samples.
    const auto out = run (*makeStage (1e9), signal, Style::HardClip, controls).channels[0];
    for (size_t i = 0; i < 6; ++i)
        EXPECT_NEAR (out[i], expected[i], 1e-5) << i;
}

TEST (DriveStage, leavesTheSignalAloneWhileNothingDrivesIt)
{
    // Neutral controls have to give the same samples in all styles. Push counts from SoftRectify
    // on only, as the earlier curves ignore it, while the slightest input gain already sets any
    // style to work.
    Controls neutral, pushed, amplified;
    pushed.push.setConstant (0.5f);
    amplified.inputGain.setConstant (0.500001f);
    const auto clean = run (*makeStage (44100), noise (300), Style::SoftClip, neutral);

    for (int style = 0; style < numStyles; ++style)
    {
        const auto isClean = [&] (const Controls& controls) {
            return run (*makeStage (44100), noise (300), Style (style), controls) == clean;
        };

        EXPECT_TRUE (isClean (neutral)) << style;
        EXPECT_EQ (isClean (pushed), Style (style) < Style::SoftRectify) << style;
        EXPECT_FALSE (isClean (amplified)) << style;
    }
}

TEST (DriveStage, limitsADriveThatAModulationTakesOutOfItsRange)
{
    // What is out of range has to sound exactly like the nearest limit, and NaN like no drive.
    const std::pair<float, float> cases[] = {
        { -0.398f, 0 }, { -3, 0 }, { std::nanf (""), 0 }, { 1.25f, 1 }, { 8, 1 }
    };

    for (int style = 0; style < numStyles; ++style)
        for (const auto& [wild, limited] : cases)
        {
            const auto runWith = [style = Style (style)] (float drive) {
                Controls controls;
                controls.drive = standingControl (drive, true);
                // Off its middle, the tone filter has something to do even when the drive is
                // limited to 0.
                controls.tone.setConstant (0.2f);
                return run (*makeStage (44100), noise (300), style, controls);
            };
            EXPECT_EQ (runWith (wild), runWith (limited)) << "style " << style << ", " << wild;
        }
}

TEST (DriveStage, recoversFromAnyInputWithAResetAndNeverAllocates)
{
    Controls controls;
    controls.drive.setConstant (1);
    controls.grip.setConstant (0.5f);
    controls.tone.setConstant (0);

    for (const auto sampleRate : { 44100.0, 192000.0 })
        for (int style = 0; style < numStyles; ++style)
        {
            const auto expected =
                run (*makeStage (sampleRate), noise (300), Style (style), controls);

            // From a denormal number to infinity. NaN or infinity in a filter's memory would spoil
            // each later sample, so the run after the reset has to equal that of a fresh stage.
            for (const auto level : { 1e-40f, 1e6f, 1e30f, std::nanf (""), HUGE_VALF })
            {
                const auto stage = makeStage (sampleRate);
                StereoPort port;
                port.setConstant (level);
                // Counts the reset as well, as neither may touch the heap.
                const auto heapCalls = countHeapCalls ([&] {
                    stage->process (port, Style (style), controls.ports(), false, 512);
                    stage->reset();
                });
                EXPECT_EQ (heapCalls, 0u);
                EXPECT_EQ (run (*stage, noise (300), Style (style), controls), expected)
                    << "style " << style << " after " << level;
            }
        }
}

TEST (DriveStage, changesItsStyleWithoutAClick)
{
    auto bass = impulse (2000, 0);
    for (auto& channel : bass.channels)
        for (size_t i = 0; i < channel.size(); ++i)
            channel[i] = 0.6f * std::cos (float (i) * 0.00157f); // half a wave

    Controls off, on;
    // So little drive hardly changes the level, but the stage leaves its neutral state. The steps
    // below therefore cover a style change as well as switching the drive on and off.
    on.drive.setConstant (0.01f);

    for (int style = 0; style < numStyles; ++style)
    {
        const auto stage = makeStage (192000);
        // Each run's first sample is compared with the last one of the run before, where a click
        // would be.
        auto last = run (*stage, bass, Style::SmoothClip, off).channels[0].back();
        for (const auto& [next, controls] : { std::pair (Style (style), &on),
                                              { Style::SmoothClip, &on },
                                              { Style (style), &off } })
        {
            for (auto& sample : bass.channels[0])
                sample = -sample; // goes on where it was
            // The wave itself moves by less than 0.001 from sample to sample, so a step of 0.01
            // can only come from the change.
            for (const auto sample : run (*stage, bass, next, *controls).channels[0])
                ASSERT_NEAR (sample, std::exchange (last, sample), 0.01) << style;
        }
    }
}

TEST (DriveStage, makesNoMoreThanAClickOfOneAbsurdSample)
{
    Controls controls;
    controls.drive.setConstant (1);
    controls.inputGain.setConstant (1);

    for (int style = 0; style < numStyles; ++style)
    {
        // The output has to stay below 10 from the impulse of a million to the end. NaN would fail
        // too, as it is never less than anything.
        const auto out = run (*makeStage (44100), impulse (1000, 1e6f), Style (style), controls);
        for (const auto sample : out.channels[0])
            ASSERT_LT (std::abs (sample), 10) << "style " << style;
    }
}
