/*
 * Mixes two reads of a ring of recent input, at delays half a cycle apart, with fades that add up
 * to one. process writes the whole block first, so each read goes back by the rest of the block
 * plus its own delay. prepare must come before it, as it sets the rate and the ring's size.
 */
#include "dsp/pitch/PitchShifterCyclic.h"

#include "dsp/Control.h"
#include "dsp/Interpolation.h"
#include "dsp/PowerOfTwo.h"
#include "dsp/pitch/PitchRatio.h"

#include <cmath>

void PitchShifterCyclic::prepare (double newSampleRate)
{
    sampleRate = float (newSampleRate);
    inputRing = RingBuffer (powerOfTwoFrom (2 * (int (0.1 * newSampleRate) + 3) + 1));
    reset();
}

void PitchShifterCyclic::reset()
{
    inputRing.clearAroundWritePosition();
    cyclePhase = cycleLength = 0;
}

void PitchShifterCyclic::process (StereoPort& audio, const ControlPort& pitchPort,
                                  const ControlPort& grainSize, int count)
{
    audio.expandConstant (count);
    inputRing.write (audio, count);

    const auto toPitch = [] (float ratio) { return limitPitchRatio (ratio, 0); };
    // 0 gives 1 ms, 0.5 about 26 ms and 1 gives 100 ms.
    const auto toLength = [this] (float x) { return (0.099f * x * x + 0.001f) * sampleRate; };

    withControl (pitchPort, toPitch, [&] (auto pitchAt) {
        withControl (grainSize, toLength, [&] (auto lengthAt) {
            for (int i = 0; i < count; ++i)
            {
                const auto pitch = pitchAt (i), length = lengthAt (i);
                // The length follows by at most one sample per sample, or the heads would jump:
                // from 1000 to 1500 takes 500 samples.
                cycleLength = cycleLength == 0
                                  ? length
                                  : cycleLength + std::clamp (length - cycleLength, -1.0f, 1.0f);

                StereoSample output;
                const auto addHead = [&] (float phase) {
                    const auto gain = smoothStep (1 - std::abs (2 * phase / cycleLength - 1));
                    const auto sample = readRingBufferBlackmanSinc (interpolator, inputRing,
                                                                    count - i, phase + 7, pitch);
                    output.left += gain * sample.left;
                    output.right += gain * sample.right;
                };
                const auto wrap = [this] (float phase) {
                    return phase - cycleLength * std::floor (phase / cycleLength);
                };

                // The phase can have left the cycle, which may also have shrunk: with a length of
                // 1000, -0.5 becomes 999.5.
                cyclePhase = wrap (cyclePhase);
                addHead (cyclePhase);
                addHead (wrap (cyclePhase + cycleLength / 2));
                // At a pitch of 1.5 the delay shrinks by 0.5, so a head covers 1.5 input samples
                // per output sample.
                cyclePhase -= pitch - 1;

                audio.samples[0][i] = output.left;
                audio.samples[1][i] = output.right;
            }
        });
    });
}
