/*
 * Runs one band of a module: process() fills the control ports, from the smoothed settings and
 * then from each section's LFO and envelope follower, before the client changes the audio with
 * them. smooth() has to be called before prepare(), which sets up the smoothers gathered so far. A
 * range begins with beginRange() and ends with endRange(), which notes whether the band was
 * processed in it. The LFOs advance either way, while smoothers, followers and client start afresh
 * after a gap.
 */
#include "audio/ModrixBand.h"

#include "audio/AllPorts.h"
#include "audio/OscilloscopeProcessor.h"
#include "audio/follower/EnvelopeFollowerProcessorTremlox.h"
#include "pluginstate/PluginState.h"

SectionPorts::SectionPorts (const ModrixSection& sectionConfig, ModrixLfoState& lfoState,
                            const AudioMath& audioMath)
    : config (sectionConfig),
      lfo (lfoState, sectionConfig, audioMath)
{
}

// Defined here because the header only forward-declares the follower, and unique_ptr needs the
// whole type to delete it.
SectionPorts::~SectionPorts() = default;

bool SectionPorts::hasActiveFollower() const
{
    return follower != nullptr && follower->state.active.value;
}

ModrixBand::ModrixBand (const ModrixContext& modrixContext, ModrixStateBase& modrix,
                        Defs::Band whichBand, const BandSplitControls& split)
    : context (modrixContext),
      band (whichBand),
      hasWaves (! getModrixConfig (modrix.modrixId).isTool)
{
    for (const auto& config : getModrixConfig (modrix.modrixId).sections)
    {
        auto& state = *modrix.getBand (int (band))->sections[size_t (config.localSectionIndex)];
        // getSection() looks sections up by localSectionIndex, so the configs have to come in that
        // order, from 0.
        auto& section = sections.emplace_back (config, state.lfo, context.audioMath);

        if (config.hasEnvelopeFollower)
            section.follower = std::make_unique<EnvelopeFollowerProcessorTremlox> (
                context.state, state.sectionId, band, split, context.sharedObjects,
                context.monitoring);
    }
}

const ControlPort& ModrixBand::smooth (const FloatState& setting)
{
    // A deque leaves its elements in place as it grows at the end, so the ports handed out earlier
    // stay valid.
    return smoothedValues.emplace_back (setting).port;
}

void ModrixBand::prepare (double sampleRate)
{
    for (auto& value : smoothedValues)
        value.smoother.prepare (sampleRate);

    for (auto& section : sections)
    {
        section.lfo.prepare (sampleRate);
        if (section.follower != nullptr)
            section.follower->prepare (sampleRate);
    }

    client->prepare (sampleRate);
}

void ModrixBand::reset()
{
    // The controls aren't reset here: with this flag down, the next process() does it.
    wasProcessed = false;
    client->reset();
}

void ModrixBand::resetControls()
{
    for (auto& value : smoothedValues)
        value.smoother.reset();

    for (auto& section : sections)
        if (section.follower != nullptr)
            section.follower->reset();
}

void ModrixBand::beginRange (int samplesBack)
{
    for (auto& section : sections)
        section.lfo.beginRange (samplesBack);
}

void ModrixBand::process (StereoPort& audio, int n)
{
    // They have missed what happened meanwhile, and the client still holds the sound of back then
    if (! wasProcessed)
    {
        resetControls();
        client->reset();
    }

    isProcessed = true;

    for (auto& value : smoothedValues)
    {
        value.port.setConstant (std::clamp (value.setting.value, 0.0f, 1.0f));
        value.smoother.process (value.port, n);
    }

    for (auto& section : sections)
    {
        if (hasWaves)
            section.lfo.render (section.value, n, context.state.triggerSmoothing.value);
        else
        {
            section.lfo.skip (n); // it only times the oscilloscope
            // A tool has no wave, so its follower starts from a steady 1.
            section.value.setConstant (1);
        }

        if (section.follower != nullptr)
            follow (section, audio, n);
    }

    client->process (audio, n);
}

void ModrixBand::follow (SectionPorts& section, const StereoPort& audio, int n)
{
    const EnvelopeFollowerProcessorTremlox::Signals signals { context.ports.modrixInput,
                                                              context.ports.modrixSidechain,
                                                              audio };
    if (&section != shownSection)
        return section.follower->process (signals, section.value, n);

    // Only the shown section asks for the signal that its follower hears, as the oscilloscope
    // draws no other.
    StereoPort heard;
    section.follower->process (signals, section.value, n, &heard);
    context.oscilloscope.push (OscilloscopeLayer::EnvelopeInput, heard, n, getLatency());
}

void ModrixBand::showMix (const StereoPort& dry, const StereoPort& mixed, int n)
{
    if (shownSection == nullptr)
        return;

    auto& oscilloscope = context.oscilloscope;
    oscilloscope.push (OscilloscopeLayer::Input, dry, n);
    oscilloscope.push (OscilloscopeLayer::Output, mixed, n);
    oscilloscope.push (OscilloscopeLayer::Sidechain, context.ports.modrixSidechain, n,
                       getLatency());

    // Otherwise the control is the wave that the user has drawn
    if (shownSection->hasActiveFollower() ||
        context.state.isSectionSmoothed (shownSection->config, band))
        oscilloscope.pushControlValue (shownSection->value, n);
}

void ModrixBand::endRange (int n, bool isIdle)
{
    // Turns this range's flag into that of the range before, and clears it for the next. A
    // processed band returns early, since process() has already moved its LFOs on and a second
    // move would put them ahead.
    wasProcessed = std::exchange (isProcessed, false);

    if (wasProcessed)
        return;

    for (auto& section : sections)
    {
        if (isIdle)
            section.lfo.idle (n);
        else
            section.lfo.skip (n);
    }
}

bool ModrixBand::hasBusyFollower() const
{
    // A band that is no longer processed leaves its followers frozen, and one that stopped while
    // busy would otherwise count as busy for good.
    return wasProcessed && std::any_of (sections.begin(), sections.end(), [] (auto& section) {
               return section.follower != nullptr && ! section.follower->isIdle();
           });
}
