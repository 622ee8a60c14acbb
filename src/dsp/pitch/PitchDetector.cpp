/*
 * Estimates the period of a frame of sound. Peaks of the normalized autocorrelation become
 * candidates; peaks of the cepstrum and the strength of the harmonics add to their ratings, as
 * does nearness to the last note. choose takes the best one and updates the confidence and the
 * last note for the next frame. The order of the steps matters: the cepstrum needs both clarity
 * and magnitudes, and the steps reuse the same work buffers.
 */
#include "dsp/pitch/PitchDetector.h"

#include "dsp/Interpolation.h"
#include "dsp/delay/RingBufferReads.h"

#include <algorithm>
#include <cmath>

namespace
{
using Floats = std::vector<float>;
constexpr auto frameSize = size_t (PitchDetector::frameSize);
// Up to here more than half of the frame still overlaps its shifted copy.
constexpr auto numLags = frameSize / 2;

/** An element, or the nearest one that there is. */
float at (const Floats& values, int i)
{
    return values[size_t (std::clamp (i, 0, int (values.size()) - 1))];
}

// Source and destination must be different, since elements already passed are read again. At the
// ends the outermost element is repeated.
void smooth (const Floats& source, Floats& destination)
{
    for (int i = 0; i < int (destination.size()); ++i)
        destination[size_t (i)] =
            (at (source, i - 2) + 2 * at (source, i - 1) + 3 * at (source, i) +
             2 * at (source, i + 1) + at (source, i + 2)) /
            9;
}

// In semitones from 440 Hz: doubling the lag lowers the note by 12.
double toNote (double lag) { return 12 * std::log2 (PitchDetector::sampleRate / lag / 440); }

/** The highest point of every positive stretch behind the one around lag 0. */
template <typename Peaks>
void findPeaks (const Floats& values, float minHeight, Peaks& peaks)
{
    peaks.clear();
    size_t i = 2;
    const auto skip = [&] (bool positive) {
        while (i < values.size() && (values[i] > 0) == positive)
            ++i;
    };

    skip (true);
    for (skip (false); i < values.size(); skip (false))
    {
        // 0 stands for no top, as the search begins behind it.
        size_t top = 0;
        // The last element can't be a top because the parabola needs a right neighbour. Of equal
        // neighbours the first one counts.
        for (; i + 1 < values.size() && values[i] > 0; ++i)
            if (values[i] > values[i - 1] && values[i] >= values[i + 1] &&
                (top == 0 || values[i] > values[top]))
                top = i;
        // A stretch that reaches the last element leaves i on it. Without this step the outer loop
        // would never end.
        skip (true);

        if (top == 0 || values[top] < minHeight)
            continue;

        // The top of the parabola through three points
        const double left = values[top - 1], middle = values[top], right = values[top + 1];
        // Heights of 0.5, 1 and 0.75 give a curvature of -0.75: the top lies 0.17 behind the
        // middle and is 1.01 high.
        const auto curvature = left + right - 2 * middle;
        if (curvature == 0)
            peaks.push_back ({ double (top), middle });
        else
            peaks.push_back ({ double (top) + (left - right) / (2 * curvature),
                               middle - (left - right) * (left - right) / (8 * curvature) });
    }
}

/** The distance of two notes, where one or two octaves between them don't count. */
double getOctaveDistance (double a, double b)
{
    // 12 semitones count as 0, and 19 as 5.
    const auto distance = std::abs (a - b);
    return std::min ({ distance, std::abs (distance - 12), std::abs (distance - 24) });
}
} // namespace

PitchDetector::PitchDetector()
    : window (makeHannWindow (frameSize)),
      padded (2 * frameSize),
      spectrum (2 * frameSize),
      raw (frameSize),
      clarity (numLags),
      magnitudes (numLags),
      cepstrum (numLags)
{
    // No more positive stretches fit in
    clarityPeaks.reserve (numLags / 2);
    cepstrumPeaks.reserve (numLags / 2);
    // Each clarity peak yields one candidate, so the same bound holds.
    candidates.reserve (numLags / 2);
}

