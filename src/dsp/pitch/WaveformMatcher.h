#pragma once

#include "dsp/fft/Fft.h"

#include <optional>

/** Finds the place where a stereo signal looks most like a shorter one. */
struct WaveformMatcher
{
    void prepare (int newTargetLength, int maxPlaces);

    /** The first place from which the signal differs least from the target, in the channel where it
        differs more. */
    int find (int numPlaces);

    std::vector<float> target[2]; // behind the target there must be silence
    std::vector<float> signal[2]; // as long as the target and all places

private:
    int targetLength = 0;
    std::optional<Fft> fft;
    std::vector<float> targetSpectrum, signalSpectrum, products, distances;
};
