#include "audio/SharedObjects.h"
#include "dsp/Control.h"
#include "dsp/Interpolation.h"
#include "dsp/delay/RingBufferReads.h"
#include "modrixes/clients/ModrixProcessors.h"
#include "pluginstate/WaveTables.h"

namespace
{
/** Plays the recent past: from the top of the wave, which is now, down to the end of the range. It
    holds no ring of its own, which it might be the last to let go of. */
struct TimeModrixModulation : AudioClient
{
    TimeModrixModulation (ModrixBand& modrixBand, TimeModrixBandState& bandState)
        : band (modrixBand),
          state (bandState),
          audioMath (band.context.audioMath),
          wave (band.getSection (state.time).value),
          osc (band.getSection (state.time).lfo.osc)
    {
        osc.endHold = 1; // a one-shot comes back to the present
    }

    void reset() override { isRunning = false; }

    void process (StereoPort& audio, int n) override
    {
        if (band.shownSection != nullptr)
        {
            band.context.sharedObjects.timeLfoValue = valueAt (wave, n - 1);
            band.context.sharedObjects.timeLfoOneShotDone = osc.oneShot && osc.isFinished();
        }

        auto* const ring = state.ringBufferContainer.getPointer();

        if (ring == nullptr || ! audioMath.isPlaying)
            return reset();

        if (! std::exchange (isRunning, true))
        {
            ring->clearAroundWritePosition();
            previousDelay = 0;
        }

        if (audio.isSilent (n, 1e-12f)) // the ring counts constant blocks as silence
            audio.setConstant (0);

        ring->write (audio, n);
        read (*ring, audio, n);

        if (state.stepMode.value == Defs::TimeStepMode::Smooth)
            smoothSteps (*ring, audio, n);
    }

    bool hasTail() const override
    {
        auto* const ring = state.ringBufferContainer.getPointer();
        return isRunning && ring != nullptr &&
               ring->silentCount < std::min (getRange(), double (ring->size));
    }

private:
    /** How the wave goes on after a jump. */
    struct Step
    {
        double position; // in its table, counted on through the cycles
        double value, slope;
    };

    /** The delay at the floor of the wave, in samples. */
    double getRange() const
    {
        const auto bar = 240 / audioMath.tempo;
        const double seconds[] = { 1 / osc.frequency, bar,   2 * bar, 4 * bar,
                                   8 * bar,           0.005, 0.02,    0.04 };
        static_assert (std::size (seconds) == numOptions<Defs::TimeMaxOffset>);
        return seconds[size_t (state.delayTimeMax.value)] * audioMath.sampleRate;
    }

    static double toDelay (double value, double range)
    {
        return std::max (0.0, range * (1 - value));
    }

    void read (const RingBuffer& ring, StereoPort& audio, int n)
    {
        const auto range = getRange();

        if (! wave.perSample)
        {
            // Whole samples keep the treble; a rounding error must not cost one.
            previousDelay = std::floor (toDelay (wave.samples[0][0], range) + 1e-6);

            if (previousDelay < ring.size - maxSubBlockSize)
                ring.readDelayed (audio, n, int (previousDelay));
            else
                audio.setConstant (0);

            return audio.expandConstant (n);
        }

        audio.perSample = true;

        for (int i = 0; i < n; ++i)
        {
            const auto delay = toDelay (wave.samples[0][i], range);
            const auto speed = 1 - (delay - std::exchange (previousDelay, delay));
            const auto sample = readRingBufferSinc (interpolator, ring, n - i, delay, speed);
            audio.samples[0][i] = sample.left;
            audio.samples[1][i] = sample.right;
        }
    }

    /** The first jump behind the position. The end of a one-shot is its last. */
    std::optional<Step> findStep (double position) const
    {
        constexpr auto size = WaveTables::size;
        std::optional<Step> step;

        if (osc.tables != nullptr && ! osc.tables->jumpList.empty())
        {
            const auto& jumps = osc.tables->jumpList;
            auto cycleStart = size * std::floor (position / size);
            auto next = std::upper_bound (jumps.begin(), jumps.end(), position - cycleStart);

            if (next == jumps.end())
            {
                next = jumps.begin();
                cycleStart += size;
            }

            const double from = osc.tables->values[*next];
            const double to = osc.tables->values[(*next + 1) % size];
            step = { cycleStart + *next, 0.5 * from + 0.5, 0.5 * (to - from) };
        }

        if (osc.oneShot && (! step || step->position >= osc.endPosition))
            step = { osc.endPosition, 1, 0 };

        return step && step->position > position ? step : std::nullopt;
    }

    /** A jump of the wave would click. So a second reader comes along the line on which the wave
        goes on after it, and has taken over when it is there. */
    void smoothSteps (const RingBuffer& ring, StereoPort& audio, int n) const
    {
        if (osc.oneShot && osc.finishedAtBlockStart)
            return;

        const auto range = getRange();
        const auto fadeLength = std::trunc (0.004 * audioMath.sampleRate);
        const auto increment = WaveTables::size * osc.frequency / audioMath.sampleRate;
        const auto start = WaveTables::size * osc.phaseAtBlockStart;

        // A fade ends up to a sample late, lest the wave jump after it for a rounding error.
        auto step = findStep (start - 0.5 * increment);

        for (int i = 0; step && i < maxStepsInBlock; ++i, step = findStep (step->position))
        {
            const auto time = (step->position - start) / increment;
            const auto end = std::round (time) + 1, begin = end - fadeLength;
            const auto slope = step->slope * increment;

            if (begin >= n)
                return;

            for (auto j = int (std::max (0.0, begin)); j < std::min (double (n), end); ++j)
            {
                const auto delay = toDelay (step->value + slope * (j - time), range);
                const auto sample =
                    readRingBufferSinc (interpolator, ring, n - j, delay, 1 + slope * range);
                const auto share = smoothStep (float ((j - begin) / fadeLength));
                audio.samples[0][j] += share * (sample.left - audio.samples[0][j]);
                audio.samples[1][j] += share * (sample.right - audio.samples[1][j]);
            }
        }
    }

    static constexpr SincInterpolator interpolator { 63, 1 };
    static constexpr int maxStepsInBlock = 8;

    ModrixBand& band;
    const TimeModrixBandState& state;
    const AudioMath& audioMath;
    const ControlPort& wave;
    WaveOsc& osc;

    bool isRunning = false; // else the ring holds what came before a break
    double previousDelay = 0;
};
} // namespace

std::unique_ptr<ModrixProcessor> createTimeProcessor (const ModrixContext& context)
{
    return createPlainProcessor<TimeModrixModulation> (context, context.state.time);
}
