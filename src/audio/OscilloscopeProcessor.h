#pragma once

#include "audio/SharedObjects.h"
#include "dsp/delay/SampleDelay.h"
#include "statemodel/StateModel.h"

struct PluginState;
struct WaveOsc;

/** Draws what happens in the selected band of the selected module, one sweep for each cycle of the
    selected section's LFO. It rests while the editor is closed or the picture is frozen. Belongs to
    the audio thread. */
struct OscilloscopeProcessor
{
    OscilloscopeProcessor (PluginState& audioState, SharedObjects& sharedObjects);

    void prepare (double sampleRate);

    /** Wipes the picture. */
    void clear();

    /** A document has brought other waves: a shot that is still shown was none of theirs. */
    void forgetWave() { oneShot = nullptr; }

    /** Comes before the samples of each range. The audio is behind the LFO by the latency. */
    void follow (const WaveOsc& osc, bool showsFollower, int latencySamples);

    /** A signal that has gone past the band's client is given that one's latency as its delay. */
    void push (OscilloscopeLayer layer, const StereoPort& audio, int n, int delaySamples = 0);
    void pushControlValue (const ControlPort& value, int n);

private:
    bool isFrozen() const;

    PluginState& state;
    SharedObjects& shared;
    std::vector<OscilloscopeLayerProcessor> layers;
    SampleDelay sidechainDelay, envelopeInputDelay;
    StateListener editorListener;
    const WaveOsc* oneShot = nullptr; // whose shot is shown; none: sweep follows sweep
    double drawnRate = 0;             // of the sweeps in the picture, roughly
};
