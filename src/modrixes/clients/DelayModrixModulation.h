#pragma once

#include "audio/ModrixBand.h"
#include "dsp/OnePole.h"
#include "dsp/delay/Delay.h"

struct DelayModrixBandState;

/** The echoes of a band, at a note length that the third section's wave moves. This product doesn't
    offer the module. */
struct DelayModrixModulation : AudioClient
{
    DelayModrixModulation (ModrixBand& band, DelayModrixBandState& bandState);

    void prepare (double sampleRate) override { delay.prepare (sampleRate); }
    void reset() override;
    void process (StereoPort& audio, int n) override;

private:
    void filterEchoes (StereoPort& audio, int n);

    const DelayModrixBandState& state;
    const AudioMath& audioMath;
    const ControlPort &send, &volume, &time, &lpCutoff, &hpCutoff;

    Delay delay;
    OnePole lowPass, highPass;
};
