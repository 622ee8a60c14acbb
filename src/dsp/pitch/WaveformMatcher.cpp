#include "dsp/pitch/WaveformMatcher.h"

#include "dsp/PowerOfTwo.h"

#include <algorithm>

void WaveformMatcher::prepare (int newTargetLength, int maxPlaces)
{
    targetLength = newTargetLength;
    fft.emplace (std::max (256, powerOfTwoFrom (targetLength + maxPlaces)));

    const auto size = size_t (fft->size);
    for (auto* floats : { &target[0], &target[1], &signal[0], &signal[1], &targetSpectrum,
                          &signalSpectrum, &products })
        floats->assign (size, 0.0f);
    distances.assign (size_t (maxPlaces), 0.0f);
}

/** The squared distance of a and b is a^2 + b^2 - 2ab, and one transform gives the products for all
    places: comparing sample by sample would take longer than a block lasts at high rates. */
int WaveformMatcher::find (int numPlaces)
{
    const auto square = [] (float x) { return double (x) * x; };
    std::fill (distances.begin(), distances.end(), 0.0f);
    auto targetEnergy = 0.0;

    for (int c = 0; c < 2; ++c)
    {
        // An earlier, longer signal may have left values behind this one that are no numbers.
        std::fill (signal[c].begin() + targetLength + numPlaces, signal[c].end(), 0.0f);

        fft->forward (target[c].data(), targetSpectrum.data());
        fft->forward (signal[c].data(), signalSpectrum.data());

        signalSpectrum[0] *= targetSpectrum[0];
        signalSpectrum[1] *= targetSpectrum[1];
        for (size_t i = 2; i < signalSpectrum.size(); i += 2)
        {
            const auto re = signalSpectrum[i], im = signalSpectrum[i + 1];
            signalSpectrum[i] = re * targetSpectrum[i] + im * targetSpectrum[i + 1];
            signalSpectrum[i + 1] = im * targetSpectrum[i] - re * targetSpectrum[i + 1];
        }
        fft->inverse (signalSpectrum.data(), products.data());

        auto energy = 0.0; // of both stretches
        for (size_t i = 0; i < size_t (targetLength); ++i)
        {
            targetEnergy += square (target[c][i]);
            energy += square (target[c][i]) + square (signal[c][i]);
        }

        for (size_t place = 0; place < size_t (numPlaces); ++place)
        {
            const auto distance = energy - 2 * double (products[place]) / fft->size;
            distances[place] = std::max (distances[place], float (distance));
            energy += square (signal[c][place + size_t (targetLength)]) - square (signal[c][place]);
        }
    }

    // Rounding must not decide between places that are equally good
    const auto margin = float (1e-5 * targetEnergy);
    size_t best = 0;
    for (size_t place = 1; place < size_t (numPlaces); ++place)
        if (distances[place] < distances[best] - margin)
            best = place;
    return int (best);
}
