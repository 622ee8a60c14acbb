#pragma once

#include "dsp/OnePole.h"
#include "dsp/RiseTracker.h"

#include <vector>

struct AudioTriggerState;

/** Follows each rise of the flux, and reports it once, a fixed time after its steepest sample. */
struct AudioTriggerOnsetDetector
{
    /** From an onset to its report, with the longest window and the latest delay. */
    static constexpr double longestSeconds = 0.028;

    explicit AudioTriggerOnsetDetector (const AudioTriggerState& settings) : state (settings) {}

    void prepare (double newSampleRate);
    void reset();

    /** Replaces the flux by markers: the input's peak for an onset, and else 0. */
    void process (const StereoPort& input, float* flux, int n);

    /** The samples that it takes to be sure of an onset. The delay of the settings adds to them. */
    int getWindow() const;

private:
    const AudioTriggerState& state;
    double sampleRate = 44100;
    float smootherGain = 0;

    OnePole smoother;
    RiseTracker rises;
    float inputPeak = 0; // during the rise
    std::vector<float> waitingMarkers;
    size_t position = 0;
};
