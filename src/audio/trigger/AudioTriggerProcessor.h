#pragma once

#include "audio/ModrixContext.h"
#include "audio/trigger/AudioTriggerFluxEnvelope.h"
#include "audio/trigger/AudioTriggerGraphData.h"
#include "audio/trigger/AudioTriggerOnsetDetector.h"
#include "audio/trigger/TriggerMidiOut.h"
#include "dsp/DetectorFilter.h"
#include "dsp/delay/SampleDelay.h"

struct ModrixEventList;

/** Turns the hits in the input or the sidechain into triggers for the LFOs, and into MIDI notes.
    Both signals wait until it is sure of a hit. Belongs to the audio thread. */
struct AudioTriggerProcessor
{
    explicit AudioTriggerProcessor (const ModrixContext& modrixContext);

    void prepare (double newSampleRate);
    /** Forgets the audio that it holds back, and listens on. */
    void clearDelays();
    /** Listens afresh, while the audio goes on. */
    void restart();

    /** Adds the hits in the input ports to the events.

        @param laterLatency  of all that follows: the notes leave together with the output */
    void listen (ModrixEventList& events, int laterLatency, int n);

    /** Holds the input ports back by the latency. */
    void delayInputs (int n);

    /** 0 while no LFO waits for it. */
    int getLatency() const;

    /** Whether no sound and no hit is on its way through. */
    bool isIdle() const;

    TriggerMidiOut midiOut;

private:
    /** Folds samples into the points of a graph. */
    struct Graph
    {
        void add (float level, float marker);

        AudioTriggerGraphData& data;
        int samplesPerPoint = 1, numSamples = 0;
        AudioTriggerGraphData::Element point {};
    };

    void reset(); // the notes that it has queued are still sent
    void detect (StereoPort& heard, float* markers, int n);
    void fire (float* markers, ModrixEventList& events, int laterLatency, int n);
    void show (const StereoPort& heard, const float* markers, int n);

    const ModrixContext context;
    const AudioTriggerState& state;
    double sampleRate = 44100;
    bool wasActive = false;

    DetectorFilter<4> filter;
    AudioTriggerFluxEnvelope fluxEnvelope;
    AudioTriggerOnsetDetector onsetDetector { state };
    int samplesToListen = 0; // unless there is a sound again

    SampleDelay mainInputDelay, sidechainDelay;
    int samplesToFlush = 0;

    SampleRing graphDelay;
    Graph coarseGraph, fineGraph;
};
