/*
 * Sends the audio through a ring for the pre-delay, then the convolution, then the stereo width,
 * all in place. getPreDelay turns the controls into the seconds that process expects. The tail
 * lasts while either the ring or the convolution still holds sound.
 */
#include "dsp/convolution/ConvolutionReverb.h"

#include "definitions/ControlScales.h"
#include "dsp/Gains.h"

#include <cmath>
#include <utility>

ConvolutionReverb::ConvolutionReverb (Disposer& disposerForResponses, int ringSize)
    : delayBuffer (ringSize),
      convolution (disposerForResponses)
{
}

void ConvolutionReverb::prepare (double newSampleRate)
{
    sampleRate = newSampleRate;
    preDelay.prepare (sampleRate);
}

void ConvolutionReverb::process (StereoPort& audio, float preDelaySeconds, const ControlPort& width,
                                 int count)
{
    if (audio.isSilent (count, 0)) // the ring counts constant blocks as silence
        audio.setConstant (0);

    // The limit applies before the conversion to int, so that a long delay can't overflow it.
    preDelay.select (
        int (std::min (double (delayBuffer.size), double (preDelaySeconds) * sampleRate)));

    delayBuffer.write (audio, count);
    delayBuffer.readDelayed (audio, count, *preDelay.current);

    // While the delay changes, the ring is read at the old one too and both are mixed, which
    // avoids a jump.
    if (preDelay.isRunning())
    {
        StereoPort old;
        delayBuffer.readDelayed (old, count, preDelay.old);
        preDelay.mix (audio, old, count);
    }

    convolution.process (audio, count);
    applyStereoWidth (audio, width, count);
}

void ConvolutionReverb::reset()
{
    preDelay.reset();
    delayBuffer.clearAroundWritePosition();
    convolution.clear();
}

bool ConvolutionReverb::hasTail() const
{
    // Sound is still on its way until the silence written is as long as the delay.
    return delayBuffer.silentCount < uint32_t (preDelay.current.value_or (0)) ||
           convolution.hasTail();
}

float getPreDelay (Defs::ReverbDelaySync delaySync, float delayTime, double tempo)
{
    // 0.125 s at a tempo of 120. A free setting of 0.75 then gives ceil (0.25 * 8) = 2 sixteenths,
    // or 0.25 s.
    const auto sixteenth = float (60 / tempo) / 4;

    if (delaySync != Defs::ReverbDelaySync::Free)
        return float (delaySync) * sixteenth;
    if (delayTime <= 0.5f)
        return preDelayToSeconds (delayTime);
    return delayTime <= 1 ? std::ceil ((delayTime - 0.5f) * 8) * sixteenth : 0;
}