// lastNote can keep its old value: it isn't read while numDetections is 0.
void PitchDetector::reset()
{
    confidence = 1;
    numDetections = 0;
}

double PitchDetector::findPeriod (const float* frame, float minClarity, float minPeakHeight)
{
    computeClarity (frame);
    findPeaks (clarity, minPeakHeight, clarityPeaks);

    const auto isClear = [=] (const Peak& peak) { return peak.value >= minClarity; };
    // Behind this check there is at least one candidate, which the searches for a minimum and a
    // maximum rely on. Peaks below minClarity still take part.
    if (std::none_of (clarityPeaks.begin(), clarityPeaks.end(), isClear))
    {
        reset();
        return 0;
    }

    computeSpectrum (frame);
    computeCepstrum();
    findPeaks (cepstrum, 0.01f, cepstrumPeaks);

    candidates.clear();
    for (const auto& peak : clarityPeaks)
        candidates.push_back (
            { peak.lag, toNote (peak.lag), peak.value, 0, sumHarmonics (peak.lag) });

    for (const auto& peak : cepstrumPeaks)
    {
        const auto getDistance = [note = toNote (peak.lag)] (const Candidate& candidate) {
            return std::abs (candidate.note - note);
        };
        auto& nearest = *std::min_element (candidates.begin(), candidates.end(),
                                           [&] (const Candidate& a, const Candidate& b) {
                                               return getDistance (a) < getDistance (b);
                                           });
        // A peak more than an octave from its nearest candidate is dropped. Several peaks at one
        // candidate don't add up: the highest counts.
        if (getDistance (nearest) <= 12)
            nearest.cepstrum = std::max (nearest.cepstrum, 2 * peak.value);
    }

    return choose().lag;
}

/** How much the frame resembles itself at each lag: 1 for a perfect period. */
void PitchDetector::computeClarity (const float* frame)
{
    std::copy_n (frame, frameSize, padded.begin());
    // Without the zeros the transform would wrap around and compare the frame's end with its
    // beginning.
    std::fill (padded.begin() + frameSize, padded.end(), 0.0f);
    paddedFft.forward (padded.data(), spectrum.data());

    // These two are the values at 0 and at half the sample rate.
    spectrum[0] = spectrum[1] = 0;
    for (size_t i = 2; i < spectrum.size(); i += 2)
    {
        spectrum[i] = spectrum[i] * spectrum[i] + spectrum[i + 1] * spectrum[i + 1];
        spectrum[i + 1] = 0;
    }
    paddedFft.inverse (spectrum.data(), padded.data()); // the autocorrelation

    auto energy = 0.0;
    for (size_t i = 0; i < frameSize; ++i)
        energy += 2 * frame[i] * frame[i];

    for (size_t lag = 0; lag < frameSize; ++lag)
    {
        // With each lag one copy loses its first sample and the other its last, so energy remains
        // the sum of squares of the two overlapping parts.
        if (lag > 0)
            energy -=
                frame[lag - 1] * frame[lag - 1] + frame[frameSize - lag] * frame[frameSize - lag];
        // Multiples of a period match as well as the period itself. The weight falls to 0.9 at
        // half the frame.
        const auto preference = 1 - 0.2 * double (lag) / frameSize; // of short lags
        // Dividing by 2 * frameSize undoes the scale of the inverse transform; the minimum of 0.25
        // keeps near silence from reaching high values.
        raw[lag] = float (preference * 2 * padded[lag] / (2 * frameSize) / std::max (0.25, energy));
    }

    smooth (raw, clarity);
    // Smoothing has lowered the peak at lag 0, so it is brought back to 1.
    const auto scale = 1 / std::max (1e-9f, clarity[0]);
    for (auto& value : clarity)
        value *= scale;
}

void PitchDetector::computeSpectrum (const float* frame)
{
    auto power = 0.0;
    for (size_t i = 0; i < frameSize; ++i)
        power += frame[i] * frame[i] / frameSize;
    // An equal level for all but silent frames gives the 0.5 in computeCepstrum the same weight
    // whatever the loudness.
    const auto scale = float (1 / std::max (1e-9, std::sqrt (power)));

    for (size_t i = 0; i < frameSize; ++i)
        padded[i] = frame[i] * window[i] * scale;
    frameFft.forward (padded.data(), spectrum.data());

    magnitudes[0] = 0;
    for (size_t i = 1; i < magnitudes.size(); ++i)
        magnitudes[i] = std::hypot (spectrum[2 * i], spectrum[2 * i + 1]);
}

