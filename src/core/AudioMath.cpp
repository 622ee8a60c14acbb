#include "core/AudioMath.h"

#include "core/HostInfo.h"

#include <cmath>
#include <juce_audio_basics/juce_audio_basics.h>

int maxLatencySamples (double sampleRate) { return int (std::round (sampleRate * 0.0915)) + 16; }

void PositionRing::resize (int minSize)
{
    values.assign (size_t (juce::nextPowerOfTwo (minSize)), 0.0);
    mask = values.size() - 1;
    current = nextBlock = 0;
}

void PositionRing::writeBlock (double start, double step, int numSamples)
{
    if (size_t (numSamples) * 2 > values.size()) // the host exceeds what it has announced
        resize (numSamples * 2);

    current = nextBlock;
    nextBlock = int (size_t (current + numSamples) & mask);

    // Up to the ring's end and on from its start: a loop without a mask does several at once.
    const auto count = std::max (1, numSamples * 2);
    const auto numBeforeEnd = std::min (count, int (values.size()) - current);

    for (int i = 0; i < numBeforeEnd; ++i)
        values[size_t (current + i)] = start + i * step;
    for (int i = numBeforeEnd; i < count; ++i)
        values[size_t (i - numBeforeEnd)] = start + i * step;
}

void PositionRing::fillHistory (double start, double step, int numSamples)
{
    current = nextBlock = 0;

    for (int i = 0; i <= numSamples; ++i)
        values[size_t (-i) & mask] = start - i * step;
}

void AudioMath::prepare (double newSampleRate, int newMaxBlockSize)
{
    const auto rateChanged = newSampleRate != sampleRate;

    if (! rateChanged && newMaxBlockSize == maxBlockSize)
        return;

    sampleRate = newSampleRate;
    maxBlockSize = newMaxBlockSize;

    for (auto* ring : { &beatRing, &secondRing })
        ring->resize (maxLatencySamples (sampleRate) + 3 * std::max (maxBlockSize, 4096));

    if (rateChanged)
        broadcast ([this] (auto& listener) { listener.sampleRateChanged (sampleRate); });
}

void AudioMath::addSamplerateListener (AbstractBroadcaster<SamplerateListener>::Listener& listener)
{
    addListener (listener);
    listener.sampleRateChanged (sampleRate);
}

void AudioMath::fillHistory()
{
    const auto numSamples = maxLatencySamples (sampleRate);
    beatRing.fillHistory (beats, beatsPerSample(), numSamples);
    secondRing.fillHistory (seconds, 1 / sampleRate, numSamples);
}

void AudioMath::resetTransport()
{
    beats = seconds = beatJump = 0;
    fillHistory();
}

void AudioMath::updateTransport (const juce::AudioPlayHead* playHead, const HostInfo& host, int n)
{
    const auto position = (playHead != nullptr ? playHead->getPosition() : juce::nullopt)
                              .orFallback (juce::AudioPlayHead::PositionInfo());
    const auto wasPlaying = std::exchange (isPlaying, position.getIsPlaying());

    tempo = position.getBpm().orFallback (120);

    if (host.isFlStudio)
        if (const auto signature = position.getTimeSignature())
            tempo *= std::abs (signature->denominator / 4.0);

    tempo = std::max (1.0, tempo);
    beatJump = 0;

    if (isPlaying)
    {
        if (const auto hostBeats = position.getPpqPosition())
        {
            const auto difference = *hostBeats - beats;
            const auto hasJumped = std::abs (difference) > 0.001;

            if (hasJumped)
                beatJump = difference;

            // Hosts round their positions: following each of these would make the own one uneven.
            if (hasJumped || std::abs (difference) < 1e-10)
                beats = *hostBeats;
        }

        seconds = position.getTimeInSeconds().orFallback (seconds);

        if (! wasPlaying)
            fillHistory();
    }

    beatRing.writeBlock (beats, beatsPerSample(), n);
    secondRing.writeBlock (seconds, 1 / sampleRate, n);
}

void AudioMath::advance (int n)
{
    for (auto* ring : { &beatRing, &secondRing })
        ring->current = int (size_t (ring->current + n) & ring->mask);

    beats += beatsPerSample() * n;
    seconds += n / sampleRate;
}
