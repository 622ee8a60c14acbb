/*
 * Delays what the monitored detector pushes until it lines up with the output, gathers it over a
 * sub-block and then copies it over the output.
 */
#include "audio/InputMonitoringProcessor.h"

#include "core/AudioMath.h"

void InputMonitoringProcessor::prepare (double sampleRate)
{
    for (auto& delay : delays)
        delay.setSize (juce::nextPowerOfTwo (maxLatencySamples (sampleRate)));
}

void InputMonitoringProcessor::push (const float* left, const float* right, int n)
{
    // With an output latency of 500 and a source that is already 120 late, 380 is left to add.
    const auto delay = std::max (0, outputLatency - sourceLatency);
    delays[0].process (left, signal[0] + numPushed, delay, n);
    delays[1].process (right == nullptr ? left : right, signal[1] + numPushed, delay, n);
    numPushed += n;
}

void InputMonitoringProcessor::replaceOutput (float* const* audio, int numChannels, int n)
{
    if (state.mode.value == InputMonitoringMode::Off)
        return;

    for (int c = 0; c < numChannels; ++c)
    {
        std::copy_n (signal[c], numPushed, audio[c]);
        // Without this, the normal output would be heard wherever the detector pushed less than n.
        std::fill_n (audio[c] + numPushed, n - numPushed, 0.0f);
    }
}
