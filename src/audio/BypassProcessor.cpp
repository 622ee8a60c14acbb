/*
 * Crossfades between the processed audio and a copy of the input that is delayed by the processing
 * latency. captureInput() has to run before the processing and fadeOutput() after it, with the
 * same n and an unchanged isBypassed, since both work out the same fade positions. Outside a fade,
 * fadeOutput() either leaves the audio alone or copies the dry signal over it.
 */
#include "audio/BypassProcessor.h"

#include "core/AudioMath.h"
#include "dsp/Interpolation.h"

static float limit (float position) { return std::clamp (position, 0.0f, 1.0f); }

void BypassProcessor::prepare (double sampleRate)
{
    maxLatency = maxLatencySamples (sampleRate);
    // A fade takes 2 ms: at 44100 Hz, 88.2 is cut to 88 samples and each step is 1/88.
    step = 1.0f / float (int (float (sampleRate) * 0.002f));
    dryDelay.prepare (maxLatency);

    for (auto* ring : { &dryGains, &processedGains })
        ring->setSize (dryDelay.rings[0].mask + 1);

    reset();
}

void BypassProcessor::reset()
{
    position = isBypassed ? 0 : 1;
    fadesInput = false;
    samplesProcessed = isBypassed ? 0 : maxLatency;
    samplesBypassed = isBypassed ? maxLatency : 0;
    dryDelay.reset();
    std::fill (dryGains.samples.begin(), dryGains.samples.end(), 1 - position);
    std::fill (processedGains.samples.begin(), processedGains.samples.end(), position);
}

void BypassProcessor::captureInput (float* const* audio, int numChannels, int n)
{
    for (int c = 0; c < 2; ++c)
    {
        std::copy_n (audio[std::min (c, numChannels - 1)], n, dry.channel (c));
        dryDelay.delays[c] = latency;
    }

    dry.perSample = true;
    dryDelay.process (dry, n);

    if (! fadesInput)
        return;

    // Foresees the positions that fadeOutput() will go through. It adds the step before it uses
    // the position, hence i + 1.
    const auto stepNow = isBypassed ? -step : step;

    for (int c = 0; c < numChannels; ++c)
        for (int i = 0; i < n; ++i)
            audio[c][i] *= std::sqrt (smootherStep (limit (position + float (i + 1) * stepNow)));
}

void BypassProcessor::fadeOutput (float* const* audio, int numChannels, int n)
{
    // Reaching 1 is not enough: the last delayed gains need up to maxLatency more samples to leave
    // the rings, which then hold settled gains for the next fade.
    if (! isBypassed && samplesProcessed >= maxLatency)
        return;

    if (isBypassed && samplesBypassed >= maxLatency)
    {
        for (int c = 0; c < numChannels; ++c)
            std::copy_n (dry.channel (c), n, audio[c]);
        return;
    }

    float dryGain[maxSubBlockSize], processedGain[maxSubBlockSize];

    for (int i = 0; i < n; ++i)
    {
        position = limit (position + (isBypassed ? -step : step));
        const auto gain = smootherStep (position);
        dryGain[i] = 1 - gain;
        processedGain[i] = fadesInput ? std::sqrt (gain) : gain; // its input has the other half
        // limit() lands on exactly 0 or 1, so these comparisons hold.
        samplesProcessed = position == 1 ? samplesProcessed + 1 : 0;
        samplesBypassed = position == 0 ? samplesBypassed + 1 : 0;
    }

    dryGains.process (dryGain, dryGain, latency, n);
    processedGains.process (processedGain, processedGain, latency, n);

    for (int c = 0; c < numChannels; ++c)
        for (int i = 0; i < n; ++i)
            audio[c][i] = dryGain[i] * dry.channel (c)[i] + processedGain[i] * audio[c][i];

    if (position == 1)
        fadesInput = false;
}
