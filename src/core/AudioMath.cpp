#include "core/AudioMath.h"

#include "core/HostInfo.h"
#include "core/Port.h"

#include <cmath>
#include <juce_audio_basics/juce_audio_basics.h>

int maxLatencySamples (double sampleRate) { return int (std::round (sampleRate * 0.0915)) + 16; }

void PositionRing::resize (int minSize)
{
    past.assign (size_t (juce::nextPowerOfTwo (minSize)), 0.0);
    current = 0;
}

/** The samples from first to before end, counted from the next one. */
void PositionRing::write (int first, int end)
{
    const auto size = int (past.size());

    // Up to the ring's end and on from its start: a loop without a mask does several at once.
    for (first = std::max (first, end - size); first < end;)
    {
        const auto index = (current + first) & (size - 1);
        const auto count = std::min (end - first, size - index);
        auto* const values = past.data() + index;

        for (int i = 0; i < count; ++i)
            values[i] = position + (first + i) * step;
        first += count;
    }
}

void PositionRing::fillHistory() { write (-int (past.size()), 0); }

void PositionRing::advance (int n)
{
    write (0, n);
    current = (current + n) & int (past.size() - 1);
    position += n * step;

    if (-n > int (past.size()) / 2) // what lay that far back has been overwritten
        fillHistory();
}

void AudioMath::prepare (double newSampleRate, int newMaxBlockSize)
{
    maxBlockSize = newMaxBlockSize;

    if (std::exchange (sampleRate, newSampleRate) == newSampleRate)
        return;

    for (auto* ring : { &beatRing, &secondRing })
        ring->resize (2 * (maxLatencySamples (sampleRate) + maxSubBlockSize));

    fillHistory();
    broadcast ([this] (auto& listener) { listener.sampleRateChanged (sampleRate); });
}

void AudioMath::addSamplerateListener (AbstractBroadcaster<SamplerateListener>::Listener& listener)
{
    addListener (listener);
    listener.sampleRateChanged (sampleRate);
}

void AudioMath::fillHistory()
{
    beatRing.step = beatsPerSample();
    secondRing.step = 1 / sampleRate;
    beatRing.fillHistory();
    secondRing.fillHistory();
}

void AudioMath::resetTransport()
{
    beats = seconds = beatJump = 0;
    fillHistory();
}

/** What is no number, or so large that a phase made from it is none, would stay in the smoothing of
    the waves for ever. */
static juce::Optional<double> ifSensible (juce::Optional<double> value)
{
    return value.hasValue() && std::abs (*value) < 1e12 ? value : juce::nullopt;
}

void AudioMath::updateTransport (const juce::AudioPlayHead* playHead, const HostInfo& host)
{
    const auto position = (playHead != nullptr ? playHead->getPosition() : juce::nullopt)
                              .orFallback (juce::AudioPlayHead::PositionInfo());
    const auto wasPlaying = std::exchange (isPlaying, position.getIsPlaying());

    tempo = ifSensible (position.getBpm()).orFallback (120);

    if (host.isFlStudio)
        if (const auto signature = position.getTimeSignature())
            tempo *= std::abs (signature->denominator / 4.0);

    tempo = std::max (1.0, tempo);
    beatRing.step = beatsPerSample();
    beatJump = 0;

    if (isPlaying)
    {
        if (const auto hostBeats = ifSensible (position.getPpqPosition()))
        {
            const auto difference = *hostBeats - beats;
            const auto hasJumped = std::abs (difference) > 0.001;

            if (hasJumped)
                beatJump = difference;

            // Hosts round their positions: following each of these would make the own one uneven.
            if (hasJumped || std::abs (difference) < 1e-10)
                beats = *hostBeats;
        }

        seconds = ifSensible (position.getTimeInSeconds()).orFallback (seconds);

        if (! wasPlaying)
            fillHistory();
    }
}

void AudioMath::advance (int n)
{
    beatRing.advance (n);
    secondRing.advance (n);
}
