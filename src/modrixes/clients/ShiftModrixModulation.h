#pragma once

#include "audio/AudioClient.h"
#include "dsp/delay/SampleRing.h"

struct ShiftModrixBandState;

/** The memory of a frequency shifter. It has no arithmetic: the sound passes as it is. */
struct FrequencyShifterStereo : AudioClient
{
    explicit FrequencyShifterStereo (int numStages);

    void prepare (double sampleRate) override;
    void reset() override;
    void process (StereoPort&, int) override {}

    std::vector<double> networks[2]; // the coefficients of two chains of allpasses
    SampleRing rings[2];
    float phases[2] = {}; // of each channel's modulator
};

/** A shifter for each number of stages, of which the band's settings choose one. This product
    doesn't offer the module, and the shifters don't shift. */
struct ShiftModrixModulation : AudioClient
{
    explicit ShiftModrixModulation (const ShiftModrixBandState& bandState);

    void prepare (double sampleRate) override;
    void reset() override;
    void process (StereoPort& audio, int n) override;
    void onTrigger();

    const ShiftModrixBandState& state;
    std::vector<FrequencyShifterStereo> shifters;
};
