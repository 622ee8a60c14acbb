/*
 * Plays the delayed input through grains that read at the speed of the pitch and drift away from
 * the wanted delay. When the newest grain leaves its window, replaceGrain starts another where
 * findDelay sees a similar waveform, and play fades it in over the older ones. Transients get a
 * grain of their own at a fixed place, and at a pitch of 1 returnToInput leads back to the plain
 * input. The rings must be written before the loop in process, which reads both audio and pitch
 * from them.
 */
#include "dsp/pitch/PitchShifterWsola.h"

#include "dsp/Interpolation.h"
#include "dsp/PowerOfTwo.h"
#include "dsp/pitch/PitchRatio.h"

#include <limits>

namespace
{
constexpr int kernelReach = 7; // samples that a read needs on either side
// As an age this is so large that it never limits the window in replaceGrain.
constexpr int never = std::numeric_limits<int>::max();
constexpr double searchSeconds[] = { 0.026, 0.032, 0.038 };
} // namespace

void PitchShifterWsola::prepare (double newSampleRate)
{
    sampleRate = newSampleRate;
    overlapLength = int (0.004 * sampleRate);
    grainLength = int (0.02 * sampleRate);
    returnLength = int (0.01 * sampleRate);

    // Large enough for any transient latency, which changes while audio runs
    const auto ringSize = powerOfTwoFrom (8 * getMaxLatency (sampleRate));
    inputRing = RingBuffer (ringSize);
    lowRing = RingBuffer (ringSize);
    pitchRing.setSize (ringSize);
    matcher.prepare (overlapLength, int (searchSeconds[2] * sampleRate));

    updateTimes();
    reset();
}

void PitchShifterWsola::reset()
{
    inputRing.clearAroundWritePosition();
    lowRing.clearAroundWritePosition();
    lowPass = {};
    transients.clear();
    grains.clear();
    forcedGrainAge = never;
    holdCounter = 0;
    // The next block that isn't empty brings the first grain, without which nothing could play.
    isFirstBlock = true;
}

void PitchShifterWsola::setTransientLatency (int samples)
{
    if (samples == transientLatency)
        return;

    // What the rings hold belongs to the old latency, so they start afresh with a pitch of 1. The
    // grains stay, and a single one fades to the new delay through returnToInput.
    transientLatency = samples;
    updateTimes();
    inputRing.clearAroundWritePosition();
    lowRing.clearAroundWritePosition();
    std::fill (pitchRing.samples.begin(), pitchRing.samples.end(), 1.0f);
}

void PitchShifterWsola::updateTimes()
{
    const auto halfSearch = int (searchSeconds[2] * sampleRate) / 2;
    // At 44.1 kHz this is 7 + 837 = 844 without marks, and 7 + 441 + 1764 - 837 = 1375 with marks
    // that come 441 samples late. The overlap adds 176 to either.
    baseDelay =
        kernelReach +
        (transientLatency == 0 ? halfSearch : transientLatency + 2 * grainLength - halfSearch);
    totalLatency = baseDelay + overlapLength;
}

int PitchShifterWsola::getMaxLatency (double rate)
{
    return int (std::ceil (0.035 * rate)) + kernelReach;
}

void PitchShifterWsola::process (StereoPort& audio, const ControlPort& pitchPort, int grainSize,
                                 const TransientMarks& marks, int count)
{
    // Comes before the return, so that marks with an empty block are kept.
    transients.add (marks, transientLatency);
    if (count == 0)
        return;

    // grainSize is an index from 0 to 2. The window is made even so that it halves exactly.
    const auto searchWindow = int (searchSeconds[grainSize] * sampleRate) & ~1;
    writeInput (audio, pitchPort, count);

    for (int i = 0; i < count; ++i)
    {
        const auto samplesLeft = count - i;
        const auto pitch = getPitch (samplesLeft);
        // One grain at a pitch of 1 and the right delay equals the plain input, which is then read
        // without interpolation.
        const auto isSingle = grains.count == 1 && pitch == 1;
        const auto isAligned =
            isSingle && std::abs (grains.newest().delay - float (totalLatency)) < 0.5f;

        const auto nextTransient = startTransientGrain (pitch, isAligned);
        const auto output = isAligned ? readRingBufferFloor (inputRing, samplesLeft, totalLatency)
                                      : play (samplesLeft, pitch);

        if (forcedGrainAge != never)
            ++forcedGrainAge;
        holdCounter = std::max (0, holdCounter - 1);

        if (! isSingle)
            replaceGrain (samplesLeft, searchWindow, nextTransient);
        else if (! isAligned && holdCounter == 0)
            returnToInput (samplesLeft);

        audio.samples[0][i] = output.left;
        audio.samples[1][i] = output.right;
    }
}

void PitchShifterWsola::writeInput (StereoPort& audio, const ControlPort& pitchPort, int count)
{
    audio.expandConstant (count);
    inputRing.write (audio, count);

    // Only findDelay uses this low-passed copy, so grains are matched by their lows while the full
    // input is heard.
    auto lows = audio;
    const auto gain = OnePole::toGain (200, float (sampleRate));
    processStereo (lows, count, [&] (StereoFloat x, int) { return lowPass.lowPass (x, gain); });
    lowRing.write (lows, count);

    auto pitches = pitchPort;
    pitches.expandConstant (count);

    // The first pitch fills the whole ring, so the output doesn't begin with another one. There is
    // a first value because process returns early at a count of 0.
    if (isFirstBlock)
    {
        isFirstBlock = false;
        grains.push ({ float (totalLatency), 0, 1, 0 });
        std::fill (pitchRing.samples.begin(), pitchRing.samples.end(), pitches.samples[0][0]);
    }
    pitchRing.write (pitches.samples[0], count);
}

