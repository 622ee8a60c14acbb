#pragma once

#include "dsp/fft/Fft.h"

#include <vector>

/** Finds the pitch of short frames. It rates the places where a frame resembles itself by its
    spectrum too, and prefers those near the last pitch. */
struct PitchDetector
{
    static constexpr double sampleRate = 11025; // of the frames
    static constexpr int frameSize = 512;

    PitchDetector();

    /** The period in samples of the frame, or 0. Some peak must reach minClarity, which is 1 for a
        perfect period; peaks below minPeakHeight don't count. */
    double findPeriod (const float* frame, float minClarity, float minPeakHeight);

    /** Forgets the last pitch. */
    void reset();

private:
    using Floats = std::vector<float>;

    struct Peak
    {
        double lag, value;
    };

    struct Candidate
    {
        double lag, note; // the note in semitones from 440 Hz
        double clarity, cepstrum, harmonics;
    };

    void computeClarity (const float* frame);
    void computeSpectrum (const float* frame);
    void computeCepstrum();
    double sumHarmonics (double lag) const;
    double getRating (const Candidate& candidate) const;
    const Candidate& choose();

    Fft frameFft { frameSize }, paddedFft { 2 * frameSize };
    Floats window, padded, spectrum, raw, clarity, magnitudes, cepstrum;
    std::vector<Peak> clarityPeaks, cepstrumPeaks;
    std::vector<Candidate> candidates;

    double lastNote = 0, confidence = 1;
    int numDetections = 0; // without a gap
};
