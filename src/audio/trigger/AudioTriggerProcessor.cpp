/*
 * Finds hits in the input or the sidechain and passes them on as LFO events, MIDI notes and graph
 * points. In listen, the signal is filtered and turned into flux, the flux into markers, and fire
 * then gives weak markers a negative sign, by which the graphs tell them apart. delayInputs holds
 * both ports back by getLatency, so listen has to run before it in a sub-block: it needs the audio
 * ahead of the delay to report a hit in time.
 */
#include "audio/trigger/AudioTriggerProcessor.h"

#include "audio/AllPorts.h"
#include "audio/InputMonitoringProcessor.h"
#include "audio/ModrixProcessor.h"
#include "audio/SharedObjects.h"
#include "dsp/PowerOfTwo.h"
#include "pluginstate/PluginState.h"

namespace
{
constexpr auto shiftSeconds = 0.004; // by which the user can move a trigger ahead of its hit
constexpr auto noteSeconds = 0.1;
constexpr auto listeningSeconds = 2; // after the last sound
constexpr auto triggerNote = 60;
} // namespace

AudioTriggerProcessor::AudioTriggerProcessor (const ModrixContext& modrixContext)
    : context (modrixContext),
      state (context.state.audioTriggering),
      coarseGraph { context.sharedObjects.coarseTriggerGraph },
      fineGraph { context.sharedObjects.fineTriggerGraph }
{
}

void AudioTriggerProcessor::prepare (double newSampleRate)
{
    sampleRate = newSampleRate;
    fluxEnvelope.prepare (sampleRate);
    onsetDetector.prepare (sampleRate);

    // At 44100 Hz this is 1234 samples. The highest latency, 882 + 176 = 1058, fits in whichever
    // algorithm is chosen later.
    const auto longestDelay = int (AudioTriggerOnsetDetector::longestSeconds * sampleRate);
    mainInputDelay.prepare (longestDelay);
    sidechainDelay.prepare (longestDelay);
    graphDelay.setSize (powerOfTwoFrom (longestDelay));

    // At 44100 Hz a coarse point covers 308 samples and a fine one 17.
    coarseGraph.samplesPerPoint = int (0.007 * sampleRate);
    fineGraph.samplesPerPoint = int (0.0004 * sampleRate);
    reset();
}

void AudioTriggerProcessor::reset()
{
    clearDelays();
    restart();
}

void AudioTriggerProcessor::clearDelays()
{
    mainInputDelay.reset();
    sidechainDelay.reset();
    samplesToFlush = 0;
}

// Leaves the input delays and samplesToFlush alone, so that silence in the signal listened to
// doesn't cut off audio still on its way.
void AudioTriggerProcessor::restart()
{
    filter = {};
    fluxEnvelope.reset();
    onsetDetector.reset();
    graphDelay.clear();
    samplesToListen = 0;
}

int AudioTriggerProcessor::getLatency() const
{
    // The detector reports after its window plus 0 to 8 ms, the audio arrives after the window
    // plus 4 ms. A delay setting of 0 thus triggers 4 ms ahead of the hit, 0.5 on it and 1 as much
    // behind it.
    return state.active.value
               ? onsetDetector.getWindow() + juce::roundToInt (shiftSeconds * sampleRate)
               : 0;
}

bool AudioTriggerProcessor::isIdle() const { return samplesToFlush == 0; }

void AudioTriggerProcessor::listen (ModrixEventList& events, int laterLatency, int n)
{
    // Resets once, on the change from active to inactive; later calls return below without
    // touching anything.
    if (std::exchange (wasActive, state.active.value) && ! state.active.value)
        reset();
    if (! state.active.value)
        return;

    StereoPort heard;
    float markers[maxSubBlockSize] = {};
    heard.copyFrom (state.useSidechain.value ? context.ports.sidechain : context.ports.input, n);
    heard.expandConstant (n);

    // Silence counts down from 88200 samples at 44100 Hz. The restart happens in the one sub-block
    // that uses up the rest, and its zero then skips detection until there is sound again.
    if (! heard.isSilent (n, AllPorts::inaudible))
        samplesToListen = int (listeningSeconds * sampleRate);
    else if (samplesToListen > 0 && (samplesToListen -= n) <= 0)
        restart();

    if (samplesToListen > 0)
    {
        detect (heard, markers, n);
        fire (markers, events, laterLatency, n);
    }

    if (context.monitoring.isListeningTo (Defs::InputMonitoringSource::AudioTrigger))
    {
        // What is monitored here has not been through the input delays.
        context.monitoring.sourceLatency = 0;
        context.monitoring.push (heard.channel (0), heard.channel (1), n);
    }

    if (context.state.metaData.editorOpen.value)
        show (heard, markers, n);
}

