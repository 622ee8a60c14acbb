/*
 * Runs the drive over blocks of stereo audio: input gain, resampling up, grip and style,
 * resampling down, tone, removal of offset and output gain. process keeps that order, with a
 * DriveWork as the buffer the kernels share and a fade between the old and the new style. prepare
 * has to come first, as it sets the rate, the factor and the taps. History and filter states carry
 * each block on from the last, so blocks must come in order, none longer than maxSubBlockSize.
 * applyDriveCurve runs grip and style alone on a list of levels.
 */
#include "drive/DriveStage.h"

#include "core/Pi.h"
#include "dsp/Control.h"
#include "dsp/FrequencyControl.h"
#include "dsp/HasAvx2.h"

#include <cmath>
#include <cstring>
#include <memory>

namespace
{
constexpr int firstSample = DriveWork::numTaps;

const DriveKernels& getKernels()
{
    // Decided once, at the first call. The AVX2 loops must not run on a processor that lacks those
    // instructions.
    static const auto& best = hasAvx2() ? driveKernelsAvx2 : driveKernelsSse;
    return best;
}

/** The low-pass between the two rates, a sinc under a Kaiser window. Each row meets its own taps.
 */
void designFilter (DriveWork& work)
{
    constexpr auto windowShape = 8.0;
    // A share of half the upper rate: at 44.1 kHz and a factor of 4, 0.22 of 88.2 kHz is about
    // 19.4 kHz.
    const auto width = work.factor == 4 ? 0.22 : 0.48;
    const auto centre = work.factor * DriveWork::numTaps / 2 - 1;

    std::memset (work.taps, 0, sizeof work.taps);
    for (int i = 0; i <= 2 * centre; ++i)
    {
        const auto x = pi * width * (i - centre), position = double (i - centre) / centre;
        const auto sinc = i == centre ? 1 : std::sin (x) / x;
        const auto window =
            std::cyl_bessel_i (0, windowShape * std::sqrt (1 - position * position)) /
            std::cyl_bessel_i (0, windowShape);
        // Deals the taps out in turn: at a factor of 4 the middle one, 31, becomes tap 7 of row 3.
        // There is one tap fewer than there are slots, so the last slot stays 0.
        work.taps[i % work.factor][i / work.factor] = float (width * sinc * window);
    }
}

void readControl (const ControlPort& port, float* values, int count)
{
    withControl (port, limitControl, [&] (auto value) {
        for (int i = 0; i < count; ++i)
            values[i] = value (i);
    });
}

/** Whether the control is above 0, or could be. */
bool isInUse (const ControlPort& port) { return port.perSample || port.samples[0][0] > 0; }

/** The gain of a control that is neutral in the middle, with a range in decibels on either side. */
float controlToGain (float control, float lowerRange, float upperRange)
{
    const auto x = 2 * (control - 0.5f);
    const auto decibels = lowerRange * std::min (x, 0.0f) + upperRange * std::max (x, 0.0f);
    // 6 dB count as a doubling: an input control of 0.75 gives 18 dB and a gain of 8.
    // decibelMinus12Plus36ToText and decibelMinus36Plus12ToText show the same scales and must
    // change along.
    return std::exp2 (decibels * 0.16666667f);
}

float outputGain (float control) { return controlToGain (control, 36, 12); }
} // namespace

float driveInputGain (float control) { return controlToGain (control, 12, 36); }

void DriveStage::prepare (double newSampleRate)
{
    sampleRate = float (newSampleRate);
    // Hosts at 44.1 kHz or more thus reach at least 176.4 kHz: 48 kHz becomes 192 kHz.
    work.factor = newSampleRate >= 176400 ? 1 : newSampleRate >= 88200 ? 2 : 4;
    designFilter (work);
    fade.prepare (newSampleRate);
    reset();
}

