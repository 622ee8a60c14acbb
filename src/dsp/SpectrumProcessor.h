#pragma once

#include "core/Port.h"
#include "dsp/fft/Fft.h"

#include <atomic>

/** The spectrum of a signal, for a display that reads it on another thread. Each bin rises at once
    and falls slowly. */
struct SpectrumProcessor
{
    static constexpr int numBins = 1024; // from 0 to half the sample rate

    SpectrumProcessor();

    /** Adds both channels' mean to what is analysed. */
    void process (const StereoPort& audio, int n);

    std::atomic<float> magnitudes[numBins] = {}; // half the amplitude of a sine in that bin

private:
    static constexpr int frameSize = 2 * numBins;

    void analyse();

    Fft fft { frameSize };
    AlignedFloats
        frame; // the newest samples; it is analysed each time that its second half is full
    AlignedFloats windowed; // then the spectrum
    AlignedFloats window;
    int position = numBins;
};
