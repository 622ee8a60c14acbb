/*
 * Gathers the mean of both channels into frames that overlap by half, and publishes a magnitude
 * for each bin. process fills the second half of the frame; when it is full, analyse transforms a
 * windowed copy and the second half becomes the first. The display shares nothing but the atomic
 * magnitudes.
 */
#include "dsp/SpectrumProcessor.h"

#include "core/Pi.h"

#include <cmath>

SpectrumProcessor::SpectrumProcessor() : frame (frameSize), windowed (frameSize), window (frameSize)
{
    for (int i = 0; i < frameSize; ++i)
        window[size_t (i)] = float (0.5 - 0.5 * std::cos (2 * pi * i / frameSize));
}

void SpectrumProcessor::process (const StereoPort& audio, int n)
{
    for (int i = 0; i < n; ++i)
    {
        // A constant signal has nothing to show.
        frame[size_t (position)] =
            audio.perSample ? 0.5f * (audio.samples[0][i] + audio.samples[1][i]) : 0;

        if (++position == frameSize)
        {
            analyse();
            std::copy (frame.begin() + numBins, frame.end(), frame.begin());
            position = numBins;
        }
    }
}

void SpectrumProcessor::analyse()
{
    for (size_t i = 0; i < frame.size(); ++i)
        windowed[i] = frame[i] * window[i];

    fft.forward (windowed.data(), windowed.data());
    windowed[1] = 0; // at half the sample rate, beside the real part at 0

    for (size_t bin = 0; bin < numBins; ++bin)
    {
        // Real and imaginary parts alternate. A sine of amplitude 1 in the middle of a bin adds up
        // to 2048 / 4 = 512 under this window, and 512 / 1024 gives 0.5.
        const auto real = windowed[2 * bin];
        const auto imaginary = windowed[2 * bin + 1];
        const auto magnitude = std::sqrt (real * real + imaginary * imaginary) / numBins;
        const auto old = magnitudes[bin].load (std::memory_order_relaxed);
        // An old value that is no number gives way too.
        magnitudes[bin].store (magnitude < old ? old + 0.2f * (magnitude - old) : magnitude,
                               std::memory_order_relaxed);
    }
}
