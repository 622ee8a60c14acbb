#include "dsp/convolution/ConvolutionReverb.h"

#include "dsp/Control.h"

#include <cmath>
#include <utility>

ConvolutionReverb::ConvolutionReverb (Disposer& disposerForBuffers)
    : disposer (disposerForBuffers),
      convolution (disposerForBuffers)
{
}

void ConvolutionReverb::prepare (double newSampleRate)
{
    sampleRate = newSampleRate;
    preDelay.prepare (sampleRate);
}

void ConvolutionReverb::setDelayBuffer (const std::shared_ptr<RingBuffer>& newBuffer)
{
    disposer.disposeShared (std::exchange (delayBuffer, newBuffer));
}

void ConvolutionReverb::process (StereoPort& audio, float preDelaySeconds, const ControlPort& width,
                                 int count)
{
    if (delayBuffer != nullptr)
    {
        // A turning knob asks for another delay in every block, but each fade ends first.
        if (! preDelay.isRunning())
            preDelay.select (
                int (std::min (double (delayBuffer->size), double (preDelaySeconds) * sampleRate)));

        delayBuffer->write (audio, count);
        delayBuffer->readDelayed (audio, count, *preDelay.current);

        if (preDelay.isRunning())
        {
            StereoPort old;
            delayBuffer->readDelayed (old, count, preDelay.old);
            preDelay.mix (audio, old, count);
        }
    }

    convolution.process (audio, count);

    if (! width.perSample && width.samples[0][0] == 0.5f)
        return;

    const auto toSideGain = [] (float w) { return w - 0.5f; };
    withControl (width, toSideGain, [&] (auto sideGain) {
        auto *left = audio.channel (0), *right = audio.channel (1);

        for (int i = 0; i < count; ++i)
        {
            const auto side = (left[i] - right[i]) * sideGain (i);
            left[i] += side;
            right[i] -= side;
        }
    });
}

void ConvolutionReverb::reset()
{
    preDelay.reset();
    if (delayBuffer != nullptr)
        delayBuffer->clearAroundWritePosition();
    convolution.clear();
}

float getPreDelay (Defs::ReverbDelaySync delaySync, float delayTime, double tempo)
{
    const auto sixteenth = float (60 / tempo) / 4;

    if (delaySync != Defs::ReverbDelaySync::Free)
        return float (delaySync) * sixteenth;
    if (delayTime <= 0.5f)
        return 0.15f * (2 * delayTime) * (2 * delayTime);
    return delayTime <= 1 ? std::ceil ((delayTime - 0.5f) * 8) * sixteenth : 0;
}
