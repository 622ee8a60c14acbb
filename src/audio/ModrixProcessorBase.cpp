/*
 * Cuts each sub-block at its events, so that the LFOs of the three bands restart on the exact
 * sample. Notes enter the module's own queue through schedule, jumps of the song through
 * placeLfos, and both wait there until the sound they belong to has come through the modules
 * before. processBlock takes them out in order and has processRange handle the audio between them.
 * Each range takes up requested waves first, then passes copies of the ports through process and
 * writes them back.
 */
#include "audio/ModrixProcessorBase.h"

#include "audio/InputMonitoringProcessor.h"
#include "audio/OscilloscopeProcessor.h"

using Kind = ModrixEvent::Kind;

template <typename Call>
void ModrixProcessorBase::forEachSection (Call call)
{
    for (auto& band : bands)
        for (auto& section : band.sections)
            call (band, section);
}

// The bands are built before multiband and take a reference to its split, which does not exist
// yet: their constructors may keep that reference, but not use it. multiband then takes the
// addresses of the finished bands.
ModrixProcessorBase::ModrixProcessorBase (const ModrixContext& modrixContext,
                                          ModrixStateBase& modrixState)
    : ModrixProcessor (modrixState.modrixId),
      context (modrixContext),
      state (modrixState),
      bands { { { context, state, Defs::Band::Low, multiband.split },
                { context, state, Defs::Band::Mid, multiband.split },
                { context, state, Defs::Band::High, multiband.split } } },
      config (getModrixConfig (modrixId)),
      multiband (state, { &bands[0], &bands[1], &bands[2] }),
      waveSet (context.state, modrixId)
{
    forEachSection ([this] (ModrixBand& band, SectionPorts& section) {
        auto& button = section.lfo.state.selectedWaveButton;

        waveButtonListeners.push_back (std::make_unique<StateListener> (
            button, [this, &band, &section, &button] (StateUpdateContext change, StateModel&) {
                // A document brings its wave along, and ends what was asked for before
                waveSet.requestWave (band.band, section.config.localSectionIndex,
                                     change.zone == Zone::Load ? SelectedWaveId() : button.value,
                                     false);
            }));
    });
}

void ModrixProcessorBase::prepare (double sampleRate)
{
    for (auto& band : bands)
        band.prepare (sampleRate);

    // The bands come before this and multiband after them, because it sizes its delays by the
    // clients' largest latency.
    prepareDsp (sampleRate);
    multiband.prepare (sampleRate);
    clickSmoother.prepare (sampleRate);
    reset();
}

void ModrixProcessorBase::reset()
{
    forEachSection ([] (ModrixBand&, SectionPorts& section) { section.lfo.reset(); });
    events.clear();
    resetSound();
}

// Unlike reset, this keeps the waiting events, whose sound may still be on its way through the
// modules before.
void ModrixProcessorBase::wakeUp()
{
    forEachSection ([] (ModrixBand&, SectionPorts& section) { section.lfo.wakeUp(); });
    resetSound();
}

void ModrixProcessorBase::resetSound()
{
    multiband.reset();
    clickSmoother.reset();
    resetDsp();
}

void ModrixProcessorBase::placeLfos (LfoPlacement reason)
{
    // The sound from before a jump has yet to come through
    if (reason == LfoPlacement::TransportJumped)
    {
        // The jump reaches this module after getLfoLatency samples, and handle then places all its
        // LFOs. The queue moves on only in processBlock, so nothing is put there for a module that
        // is hidden or off.
        if (state.VISIBLE.value && state.on.value)
            events.add ({ getLfoLatency(), 0, {}, ModrixEvent::noWave, Kind::Jump });
        return;
    }

    forEachSection ([] (ModrixBand&, SectionPorts& section) {
        section.lfo.place();
        section.lfo.resetTriggerSmoothers();
    });
    clickSmoother.reset();
}

void ModrixProcessorBase::stopDrivenLfos()
{
    forEachSection ([] (ModrixBand&, SectionPorts& section) {
        if (section.lfo.state.restartsOnTriggers())
            section.lfo.osc.stop();
    });
}

bool ModrixProcessorBase::hasLfoEnded (Defs::Band band, int localSectionIndex) const
{
    const auto& osc = getBand (band).sections[size_t (localSectionIndex)].lfo.osc;
    return osc.oneShot && osc.isFinished();
}

bool ModrixProcessorBase::isIdle() const
{
    return std::none_of (bands.begin(), bands.end(), [this] (const ModrixBand& band) {
        return band.hasBusyFollower() || (state.split.hasBand (band.band) && band.hasTail());
    });
}

void ModrixProcessorBase::processBlock (const ModrixEventList& newEvents, int n)
{
    // Ranges are written back one after the other, and a port that holds a single constant could
    // not be changed in part.
    context.ports.signal.expandConstant (n);
    context.ports.sidechain.expandConstant (n);
    context.monitoring.sourceLatency = chainLatencyBefore + triggerLatency;
    findShownBand();

    for (const auto& event : newEvents)
        if (event.offset < n)
            schedule (event);

    // With n = 64 and events at 10, 10 and 40, the ranges are 10, 30 and 24 samples long. The
    // second event at 10 finds the position already there and is handled without a range in
    // between. Events from 64 on stay in the queue, and consume moves them towards the start.
    auto position = 0;

    for (const auto& event : events)
    {
        if (event.offset >= n)
            break;
        if (event.offset > position)
            processRange (position, event.offset - position);

        position = std::max (position, event.offset);
        handle (event);
    }

    processRange (position, n - position);
    events.consume (n);

    if (shownBand != nullptr)
    {
        const auto& osc = shownBand->shownSection->lfo.osc;
        context.sharedObjects.lfoPhase.store (osc.getDisplayPhase(), std::memory_order_relaxed);
        context.sharedObjects.lfoRate.store (float (osc.frequency), std::memory_order_relaxed);
    }
}

