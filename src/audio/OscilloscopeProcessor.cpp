/*
 * Feeds audio and control values to the layers of the picture, in time with the LFO that is shown.
 * follow gives each layer its rate, phase and latency for the range ahead, so it has to come
 * before push and pushControlValue, which hand over the samples. It also clears the picture where
 * older sweeps would be misread.
 */
#include "audio/OscilloscopeProcessor.h"

#include "audio/lfo/WaveOsc.h"
#include "core/AudioMath.h"
#include "pluginstate/PluginState.h"

OscilloscopeProcessor::OscilloscopeProcessor (PluginState& audioState, SharedObjects& sharedObjects)
    : state (audioState),
      shared (sharedObjects),
      editorListener (state.metaData.editorOpen, [this] (StateUpdateContext, StateModel&) {
          // The picture has rested while the editor was closed, so what is left in it is old.
          if (state.metaData.editorOpen.value)
              clear();
      })
{
    // In the order of OscilloscopeLayer, whose values are the indices into the layers.
    for (auto& data : shared.oscilloscopeLayers)
        layers.emplace_back (data);
}

void OscilloscopeProcessor::prepare (double sampleRate)
{
    for (auto& layer : layers)
        layer.prepare (sampleRate);
    for (auto* delay : { &sidechainDelay, &envelopeInputDelay })
        delay->prepare (maxLatencySamples (sampleRate));
}

bool OscilloscopeProcessor::isFrozen() const
{
    return state.oscilloscope.frozen.value &&
           state.getSelectedSection().modrixId == ModrixId::Oscilloscope;
}

void OscilloscopeProcessor::clear()
{
    if (! isFrozen())
        for (auto& data : shared.oscilloscopeLayers)
            data.resetRequested = true;
}

void OscilloscopeProcessor::follow (const WaveOsc& osc, bool showsFollower, int latencySamples)
{
    if (isFrozen())
        return;

    // The picture of a shot stays until the next one, but a follower works all the time
    const auto sweepsOnce = osc.oneShot && ! showsFollower;
    const auto* const nextOneShot = sweepsOnce ? &osc : nullptr;

    // What is no shot of this wave would pass for one
    if (std::exchange (oneShot, nextOneShot) != nextOneShot && sweepsOnce)
        clear();

    // So would an older scale's picture, beyond a sweep that is cut short. A tempo may waver.
    if (osc.cyclesSinceRestart == 0 && std::abs (osc.frequency - drawnRate) > 0.01 * drawnRate)
    {
        // With a drawn rate of 2, a restart at 2.01 keeps the picture and one at 2.05 clears it.
        // The drawn rate changes only here, so small drifts add up until they count.
        drawnRate = osc.frequency;
        clear();
    }

    for (size_t i = 0; i < layers.size(); ++i)
    {
        layers[i].rate = float (osc.frequency);
        layers[i].phase = float (sweepsOnce ? osc.cyclesSinceRestart : osc.phase);
        layers[i].endPhase = float (osc.endPhase);
        // The control value keeps the LFO's own time, while the audio comes out later.
        layers[i].latency =
            OscilloscopeLayer (i) == OscilloscopeLayer::ControlValue ? 0 : latencySamples;
        shared.oscilloscopeLayers[i].sweepRate.store (layers[i].rate, std::memory_order_relaxed);
    }
}

void OscilloscopeProcessor::push (OscilloscopeLayer layer, const StereoPort& audio, int n,
                                  int delaySamples)
{
    if (isFrozen())
        return;

    StereoPort samples;
    samples.copyFrom (audio, n);
    samples.expandConstant (n);

    if (delaySamples > 0)
    {
        // Only the sidechain and the envelope input may come with a delay: another layer would
        // share the second delay with the envelope input, and their sounds would mix.
        auto& delay = layer == OscilloscopeLayer::Sidechain ? sidechainDelay : envelopeInputDelay;
        std::fill_n (delay.delays, 2, delaySamples);
        delay.process (samples, n);
    }

    layers[size_t (layer)].process (samples.channel (0), samples.channel (1), n, false,
                                    oneShot != nullptr);
}

void OscilloscopeProcessor::pushControlValue (const ControlPort& value, int n)
{
    ControlPort samples;
    samples.copyFrom (value, n);
    samples.expandConstant (n);
    // This layer is set up with one channel, so there is no second one to pass.
    layers[size_t (OscilloscopeLayer::ControlValue)].process (samples.channel (0), nullptr, n,
                                                              false, oneShot != nullptr);
}