void DriveStage::reset()
{
    std::memset (work.input, 0, sizeof work.input);
    std::memset (work.rows, 0, sizeof work.rows);
    std::memset (work.previous, 0, sizeof work.previous);
    toneFilters[0] = toneFilters[1] = dcFilter = {};
    fade.reset();
}

void DriveStage::process (StereoPort& audio, Defs::DriveStyle style, const DriveControls& controls,
                          bool driveMayRise, int count)
{
    if (count < 1)
        return;

    audio.expandConstant (count);

    // Where none of this holds, a null style skips grip and curve, but the resampling still runs,
    // so the latency stays the same.
    const auto needsCurve = driveMayRise || ! isHeldAt (controls.inputGain, 0.5f) ||
                            isInUse (controls.drive) || isInUse (controls.grip) ||
                            (usesPush (style) && isInUse (controls.push));

    const auto& kernels = getKernels();
    work.count = count;
    readInput (audio, controls.inputGain);
    if (work.factor > 1)
        kernels.upsample (work);

    fade.select (needsCurve ? kernels.styles[int (style)] : nullptr);
    // A fade towards no style still needs the controls for the old one.
    if (needsCurve || fade.isRunning())
    {
        readControl (controls.drive, work.drive, count);
        readControl (controls.grip, work.grip, count);
        readControl (controls.push, work.push, count);
        readControl (controls.accent, work.accent, count);
        // Grip is left out because applyGrip reads it for each sample, while a Curve may be kept
        // for the whole block.
        work.controlsMove =
            controls.drive.perSample || controls.push.perSample || controls.accent.perSample;
    }

    const auto grips = isInUse (controls.grip);
    if (fade.isRunning())
        fadeStyles (grips);
    else
        shape (work, *fade.current, grips);

    if (work.factor > 1)
        kernels.downsample (work);
    writeOutput (audio);

    applyTone (audio, controls, count);
    applyOutputGain (audio, controls.outputGain, count);
}

void DriveStage::shape (DriveWork& signal, DriveKernels::Kernel style, bool grips)
{
    if (style != nullptr && grips)
        getKernels().applyGrip (signal);

    // Has to come between grip and style, since previous takes gripped but unshaped samples and
    // the style overwrites the rows. The last row at i lies just before the first row at i + 1,
    // hence the shift by one. It also runs without a style, so that one can start in the next
    // block.
    for (int c = 0; c < 2; ++c)
        std::copy_n (signal.rows[c][signal.factor - 1] + firstSample, signal.count,
                     signal.previous[c] + 1);

    if (style != nullptr)
        style (signal);
}

void DriveStage::fadeStyles (bool grips)
{
    // Both styles shape in place, so the old one needs its own copy of the block.
    oldWork = work;
    shape (oldWork, fade.old, grips);
    shape (work, *fade.current, grips);

    float shares[maxSubBlockSize];
    fade.advance (shares, work.count);

    for (int c = 0; c < 2; ++c)
        for (int row = 0; row < work.factor; ++row)
            for (int i = 0; i < work.count; ++i)
            {
                auto& sample = work.rows[c][row][firstSample + i];
                const auto old = oldWork.rows[c][row][firstSample + i];
                sample = old + shares[i] * (sample - old);
            }
}

/** The first row is the input itself where nothing is resampled. */
void DriveStage::readInput (const StereoPort& audio, const ControlPort& gainControl)
{
    withControl (gainControl, driveInputGain, [&] (auto gain) {
        for (int i = 0; i < work.count; ++i)
        {
            // The resampling filter shares each sample out among the rows
            const auto g = gain (i) * float (work.factor);
            for (int c = 0; c < 2; ++c)
            {
                auto& row = work.factor > 1 ? work.input[c] : work.rows[c][0];
                row[firstSample + i] = g * audio.samples[c][i];
            }
        }
    });
}