void AudioTriggerProcessor::detect (StereoPort& heard, float* markers, int n)
{
    filter.process (heard, state.hpCutoff.value, state.lpCutoff.value, float (sampleRate), n);

    // Each algorithm leaves its flux in markers, which the onset detector then overwrites with the
    // real markers.
    switch (state.algorithm.value)
    {
        case AudioTriggerProcessorAlgorithm::Drums:
            fluxEnvelope.processDrums (heard, markers, n);
            break;
        case AudioTriggerProcessorAlgorithm::General:
            fluxEnvelope.processGeneral (heard, markers, n);
            break;
        case AudioTriggerProcessorAlgorithm::Complex:
            fluxEnvelope.processComplex (heard, markers, n);
            break;
    }

    onsetDetector.process (heard, markers, n);
}

/** Makes the markers negative that are too weak. */
void AudioTriggerProcessor::fire (float* markers, ModrixEventList& events, int laterLatency, int n)
{
    // With a threshold below 0, the zeros between onsets would pass as hits.
    const auto threshold = std::max (0.0f, state.threshold.value);
    // A setting of 0 becomes -1 and sends no note; 1 to 128 become the notes 0 to 127.
    const auto note = state.midiOutNote.value - 1;

    for (int i = 0; i < n; ++i)
    {
        // Negated so that a NaN is too weak as well. A marker equal to the threshold doesn't
        // trigger either.
        if (! (markers[i] > threshold))
        {
            markers[i] = -markers[i];
            continue;
        }

        // The event's position lies in this sub-block, while the note also waits for laterLatency.
        // A marker of 0.25 gives velocity 63; the lower limit is 1 because a note-on with velocity
        // 0 means note-off.
        events.add ({ i, triggerNote, LfoTriggerSource::Audio });

        // The detector reports one sample before the latency is over
        if (note >= 0 && note < 128)
            midiOut.add ({ note, int (std::clamp (127 * std::sqrt (markers[i]), 1.0f, 127.0f)),
                           laterLatency + i + 1, int (noteSeconds * sampleRate) });
    }
}

void AudioTriggerProcessor::show (const StereoPort& heard, const float* markers, int n)
{
    float levels[maxSubBlockSize];

    for (int i = 0; i < n; ++i)
        levels[i] = stereoPeak (heard, i);

    // The levels wait about as long as the audio does, so that a peak and its marker meet in the
    // graph.
    graphDelay.process (levels, levels, onsetDetector.getWindow() + int (shiftSeconds * sampleRate),
                        n);

    for (auto* graph : { &coarseGraph, &fineGraph })
        for (int i = 0; i < n; ++i)
            graph->add (levels[i], markers[i]);
}

void AudioTriggerProcessor::Graph::add (float level, float marker)
{
    // A trigger wins over onsets that were too weak
    const auto highest = std::max (point.marker, marker);
    // Markers of -0.2 and -0.5 leave -0.5, the stronger of the weak ones; a 0.3 in the same point
    // replaces them.
    point = { std::max (point.level, level),
              highest > 0 ? highest : std::min (point.marker, marker) };

    if (++numSamples >= samplesPerPoint)
    {
        data.write (std::exchange (point, {}));
        numSamples = 0;
    }
}

void AudioTriggerProcessor::delayInputs (int n)
{
    if (! state.active.value)
        return;

    // Sound sets the count to 2469 samples at 44100 Hz, more than the longest latency, so the
    // delays have run empty before it reaches 0. It has to be read from the ports before the
    // delays change them.
    auto& ports = context.ports;

    // The flux goes on rising for a while after a click
    samplesToFlush = ports.input.perSample || ports.sidechain.perSample
                         ? int (2 * AudioTriggerOnsetDetector::longestSeconds * sampleRate)
                         : std::max (0, samplesToFlush - n);

    for (auto [delay, port] :
         { std::pair (&mainInputDelay, &ports.input), { &sidechainDelay, &ports.sidechain } })
    {
        // Set anew each time because the algorithm, and with it the latency, can change while
        // running. Equal delays keep the sidechain aligned with the input.
        std::fill_n (delay->delays, 2, getLatency());
        delay->process (*port, n);
    }

    // Has to follow the delays, to judge the audio that leaves them.
    ports.findSilentInputs (n);
}
