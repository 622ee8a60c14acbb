#include "Mastering.h"

#include "Fourier.h"
#include "Steps.h"

namespace
{
constexpr float hostRate = 44100;       // at which the Reverb module takes a response as it is
constexpr float whiteDeviation = 0.05f; // of the white noise that the Noise module makes itself
constexpr float reverbDecibels = -2, maxResonanceDecibels = 15, maxPeak = 0.5f;

/** Close to the weighting of loudness meters, as a factor of power. */
float weigh (float hertz)
{
    const auto square = hertz * hertz;
    const auto lowCut = square / (square + 38 * 38);
    return lowCut * lowCut * (1 + 1.5f * square / (square + 1700 * 1700));
}

/** The energy of a channel by frequency; the mean of the bins is that of the whole. */
struct Spectrum
{
    static constexpr size_t size = 4096;

    explicit Spectrum (const Signal& signal) : hertzPerBin (signal.rate / size)
    {
        Frames piece (size);

        for (int start = 0; start < signal.size(); start += int (size))
        {
            for (size_t i = 0; i < size; ++i)
                piece[i] = signal.read (start + int (i));

            transform (piece);

            for (size_t k = 1; k < size / 2; ++k)
                bins[k] += (std::norm (piece[k]) + std::norm (piece[size - k])) / 4;
        }
    }

    /** The mean over all that can be heard, with these weights. */
    template <typename Weight>
    float average (Weight weightOf) const
    {
        auto sum = 0.0f, weights = 0.0f;

        for (size_t k = 1; float (k) * hertzPerBin < hostRate / 2; ++k)
        {
            const auto weight = weightOf (float (k) * hertzPerBin);
            sum += k < bins.size() ? weight * bins[k] : 0;
            weights += weight;
        }

        return sum / weights;
    }

    float hertzPerBin;
    std::vector<float> bins = std::vector<float> (size / 2);
};

float getLoopGain (const Signal& loop)
{
    const auto power = Spectrum (loop).average (weigh) / float (loop.size());
    return whiteDeviation / std::sqrt (power * hostRate / loop.rate);
}

/** Music is about as pink noise. A note that meets a resonance must not jump out too far. */
float getResponseGain (const Signal& response)
{
    const Spectrum spectrum (response);
    const auto pink = spectrum.average ([] (float hertz) { return weigh (hertz) / hertz; });
    const auto strongest = *std::max_element (spectrum.bins.begin(), spectrum.bins.end());

    return response.rate / hostRate *
           std::min (fromDecibels (reverbDecibels) / std::sqrt (pink),
                     fromDecibels (maxResonanceDecibels) / std::sqrt (strongest));
}

void fadeEnd (Signal& signal)
{
    const auto length = signal.toSeconds (signal.size());
    effects.at ("gate").apply (signal,
                               { { { { 0.8f * length, 0 } } }, { { { 0.2f * length, 0 } } } });
}

void centre (Signal& signal)
{
    auto left = 0.0f, right = 0.0f;

    for (const auto& frame : signal.frames)
    {
        left += frame.real() * frame.real();
        right += frame.imag() * frame.imag();
    }

    signal.amplify ([gains = Frame (1, std::sqrt (left / right))] (float) { return gains; });
}
} // namespace

void master (Signal& signal)
{
    effects.at ("highpass").apply (signal, { { { { 24, 0 } } } });

    if (! signal.isLoop)
        fadeEnd (signal);

    centre (signal);
    auto peak = 0.0f;

    for (const auto& frame : signal.frames)
        peak = std::max ({ peak, std::abs (frame.real()), std::abs (frame.imag()) });

    const auto wanted = signal.isLoop ? getLoopGain (signal) : getResponseGain (signal);
    signal.amplifyBoth ([gain = std::min (wanted, maxPeak / peak)] (float) { return gain; });
}