void DriveStage::writeOutput (StereoPort& audio)
{
    const auto keepLatest = [this] (float* row) {
        // The 16 samples from index count on are the latest of the row. With a count below 16 both
        // ranges overlap, which memcpy doesn't allow.
        std::memmove (row, row + work.count, DriveWork::numTaps * sizeof (float));
    };

    for (int c = 0; c < 2; ++c)
    {
        const auto* output = work.factor > 1 ? work.output[c] : work.rows[c][0];
        std::copy_n (output + firstSample, work.count, audio.samples[c]);

        keepLatest (work.input[c]);
        for (auto& row : work.rows[c])
            keepLatest (row);
        work.previous[c][0] = work.previous[c][work.count];
    }
}

void DriveStage::applyTone (StereoPort& audio, const DriveControls& controls, int count)
{
    // In both cases the tone would be mixed in with a share of 0.
    if (isHeldAt (controls.tone, 0.5f) || ! isInUse (controls.drive))
    {
        // Settled on the current level, the filters can begin at any time without a step
        const auto last = size_t (count - 1);
        toneFilters[0].state = toneFilters[1].state =
            StereoFloat { audio.samples[0][last], audio.samples[1][last] };
        return;
    }

    struct Tone
    {
        float lowGain, highGain, mix;
    };
    const auto toTone = [this] (float control) {
        const auto c = control * 1.8f;
        // Up to the middle the low-pass opens from 0.05 to 0.95, and above it the high-pass climbs
        // the same way. mix changes from one to the other between 0.475 and 0.525.
        return Tone {
            OnePole::toGain (controlToFrequency (std::min (0.95f, c + 0.05f)), sampleRate),
            OnePole::toGain (controlToFrequency (std::max (0.05f, c - 0.85f)), sampleRate),
            std::clamp (control * 20 - 9.5f, 0.0f, 1.0f)
        };
    };

    withControl (controls.tone, toTone, [&] (auto toneAt) {
        withControl (controls.drive, limitControl, [&] (auto drive) {
            auto lower = toneFilters[0], upper = toneFilters[1];

            processStereo (audio, count, [&] (StereoFloat x, int i) {
                const auto tone = toneAt (i);
                const auto low = lower.lowPass (x, tone.lowGain);
                const auto high = upper.highPass (x, tone.highGain);
                const auto toned = low + tone.mix * (high - low);
                // The share is 0 at a tone of 0.5, in the midst of that change, and reaches the
                // value of drive on either side.
                return x + (toned - x) * (std::abs (tone.mix - 0.5f) * 2 * drive (i));
            });

            toneFilters[0] = lower;
            toneFilters[1] = upper;
        });
    });
}

/** Many curves leave an offset, which goes first. */
void DriveStage::applyOutputGain (StereoPort& audio, const ControlPort& gainControl, int count)
{
    withControl (gainControl, outputGain, [&] (auto gain) {
        const auto filterGain = OnePole::toGain (10, sampleRate);
        auto filter = dcFilter;

        processStereo (audio, count, [&] (StereoFloat x, int i) {
            // Filtering before the gain keeps a moving gain from turning an offset into a step.
            return filter.highPass (x, filterGain) * gain (i);
        });

        dcFilter = filter;
    });
}

// Uses the first channel at a factor of 1, with controls that are held, so one Curve serves all
// levels. count must not exceed maxSubBlockSize, the size of the arrays filled here.
void applyDriveCurve (Defs::DriveStyle style, float drive, float grip, float push, float accent,
                      float* levels, int count)
{
    const auto work = std::make_unique<DriveWork>();
    work->count = count;
    std::fill_n (work->drive, count, drive);
    std::fill_n (work->grip, count, grip);
    std::fill_n (work->push, count, push);
    std::fill_n (work->accent, count, accent);

    auto* samples = work->rows[0][0] + firstSample;
    std::copy_n (levels, count, samples);
    getKernels().applyGrip (*work);
    std::copy_n (samples, count, work->previous[0]); // every level stands for a signal at rest
    getKernels().styles[int (style)](*work);
    std::copy_n (samples, count, levels);
}
