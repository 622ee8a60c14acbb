#pragma once

#include "core/Port.h"
#include "dsp/delay/SampleRing.h"
#include "pluginstate/InputMonitoringState.h"

/** Lets the user hear what a detector listens to in place of the output, in time with it. Belongs
    to the audio thread. */
struct InputMonitoringProcessor
{
    explicit InputMonitoringProcessor (InputMonitoringStateModel& settings) : state (settings) {}

    void prepare (double sampleRate);

    void beginSubBlock() { numPushed = 0; }

    bool isListeningTo (Defs::InputMonitoringSource source) const
    {
        return state.mode.value == InputMonitoringMode::Detector && state.source.value == source;
    }

    /** The monitored detector hands over its next n samples; right may be null. */
    void push (const float* left, const float* right, int n);

    /** Replaces the output when monitoring is on. */
    void replaceOutput (float* const* audio, int numChannels, int n);

    InputMonitoringStateModel& state;
    int outputLatency = 0;
    int sourceLatency = 0; // that the pushed signal has already

private:
    float signal[2][maxSubBlockSize];
    int numPushed = 0;
    SampleRing delays[2];
};