/** The spectrum of the spectrum has peaks at the periods too, and at fewer of their multiples. */
void PitchDetector::computeCepstrum()
{
    for (size_t i = 0; i < magnitudes.size(); ++i)
    {
        // The 0.5 keeps the logarithm at -1 or above where a magnitude is 0.
        spectrum[2 * i] = std::log2 (magnitudes[i] + 0.5f);
        spectrum[2 * i + 1] = 0;
    }
    frameFft.inverse (spectrum.data(), raw.data());

    const auto firstLobeEnd =
        std::find_if (clarity.begin(), clarity.end(), [] (float value) { return ! (value > 0); });
    // The lowest lags reflect the coarse shape of the spectrum rather than a period, so between 2
    // and 10 of them are left out.
    const auto firstLag = size_t (std::clamp (int (firstLobeEnd - clarity.begin()), 2, 10));

    for (size_t lag = 0; lag < frameSize; ++lag)
    {
        // lag < numLags has to be tested before clarity is read, which ends there.
        const auto counts = lag >= firstLag && lag < numLags && clarity[lag] > 0;
        raw[lag] = counts ? std::max (0.0f, raw[lag]) / frameSize : 0;
    }
    smooth (raw, cepstrum);
}

double PitchDetector::sumHarmonics (double lag) const
{
    auto sum = 0.0;
    // A period of frameSize / 8 has its harmonics at the bins 8, 16, 24, 32 and 40.
    auto position = frameSize / lag;

    for (const auto weight : { 1.0, 1.0, 0.666, 0.5, 0.4 })
    {
        const auto i = int (position);
        if (i >= int (magnitudes.size()))
            break;
        sum += weight / frameSize *
               cubicInterpolate (at (magnitudes, i - 1), at (magnitudes, i), at (magnitudes, i + 1),
                                 at (magnitudes, i + 2), float (position - i));
        position += frameSize / lag;
    }
    return sum;
}

double PitchDetector::getRating (const Candidate& candidate) const
{
    auto rating = candidate.clarity + candidate.cepstrum + candidate.harmonics;

    if (numDetections > 0)
        rating += 0.7 * confidence * std::exp (-getOctaveDistance (candidate.note, lastNote));

    // Jumps to an overtone or below happen easily: up only with good reasons, and rather not down
    if (numDetections >= 3)
        for (const auto interval : { 12, 19, 24 })
        {
            // The intervals lead to the second, third and fourth harmonic. Each counts within one
            // semitone: 12.25 up earns three quarters of the bonus. As that is a product, a
            // candidate without a cepstrum peak gets none.
            const auto up = candidate.note - lastNote;
            rating += std::max (0.0, 1 - std::abs (up - interval)) * 0.1 * candidate.clarity *
                      candidate.cepstrum * candidate.harmonics;
            rating -= std::max (0.0, 1 - std::abs (up + interval)) * 0.2;
        }
    return rating;
}

const PitchDetector::Candidate& PitchDetector::choose()
{
    const auto& best = *std::max_element (
        candidates.begin(), candidates.end(),
        [this] (const Candidate& a, const Candidate& b) { return getRating (a) < getRating (b); });

    // A jump by one or two octaves still counts as expected.
    const auto isExpected = candidates.size() == 1 ||
                            (numDetections > 0 && getOctaveDistance (best.note, lastNote) < 1.5);
    confidence = isExpected ? std::min (1.0, confidence + 0.1) : std::max (0.0, confidence - 0.15);
    // In a long steady note confidence settles at 0.95.
    if (numDetections > 10)
        confidence *= 0.95;

    // Only now, as the ratings above compare with the previous note. The result refers to an
    // element of candidates, which the next findPeriod clears.
    lastNote = best.note;
    numDetections = std::min (numDetections + 1, 65536);
    return best;
}