void ModrixProcessorBase::findShownBand()
{
    if (shownBand != nullptr)
        std::exchange (shownBand, nullptr)->shownSection = nullptr;

    if (! context.state.metaData.editorOpen.value)
        return;

    if (const auto& selected = context.state.getSelectedSection(); selected.modrixId == modrixId)
    {
        shownBand = &bands[size_t (state.split.getEffectiveSelectedBand())];
        shownBand->shownSection = &shownBand->sections[size_t (selected.localSectionIndex)];
    }
}

// With 100 samples of latency before, 50 of the audio trigger and an event latency of 20, a MIDI
// note at offset 5 is announced at 155 and happens at 175; a hit of the audio trigger gets 105 and
// 125.
void ModrixProcessorBase::schedule (ModrixEvent event)
{
    // The audio trigger finds its hits late by its own latency
    event.offset += chainLatencyBefore;
    if (event.source != LfoTriggerSource::Audio)
        event.offset += triggerLatency;

    if (event.userWave == ModrixEvent::noWave && config.triggerSmoothing == TriggerSmoothing::Cubic)
        events.add ({ event.offset, event.note, event.source, event.userWave, Kind::Announcement });

    event.offset += getEventLatency();
    events.add (event);
}

void ModrixProcessorBase::handle (const ModrixEvent& event)
{
    if (event.userWave != ModrixEvent::noWave)
    {
        const auto& target = context.state.userWaves[event.userWave].targetedWaveStatus.value;

        // The target is read now, not when the event was scheduled, and a wave aimed at another
        // module is ignored here. processRange takes up the request before the next samples.
        if (target.isAimed() && target.isValid() && target.modrixId == modrixId)
            waveSet.requestWave (target.band, target.localSectionIndex,
                                 { SelectedWaveId::userWaves, event.userWave }, true);
        return;
    }

    forEachSection ([&] (ModrixBand& band, SectionPorts& section) {
        if (event.kind == Kind::Jump)
            section.lfo.place();
        else if (! section.lfo.listensTo (event.source))
            return;
        else if (event.kind == Kind::Announcement)
            section.lfo.announceTrigger();
        else
            trigger (band, section, event.note);
    });
}

void ModrixProcessorBase::trigger (ModrixBand& band, SectionPorts& section, int note)
{
    auto& lfo = section.lfo;
    const auto& split = state.split;
    const auto isHeard = split.soloSelectedBand.value
                             ? band.band == split.getEffectiveSelectedBand()
                             : split.hasBand (band.band);

    // Has to come before the LFO is triggered, while it still stands where it will jump from. The
    // click smoother works on the signal of the whole module, so a band that is not heard must not
    // arm it. Cubic smoothing has been announced earlier instead.
    if (isHeard && config.triggerSmoothing != TriggerSmoothing::Cubic && lfo.jumpsAtRestart())
        smoothJump (lfo);

    lfo.trigger (note);
    context.sharedObjects.getLastNote (modrixId, section.config.localSectionIndex, band.band)
        .store (note, std::memory_order_relaxed);

    if (&section == band.shownSection)
    {
        auto& indicator = context.state.triggerIndicator;
        indicator.setValue (! indicator.value);
    }
}

void ModrixProcessorBase::smoothJump (Lfo& lfo)
{
    lfo.smoothJump();
    clickSmoother.arm();
}

void ModrixProcessorBase::processRange (int offset, int n)
{
    auto& ports = context.ports;
    const auto isAwake = context.state.autoSuspendLevel.value == Defs::AutoSuspendLevel::Awake;

    waveSet.applyPendingWaves ([this] (Defs::Band band, int localSectionIndex) {
        smoothJump (bands[size_t (band)].sections[size_t (localSectionIndex)].lfo);
    });

    // Tells the bands how far they are behind the start of the sub-block: with a latency of 100, a
    // range at 30 gets 70. The value is negative once the offset is larger than the latency.
    for (auto& band : bands)
        band.beginRange (getLfoLatency() - offset);

    // The LFO has already waited for the event latency, so the audio is behind it only by the
    // rest.
    if (shownBand != nullptr)
        context.oscilloscope.follow (shownBand->shownSection->lfo.osc,
                                     shownBand->shownSection->hasActiveFollower(),
                                     std::max (0, getLatency() - getEventLatency()));

    if (isAwake)
    {
        ports.modrixIo.copyRangeFrom (ports.signal, offset, n);
        ports.modrixInput.copyFrom (ports.modrixIo, n);
        ports.modrixSidechain.copyRangeFrom (ports.sidechain, offset, n);
        ports.modrixMasterMix.copyRangeFrom (ports.masterMix, offset, n);

        process (n);

        if (config.triggerSmoothing == TriggerSmoothing::Audio &&
            context.state.triggerSmoothing.value)
            clickSmoother.process (ports.modrixIo, n);
        else
            clickSmoother.reset();

        ports.modrixIo.copyToRange (ports.signal, offset, n);
        // The sidechain goes back as well, because a module may delay it along with its sound, and
        // the next ones have to get both in step.
        ports.modrixSidechain.copyToRange (ports.sidechain, offset, n);
    }

    for (auto& band : bands)
        band.endRange (n, ! isAwake && state.split.hasBand (band.band));
}

void ModrixProcessorBase::processBands (int n, MultibandDryWet::Order order)
{
    multiband.process (context.ports.modrixIo, context.ports.modrixMasterMix, n, order);
}
