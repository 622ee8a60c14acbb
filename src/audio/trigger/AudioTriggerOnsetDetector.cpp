#include "audio/trigger/AudioTriggerOnsetDetector.h"

#include "pluginstate/AudioTriggerState.h"

/** The flux that a rise has to reach: from 1 without detail down to 0.001. */
static float toLowestPeak (float detail)
{
    const auto rest = 1 - detail;
    const auto curve = (1 - detail * detail * detail) * 0.0742713f +
                       std::pow (rest, 16.0f) * 0.825729f + rest * rest * 0.1f;
    return curve * 0.999f + 0.001f;
}

void AudioTriggerOnsetDetector::prepare (double newSampleRate)
{
    sampleRate = newSampleRate;
    longestPlateau = int (std::ceil (0.005 * sampleRate));
    smootherGain = OnePole::toGain (18000, float (sampleRate));
    waitingMarkers.resize (size_t (std::ceil (longestSeconds * sampleRate)));
    reset();
}

void AudioTriggerOnsetDetector::reset()
{
    smoother = {};
    isRising = false; // else the silence before the first onset would count, up to a block's start
    lowestFlux = 0;
    std::fill (waitingMarkers.begin(), waitingMarkers.end(), 0.0f);
    position = 0;
}

int AudioTriggerOnsetDetector::getWindow() const
{
    const auto isComplex = state.algorithm.value == AudioTriggerProcessorAlgorithm::Complex;
    return int (std::ceil ((isComplex ? 0.02f : 0.01f) * sampleRate));
}

inline void AudioTriggerOnsetDetector::follow (float flux, float slope, float level)
{
    const auto steepness = slope / (4 * std::max (flux, rise.peak) + 1);

    if (steepness > rise.steepest)
    {
        rise.steepest = steepness;
        rise.samplesSinceSteepest = 0;
    }

    rise.inputPeak = std::max (rise.inputPeak, level);
    ++rise.samples;
    ++rise.samplesSinceSteepest;
    rise.samplesSincePeak = flux <= rise.peak ? rise.samplesSincePeak + 1 : 0;

    if (flux < 0.5f * rise.peak || rise.samplesSincePeak > longestPlateau)
    {
        isRising = false;
        lowestFlux = flux;
    }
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

        if (! isRising)
        {
            isRising = x > 2 * lowestFlux;
            lowestFlux = std::min (lowestFlux, x);
            rise = { x };
        }

        if (isRising)
        {
            follow (x, slope, stereoPeak (input, i));
            const auto cannotWait =
                rise.samples > window && rise.inputPeak >= state.threshold.value;

            if ((! isRising || cannotWait) && rise.peak >= lowestPeak && ! rise.isReported)
            {
                const auto wait = std::max (0, window - rise.samplesSinceSteepest) + delay;
                waitingMarkers[(position + size_t (wait)) % waitingMarkers.size()] = rise.inputPeak;
                rise.isReported = true;
            }

            rise.peak = std::max (rise.peak, x);
        }

        flux[i] = std::exchange (waitingMarkers[position], 0.0f);
        position = position + 1 == waitingMarkers.size() ? 0 : position + 1;
    }
}
