#pragma once

#include "dsp/delay/SampleDelay.h"

#include <cstdint>

/** The host's bypass, as a crossfade to the untouched input and back again. The processed signal
    is late, so the dry one and the fade are delayed by as much. */
struct BypassProcessor
{
    void prepare (double sampleRate);

    /** Ends a fade at once. */
    void reset();

    /** Keeps a copy of the input, before it is processed in place. One or two channels. */
    void captureInput (float* const* audio, int numChannels, int n);

    /** Whether nothing of the processed signal is heard any more. */
    bool hidesProcessedSignal() const { return isBypassed && samplesBypassed > latency; }

    void fadeOutput (float* const* audio, int numChannels, int n);

    // Set by the owner
    bool isBypassed = false;
    int latency = 0;         // of the processed signal, in samples
    bool fadesInput = false; // the processing had stopped: until it is back, its input fades too

private:
    float position = 1; // of the fade: 1 is processed, 0 is dry
    float step = 0;     // for each sample
    int maxLatency = 0;
    int64_t samplesProcessed = 0, samplesBypassed = 0; // since the end of the last fade

    StereoPort dry;
    SampleDelay dryDelay;
    SampleRing dryGains, processedGains;
};
