/*
 * Reads a wave from tables of cubic segments, as a loop or as a one-shot that runs, glides to its
 * end value and then holds it. The owner sets the public fields, calls beginBlock, and then render
 * or skip, which both leave the same stage, phase and last output behind. The number of samples
 * before the end splits each block into a part from the wave and a part behind it. The phase moves
 * on in every stage, also after a one-shot has finished.
 */
#include "audio/lfo/WaveOsc.h"

#include "core/AudioMath.h"
#include "pluginstate/WaveTables.h"

#include <cstdint>

namespace
{
constexpr auto size = WaveTables::size;
constexpr auto glideCycles = 1 / 64.0;

/** Steps of a wave mostly fall right on a sample. This many positions ahead, rounding, which
    differs with the size of the blocks, can't move them to the next. */
constexpr auto lead = 1e-5;

double wrap (double cycles) { return cycles - std::floor (cycles); }
float toUnipolar (float x) { return 0.5f * x + 0.5f; }
// The mask drops whole turns, below zero too, so positions need no wrapping first. It needs a size
// that is a power of two.
int toIndex (double position) { return int (int64_t (std::floor (position + lead)) & (size - 1)); }

float read (const WaveTables& tables, double position)
{
    const auto& [a, b, c, d] = tables.segments[toIndex (position)];
    // Measured from the same floor as the index, so it can be slightly negative: position 4.999995
    // reads segment 5 at -0.000005.
    const auto f = float (position - std::floor (position + lead));
    return ((a * f + b) * f + c) * f + d;
}

/** Whether the way from behind one index up to the other, around the end if need be, meets one of
    the sorted positions. */
bool passes (const std::vector<int>& positions, int from, int to)
{
    const auto next = std::upper_bound (positions.begin(), positions.end(), from);

    // The way wraps. With positions 10 and 500, going from 600 to 20 finds nothing behind 600, but
    // meets 10. The list must not be empty here.
    if (to < from)
        return next != positions.end() || positions.front() <= to;
    return next != positions.end() && *next <= to;
}
} // namespace

void WaveOsc::restart()
{
    stage = Stage::Running;
    phase = cyclesSinceRestart = 0;
}

void WaveOsc::stop()
{
    stage = Stage::Finished;
    phase = 0;
    cyclesSinceRestart = never;
}

void WaveOsc::setPhase (double cycles)
{
    phase = wrap (cycles);
    // Infinity stays infinity however much advance adds, until the next restart.
    cyclesSinceRestart = never;
}

void WaveOsc::advance (int n)
{
    phase = wrap (phase + n * getIncrement());
    cyclesSinceRestart += n * getIncrement();
}

void WaveOsc::beginBlock()
{
    if (! oneShot)
        stage = Stage::Running;

    // The lower limit leaves a one-shot at least one glide's length of its wave before it has to
    // glide.
    endPhase = runsWholeCycle ? 1 : std::clamp (endPhase, 2 * glideCycles, 1.0);
    // Without a held end, the wave is left early so that the glide arrives on time: an end phase
    // of 0.5 leaves at 0.484375 of the table.
    endPosition = (endHold ? endPhase : endPhase - glideCycles) * size;
    phaseAtBlockStart = phase;
    finishedAtBlockStart = isFinished();
}

float WaveOsc::getValueAt (double cycles) const
{
    return toUnipolar (tables == nullptr ? flatValue : read (*tables, cycles * size));
}

float WaveOsc::getValueAtStart() const { return getValueAt (0); }

float WaveOsc::getSlopeAtStart() const
{
    // The rise over the first table position, times the positions that one sample moves.
    return float (size * getIncrement()) * (getValueAt (1.0 / size) - getValueAt (0));
}

float WaveOsc::getEndValue() const
{
    if (endHold)
        return *endHold;

    // Who draws an end close to the floor or the top means these
    const auto value = getValueAt (endPhase);
    return value > 0.95f ? 1 : value < 0.05f ? 0 : value;
}

float WaveOsc::getDisplayPhase() const
{
    // Stays below 1, which would wrap to the start of the wave.
    return isFinished() ? std::min (float (endPhase), 1 - 1.0f / size) : float (phase);
}

