/*
 * Replaces each flux value by a marker, mostly 0. The rise tracker follows the flux and tells when
 * a rise counts as an onset; the input's peak during that rise is then put into a ring of waiting
 * markers, far enough ahead to come out a fixed time after the steepest sample. prepare must run
 * before process, as it sizes this ring.
 */
#include "audio/trigger/AudioTriggerOnsetDetector.h"

#include "pluginstate/AudioTriggerState.h"

#include <climits>

/** The flux that a rise has to reach: from 1 without detail down to 0.001. */
static float toLowestPeak (float detail)
{
    // Half detail already gives about 0.09: the sixteenth power has vanished by then, and the
    // other two terms shape the rest.
    const auto rest = 1 - detail;
    const auto curve = (1 - detail * detail * detail) * 0.0742713f +
                       std::pow (rest, 16.0f) * 0.825729f + rest * rest * 0.1f;
    return curve * 0.999f + 0.001f;
}

void AudioTriggerOnsetDetector::prepare (double newSampleRate)
{
    sampleRate = newSampleRate;
    rises.prepare (sampleRate);
    smootherGain = OnePole::toGain (18000, float (sampleRate));
    // At 44100 Hz this makes 1235 slots, and the longest wait is 882 + 352 = 1234. A wait as long
    // as the ring would wrap round to the current slot.
    waitingMarkers.resize (size_t (std::ceil (longestSeconds * sampleRate)));
    reset();
}

void AudioTriggerOnsetDetector::reset()
{
    smoother = {};

    // Else the silence before the first onset would count, up to a block's start
    constexpr auto startsRising = false;
    rises.reset (startsRising);

    std::fill (waitingMarkers.begin(), waitingMarkers.end(), 0.0f);
    position = 0;
}

int AudioTriggerOnsetDetector::getWindow() const
{
    const auto isComplex = state.algorithm.value == AudioTriggerProcessorAlgorithm::Complex;
    return int (std::ceil ((isComplex ? 0.02f : 0.01f) * sampleRate));
}

void AudioTriggerOnsetDetector::process (const StereoPort& input, float* flux, int n)
{
    const auto lowestPeak = toLowestPeak (std::clamp (state.detail.value, 0.0f, 1.0f));
    const auto delay = int (std::clamp (state.delay.value, 0.0f, 1.0f) * 0.008 * sampleRate);
    const auto window = getWindow();

    for (int i = 0; i < n; ++i)
    {
        const auto x = flux[i];
        const auto slope = smoother.highPass (StereoFloat { x }, smootherGain)[0];

        // The peak must not carry over from an earlier rise.
        if (! rises.isRising)
            inputPeak = 0;

        if (rises.risesAt (x))
        {
            inputPeak = std::max (inputPeak, stereoPeak (input, i));
            // The slope counts relative to the flux; adding 1 avoids a division by zero and plays
            // down faint rises.
            const auto steepness = slope / (4 * std::max (x, rises.rise.peak) + 1);

            // A rise that is still too soft may yet reach the threshold
            const auto patience = inputPeak >= state.threshold.value ? window : INT_MAX;

            if (rises.follow (x, steepness, lowestPeak, patience))
            {
                // With a window of 441 and the steepest sample 100 back, 341 samples remain, plus
                // the delay. A wait of 0 comes out in this same sample, since the slot is read
                // below.
                const auto wait = std::max (0, window - rises.rise.samplesSinceSteepest) + delay;
                waitingMarkers[(position + size_t (wait)) % waitingMarkers.size()] = inputPeak;
            }
        }

        // Emptying the slot keeps the marker from coming out again a turn later.
        flux[i] = std::exchange (waitingMarkers[position], 0.0f);
        position = position + 1 == waitingMarkers.size() ? 0 : position + 1;
    }
}