/** The pitch comes as late as the audio to which it belongs. */
float PitchShifterWsola::getPitch (int samplesLeft) const
{
    return limitPitchRatio (pitchRing.get (samplesLeft + totalLatency), 0.00001f);
}

/** Plays a transient from its start. Gives the age of the next one where that matters, else 0. */
int PitchShifterWsola::startTransientGrain (float pitch, bool isAligned)
{
    while (transients.count > 0 && transients[0] > baseDelay)
        transients.dropOldest (1);

    if (transients.count > 0 && transients[0] == baseDelay)
    {
        if (! isAligned)
        {
            // The grain starts early enough to reach the transient just as its fade ends. With a
            // baseDelay of 1375, an overlap of 176 and a pitch of 1.5 it starts at 1639; 176
            // samples later both the grain and the transient are at 1551, the total latency.
            forcedGrainAge = baseDelay + int (float (overlapLength) * pitch);
            grains.push ({ float (forcedGrainAge), 1 / float (overlapLength), 0, 0 });
        }
        transients.dropOldest (1);
    }

    transients.nextSample();
    return transients.hasCome (transientLatency) && pitch != 1 ? transients[0] : 0;
}

/** Each grain fades in over the mix of all older ones. */
StereoSample PitchShifterWsola::play (int samplesLeft, float pitch)
{
    // A grain that has faded in hides all older ones, so they can go.
    for (int i = grains.count - 1; i > 0; --i)
        if (grains[i].fade == 1)
        {
            grains.dropOldest (i);
            break;
        }

    StereoSample output;
    for (int i = 0; i < grains.count; ++i)
    {
        auto& grain = grains[i];
        const auto sample =
            readRingBufferBlackmanSinc (interpolator, inputRing, samplesLeft, grain.delay, pitch);

        // Without a step of its own, a grain fades over overlapLength input samples, the stretch
        // that findDelay matched; at a pitch of 2 that takes half as many output samples.
        const auto step = grain.fadeStep > 0 ? grain.fadeStep : pitch / float (overlapLength);
        grain.fade = std::min (1.0f, grain.fade + step);
        grain.consumed += pitch;
        grain.delay += 1 - pitch;

        const auto weight = smoothStep (grain.fade);
        output.left += (sample.left - output.left) * weight;
        output.right += (sample.right - output.right) * weight;
    }
    return output;
}

/** Fades to the plain, delayed input once the pitch will rest for a while. */
void PitchShifterWsola::returnToInput (int samplesLeft)
{
    // The pitch ring is ahead of the audio by the latency, so coming values can be seen. If one
    // differs in i samples, looking again before then would be useless, and holdCounter skips it.
    for (int i = 0; i < returnLength; ++i)
        if (getPitch (samplesLeft - i) != 1)
        {
            holdCounter = i;
            return;
        }

    forcedGrainAge = totalLatency;
    grains.push ({ float (totalLatency), 1 / float (returnLength), 0, 0 });
}

/** Starts another grain when the newest one leaves the window in which it may play. */
void PitchShifterWsola::replaceGrain (int samplesLeft, int searchWindow, int nextTransient)
{
    const auto& newest = grains.newest();
    const auto isForced = newest.fadeStep > 0;

    // A new grain needs room for its overlap and the kernel, and must be replaceable before it
    // runs into the next transient.
    const auto minDelay = std::max (overlapLength + kernelReach, nextTransient + 2 * overlapLength);
    // Unless a limit moves it, the window lies around totalLatency: at 44.1 kHz without marks and
    // with 26 ms it goes from 447 to 1593, around 1020. After a forced grain it ends later than
    // that grain's start, so that the transient isn't repeated.
    auto high = std::max (std::min (baseDelay + overlapLength + searchWindow / 2,
                                    forcedGrainAge - grainLength / 2 - overlapLength),
                          minDelay + searchWindow);
    const auto low = std::max (high - searchWindow, minDelay);

    if (isForced ? newest.consumed <= float (grainLength)
                 : newest.delay >= float (low) && newest.delay <= float (high))
        return;

    const auto span = std::min (searchWindow - overlapLength, searchWindow * 3 / 4);
    // A grain that left at the long end, at a pitch below 1, is followed by one from the short
    // end, and the other way round, which leaves the most way to drift. In the window above, the
    // span of 859 searches from 1306 down or from 1593 down.
    if (! isForced && newest.delay >= float ((low + high) / 2))
        high = low + span;

    grains.push ({ float (findDelay (samplesLeft, high, span)), 0, 0, 0 });
}

int PitchShifterWsola::findDelay (int samplesLeft, int highestDelay, int numDelays)
{
    const auto copyFrom = [&] (int delay, std::vector<float> (&channels)[2], int count) {
        const auto start = lowRing.writePos - samplesLeft - delay;
        for (int i = 0; i < count; ++i)
        {
            const auto isWritten =
                start + i >= lowRing.writePos - lowRing.fill && start + i < lowRing.writePos;
            for (int c = 0; c < 2; ++c)
                channels[c][size_t (i)] =
                    isWritten ? lowRing.channels[c][size_t ((start + i) & lowRing.mask)] : 0;
        }
    };

    copyFrom (int (grains.newest().delay), matcher.target, overlapLength);
    copyFrom (highestDelay, matcher.signal, overlapLength + numDelays);
    // The signal starts at the longest delay, so each step of the match found makes the delay one
    // shorter.
    return highestDelay - matcher.find (numDelays);
}
