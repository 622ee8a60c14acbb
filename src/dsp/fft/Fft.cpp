/*
 * Transforms real samples with a complex transform of half the size: even samples go in as real
 * parts, odd ones as imaginary parts, and a pass over the bins k and size / 2 - k separates the
 * two spectra or joins them again. The constructor finds out by experiment where each frequency
 * lies in the unordered complex spectrum. Both directions rely on that table and overwrite the
 * same buffers.
 */
#include "dsp/fft/Fft.h"

#include "core/Pi.h"

#include <cmath>

Fft::Fft (int numSamples)
    : size (numSamples),
      fft (size / 2, 0),
      even (size_t (size / 2)),
      odd (size_t (size / 2)),
      both (size_t (size)),
      bins (size_t (size / 2))
{
    // Of an impulse at 1, every value of the spectrum tells its own frequency.
    const auto numLanes = fft.kernels.numLanes;
    even[1] = 1;
    fft.forward (even.data(), odd.data(), both.data());

    for (int i = 0; i < size / 2; ++i)
    {
        // Real parts come numLanes at a time, then their imaginary parts: with 8 lanes, value 10
        // lies at 16 + 2 = 18 and its imaginary part at 26.
        const auto place = i / numLanes * 2 * numLanes + i % numLanes;
        const auto* value = both.data() + place;
        const auto turns = -std::atan2 (value[numLanes], value[0]) / (2 * pi);
        // Negative turns wrap to the upper half: for size 256, -0.25 turns give -32 + 256 = 224,
        // modulo 128 that is 96.
        const auto frequency = std::lround (turns * size / 2 + size) % (size / 2);
        const auto angle = 2 * pi * frequency / size;
        bins[size_t (frequency)] = { place, float (std::cos (angle)), float (std::sin (angle)) };
    }
}

// The samples are copied before the spectrum is written, so both may be the same memory.
void Fft::forward (const float* samples, float* spectrum)
{
    for (size_t i = 0; i < even.size(); ++i)
    {
        even[i] = samples[2 * i];
        odd[i] = samples[2 * i + 1];
    }
    fft.forward (even.data(), odd.data(), both.data());

    const auto numLanes = fft.kernels.numLanes;
    const auto* zero = both.data() + bins[0].place;
    spectrum[0] = zero[0] + zero[numLanes];
    spectrum[1] = zero[0] - zero[numLanes];

    // The even samples' spectrum is what a bin and its mirror image have in common.
    for (int k = 1; k <= size / 4; ++k)
    {
        const auto& bin = bins[size_t (k)];
        const auto* a = both.data() + bin.place;
        const auto* b = both.data() + bins[size_t (size / 2 - k)].place;
        const auto evenRe = a[0] + b[0], evenIm = a[numLanes] - b[numLanes];
        const auto oddRe = a[numLanes] + b[numLanes], oddIm = b[0] - a[0];
        const auto turnedRe = oddRe * bin.cosine + oddIm * bin.sine;
        const auto turnedIm = oddIm * bin.cosine - oddRe * bin.sine;

        // At k = size / 4 the bin is its own mirror image: both pairs of writes go to the same
        // place with the same value.
        auto* mirrored = spectrum + size - 2 * k;
        mirrored[0] = 0.5f * (evenRe - turnedRe);
        mirrored[1] = 0.5f * (turnedIm - evenIm);
        spectrum[2 * k] = 0.5f * (evenRe + turnedRe);
        spectrum[2 * k + 1] = 0.5f * (evenIm + turnedIm);
    }
}

// The factors 0.5 of forward are left out here. That doubles the values, and the complex transform
// makes them size / 2 times too large: together, size times.
void Fft::inverse (const float* spectrum, float* samples)
{
    const auto numLanes = fft.kernels.numLanes;
    auto* zero = both.data() + bins[0].place;
    zero[0] = spectrum[0] + spectrum[1];
    zero[numLanes] = spectrum[0] - spectrum[1];

    for (int k = 1; k <= size / 4; ++k)
    {
        const auto& bin = bins[size_t (k)];
        const auto *p = spectrum + 2 * k, *mirrored = spectrum + size - 2 * k;
        const auto evenRe = p[0] + mirrored[0], evenIm = p[1] - mirrored[1];
        const auto turnedRe = p[0] - mirrored[0], turnedIm = p[1] + mirrored[1];
        const auto oddRe = turnedRe * bin.cosine - turnedIm * bin.sine;
        const auto oddIm = turnedIm * bin.cosine + turnedRe * bin.sine;

        auto* a = both.data() + bin.place;
        auto* b = both.data() + bins[size_t (size / 2 - k)].place;
        b[0] = evenRe + oddIm;
        b[numLanes] = oddRe - evenIm;
        a[0] = evenRe - oddIm;
        a[numLanes] = evenIm + oddRe;
    }
    fft.inverse (both.data(), even.data(), odd.data());

    for (size_t i = 0; i < even.size(); ++i)
    {
        samples[2 * i] = even[i];
        samples[2 * i + 1] = odd[i];
    }
}