/** More than n when the end is not among the next n samples. */
int WaveOsc::countSamplesBeforeEnd (int n) const
{
    if (stage != Stage::Running)
        return 0;
    if (! oneShot)
        return n + 1;

    // From position 92 in steps of 4, an end at 100 leaves 2 samples, 92 and 96; the one at 100
    // belongs to the end already. The lead keeps rounding from adding it. At least 1 is returned,
    // so there is a last value to glide from even when the phase is past the end.
    const auto count = std::ceil ((endPosition - lead - phase * size) / (getIncrement() * size));
    return int (std::clamp (count, 1.0, n + 1.0));
}

void WaveOsc::beginEnd (float lastValue)
{
    stage = endHold || tables == nullptr ? Stage::Finished : Stage::Gliding;
    glideStart = lastValue;
    glidePosition = 0;
}

/** The value after that many more samples behind the end. */
float WaveOsc::glideOn (int n, float endValue)
{
    // A glide takes 1/64 of a cycle: with 512 samples to the cycle, each adds 0.125 and the eighth
    // arrives.
    glidePosition += n * getIncrement() / glideCycles;

    if (glidePosition >= 1)
        stage = Stage::Finished;

    return isFinished() ? endValue : glideStart + (endValue - glideStart) * float (glidePosition);
}

template <typename GetPosition>
void WaveOsc::renderWave (float* samples, int count, GetPosition getPosition)
{
    const auto& wave = *tables;

    for (int i = 0; i < count; ++i)
        samples[i] = toUnipolar (read (wave, getPosition (i)));

    if (wave.floorList.empty())
        return;

    for (int i = 0; i < count; ++i)
    {
        const auto index = toIndex (getPosition (i));

        // Compares with the last index of the block before as well, so a point on the border of
        // two blocks is not lost, nor one that a large step leaps over.
        if (index != lastTableIndex && passes (wave.floorList, lastTableIndex, index))
            floorMarks.set (size_t (i));
        lastTableIndex = index;
    }
}

void WaveOsc::render (ControlPort& output, int n, const Lock* lock)
{
    auto* const samples = output.channel (0);
    const auto numBeforeEnd = countSamplesBeforeEnd (n);
    const auto count = std::min (n, numBeforeEnd);
    floorMarks.reset();

    // Nothing changes within the block, so a constant will do. Skip still moves time on, and sets
    // the last output that is read next.
    if (isFinished() || (tables == nullptr && count == n))
    {
        skip (n);
        return output.setConstant (lastOutput);
    }

    if (tables == nullptr)
        std::fill_n (samples, count, toUnipolar (flatValue));
    else if (lock != nullptr)
        renderWave (samples, count, [lock, scale = size / lock->cycleLength] (int i) {
            // Song position 9 in a cycle of 4 is 2.25 cycles; toIndex drops the two whole ones.
            return lock->ring.get (lock->samplesBack - i) * scale;
        });
    else
        renderWave (samples, count, [start = phase * size, step = getIncrement() * size] (int i) {
            return start + i * step;
        });

    // Also true when the end falls right behind this block, so that the next one starts with the
    // glide.
    if (stage == Stage::Running && numBeforeEnd <= n)
        beginEnd (samples[count - 1]);

    if (count < n)
        std::generate (samples + count, samples + n,
                       [this, endValue = getEndValue()] { return glideOn (1, endValue); });

    output.perSample = true;
    lastOutput = samples[n - 1];
    advance (n);
}

void WaveOsc::skip (int n)
{
    const auto numBeforeEnd = countSamplesBeforeEnd (n);
    const auto count = std::min (n, numBeforeEnd);

    if (count > 0)
    {
        const auto lastPhase = phase + (count - 1) * getIncrement();
        lastOutput = getValueAt (lastPhase);
        // Keeps the next render from marking floor points that were passed in the meantime.
        lastTableIndex = toIndex (lastPhase * size);

        if (numBeforeEnd <= n)
            beginEnd (lastOutput);
    }

    if (count < n)
        lastOutput = glideOn (n - count, getEndValue());

    advance (n);
}
