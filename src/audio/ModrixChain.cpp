/*
 * Runs the active modules one after the other on a shared signal, with the triggers for their
 * LFOs, and sleeps when there is nothing to hear. Switching a module marks the chain as outdated,
 * and update() then rebuilds the list of active modules and the latency. listen() comes next: it
 * settles the suspension level and gathers triggers into events, using that latency. process()
 * then acts on the level, runs the modules, pads the latency and drops the events that are over.
 */
#include "audio/ModrixChain.h"

#include "audio/OscilloscopeProcessor.h"
#include "core/AudioMath.h"
#include "texts/Notifications.h"

using Defs::AutoSuspendLevel;

void ModrixEventList::add (const ModrixEvent& event)
{
    // A full list drops the event, since growing would allocate memory. upper_bound puts it behind
    // those with the same offset, so they keep their order of arrival.
    if (size() < capacity())
        insert (std::upper_bound (begin(), end(), event,
                                  [] (auto& a, auto& b) { return a.offset < b.offset; }),
                event);
}

void ModrixEventList::consume (int n)
{
    // Counts on the sorted order, as it stops at the first event to keep. With n = 64, offsets 10,
    // 64 and 100 become 0 and 36.
    erase (begin(), std::find_if (begin(), end(), [n] (auto& event) { return event.offset >= n; }));

    for (auto& event : *this)
        event.offset -= n;
}

ModrixChain::ModrixChain (const ModrixContext& modrixContext, EventFactory& eventFactory)
    : ports (modrixContext.ports),
      trigger (modrixContext),
      context (modrixContext),
      state (context.state),
      audioMath (context.audioMath),
      audioTriggerNotice (eventFactory, int (NotificationKind::NoAudioTriggers)),
      midiTriggerNotice (eventFactory, int (NotificationKind::NoMidiTriggers))
{
    // With room for every module, update() can refill the list without allocating.
    activeModules.reserve (modrixes.size());

    const auto follow = [this] (std::initializer_list<StateModel*> models) {
        for (auto* model : models)
            model->addListener (*this);
    };
    const auto listen = [this] (StateModel& model, auto function) {
        listeners.push_back (std::make_unique<StateListener> (
            model, [function] (StateUpdateContext, StateModel&) { function(); }));
    };

    for (auto id : modrixOrder)
    {
        auto& modrix = state.getModrix (id);

        for (auto* isIn : { &modrix.VISIBLE, &modrix.on })
            listen (*isIn, [this, id] {
                switchedModules.set (size_t (id));
                isOutdated = true;
            });

        follow ({ &modrix.split.lowFrequencyParameter, &modrix.split.highFrequencyParameter });

        for (int band = 0; band < numOptions<Defs::Band>; ++band)
            for (auto* section : modrix.getBand (band)->sections)
                follow ({ &section->lfo.timingMode, &section->lfo.triggerMode,
                          &section->lfo.triggerSource });
    }

    for (auto& slot : state.moduleSlots)
        follow ({ &slot });
    for (auto& band : state.pitch.bands)
        follow ({ &band.grainSizeWsola, &band.shifters });
    follow ({ &state.pitch.mode, &state.audioTriggering.active, &state.audioTriggering.algorithm,
              &state.triggerSmoothing, &state.useConstantBaseLatency });

    listen (state.audioTriggering.useSidechain, [this] { audioTriggerNotice.restart(); });
    listen (state, [this] { // a loaded document
        audioTriggerNotice.restart();
        midiTriggerNotice.restart();
        context.oscilloscope.forgetWave();
        forEachModrix ([] (auto& modrix) { modrix.stopDrivenLfos(); });
    });
}

template <typename Call>
void ModrixChain::forEachModrix (Call call)
{
    for (auto& modrix : modrixes)
        if (modrix != nullptr)
            call (*modrix);
}

void ModrixChain::prepare()
{
    context.oscilloscope.prepare (audioMath.sampleRate);
    masterMix.prepare (audioMath.sampleRate);
    trigger.prepare (audioMath.sampleRate);
    forEachModrix ([this] (auto& modrix) { modrix.prepare (audioMath.sampleRate); });
    isOutdated = true;
}

void ModrixChain::reset()
{
    masterMix.reset();
    padding.reset();
    idleSamples = 0;
    context.oscilloscope.clear();
    trigger.restart();
    trigger.midiOut.dropWaitingNotes();
    resetModules();
}

void ModrixChain::resetModules()
{
    events.clear();
    silentSamples = 0; // falling asleep in a bypass would lose a hit that is on its way
    trigger.clearDelays();
    forEachModrix ([] (auto& modrix) { modrix.reset(); });
}

void ModrixChain::silenceModules()
{
    // Unlike resetModules(), this keeps the waiting events and the trigger delays, so hits on
    // their way still arrive.
    forEachModrix ([] (auto& modrix) { modrix.reset(); });

    if (audioMath.isPlaying)
        placeLfos (LfoPlacement::ModuleJoined);
}

void ModrixChain::placeLfos (LfoPlacement reason)
{
    forEachModrix ([reason] (auto& modrix) { modrix.placeLfos (reason); });
}

void ModrixChain::addNote (int note, int offset)
{
    // A C gives -1 and stays an ordinary note, while 61 and 73 both give 0, the first wave. A note
    // whose wave doesn't exist is dropped.
    const auto wave = note % 12 - 1; // C sharp fires the first one

    if (! state.fireWavesViaMidi.value || wave < 0)
        events.add ({ offset, note });
    else if (auto* const userWave = state.getUserWave (wave))
    {
        events.add ({ offset, note, LfoTriggerSource::Midi, wave });
        // Flipped rather than set, so that each hit is a change, even two in a row.
        userWave->triggerIndicator.setValue (! userWave->triggerIndicator.value);
    }
}

void ModrixChain::update()
{
    if (! isOutdated)
        return;

    state.updateMidiTriggeringActive();
    state.updateAudioTriggeringActive();

    auto latencySoFar = 0;
    activeModules.clear();
    activeDrive = nullptr;

    for (auto id : state.getVisibleModules())
    {
        auto* const modrix = modrixes[size_t (id)].get();

        if (modrix == nullptr || ! state.getModrix (id).on.value)
            continue;

        // If two modules take 30 and 50 samples, the first gets 0 here, the second 30, and
        // latencySoFar ends at 80.
        modrix->chainLatencyBefore = latencySoFar;
        modrix->triggerLatency = trigger.getLatency();
        latencySoFar += modrix->getLatency();
        activeModules.push_back (modrix);
        if (id == ModrixId::Drive)
            activeDrive = modrix;
    }

    latency = trigger.getLatency() + latencySoFar + getPadding();

    forEachModrix ([this] (ModrixProcessor& modrix) {
        // Modules just switched on may hold old sound and old LFO places, so they start afresh.
        // This follows the loop above, which has given them their latencies.
        if (! switchedModules[size_t (modrix.modrixId)])
            return;

        const auto& modrixState = state.getModrix (modrix.modrixId);

        if (modrixState.VISIBLE.value && modrixState.on.value)
        {
            modrix.reset();
            modrix.placeLfos (LfoPlacement::ModuleJoined);
        }
    });

    switchedModules.reset();
    isOutdated = false;
}

/** Completes the latency of the Drive module, or stands for it. */
int ModrixChain::getPadding() const
{
    // Drive and padding add up to totalLatency whatever Drive itself takes: with 30, the padding
    // is totalLatency - 30. Drive mustn't take more than the total, or the padding would be
    // negative.
    if (activeDrive != nullptr)
        return PaddingDelay::totalLatency - activeDrive->getLatency();
    return state.useConstantBaseLatency.value ? PaddingDelay::totalLatency : 0;
}

void ModrixChain::listen (int n)
{
    // The suspension is judged by the perSample flags of the inputs, so silent inputs have to be
    // found first.
    ports.findSilentInputs (n);
    updateSuspension (n);

    // No triggers are sought in sleep. The latency less the trigger's own leaves that of the
    // modules and the padding.
    if (suspendLevel == AutoSuspendLevel::Awake)
        trigger.listen (events, latency - trigger.getLatency(), n);
}

bool ModrixChain::process (int n)
{
    ports.masterMix.setConstant (std::clamp (state.masterMix.value, 0.0f, 1.0f));
    masterMix.process (ports.masterMix, n);

    const auto isAwake = suspendLevel == AutoSuspendLevel::Awake;

    if (isAwake)
        trigger.delayInputs (n);
    // An idle chain still runs its modules, which keeps their LFOs and waiting events going, while
    // a suspended one stands still.
    if (suspendLevel != AutoSuspendLevel::Suspended)
        runModules (n);

    if (isAwake)
    {
        padding.process (ports.signal, n, getPadding());
        // Judged behind the padding, so sound still held there when the modules fall quiet sets
        // the count back to 0 as it comes out.
        silentSamples = ports.signal.isSilent (n, 1e-12f) ? silentSamples + n : 0;
        updateNotices (n);
    }

    // Comes last, because the modules and the notices both look through the events. It runs in
    // sleep too, so that the offsets stay in time.
    events.consume (n);
    return isAwake;
}

void ModrixChain::runModules (int n)
{
    // Has to come before the modules run, so that they render from the new place in the song.
    if (audioMath.beatJump != 0)
        placeLfos (LfoPlacement::TransportJumped);

    const auto isShown = state.metaData.editorOpen.value;
    const auto shownModrix = state.getSelectedSection().modrixId;

    ports.signal.copyFrom (ports.input, n);

    for (auto* modrix : activeModules)
    {
        modrix->processBlock (events, n);

        if (isShown && modrix->modrixId == shownModrix)
            context.sharedObjects.spectrum.process (ports.signal, n);
    }
}

void ModrixChain::updateNotices (int n)
{
    const auto maxSamples = int (2 * audioMath.sampleRate);

    const auto advance = [&] (DelayedNotification& notice, bool isEnabled,
                              LfoTriggerSource awaited) {
        notice.advance (n, isEnabled, audioMath.isPlaying, maxSamples);

        if (isEnabled && std::any_of (events.begin(), events.end(),
                                      [awaited] (auto& event) { return event.source == awaited; }))
            notice.silence();
    };

    advance (audioTriggerNotice, state.audioTriggering.active.value, LfoTriggerSource::Audio);
    advance (midiTriggerNotice, state.midiTriggeringActive.value, LfoTriggerSource::Midi);
}

void ModrixChain::updateSuspension (int n)
{
    const auto newLevel = findSuspendLevel();

    if (newLevel != suspendLevel)
    {
        suspendLevel = newLevel;
        idleSamples = 0;

        if (newLevel == AutoSuspendLevel::Awake)
        {
            // Without this the chain could fall asleep again at once; now it stays awake for at
            // least a second. The padding and the trigger stood still in sleep, so what they hold
            // is out of date.
            silentSamples = 0;
            padding.reset();
            trigger.restart();

            for (auto* modrix : activeModules)
                modrix->wakeUp();
        }
    }

    if (suspendLevel == AutoSuspendLevel::Idle)
        idleSamples += n;

    state.autoSuspendLevel.setValue (suspendLevel);
}

/** Whether an LFO has to go on in silence, because its place can't be found later. */
static bool runsInSilence (const ModrixLfoState& lfo, bool hasEnded)
{
    // A free-running LFO moves on unheard, whereas one that restarts on triggers matters only
    // until it has ended, as the next trigger starts it again.
    return lfo.timingMode.value == LfoTimingMode::Hertz || lfo.lagsAudibly() ||
           (lfo.restartsOnTriggers() && ! hasEnded);
}

AutoSuspendLevel ModrixChain::findSuspendLevel()
{
    const auto oneSecond = int (audioMath.sampleRate);

    // silentSamples grows only while the chain is awake, so it keeps its value in sleep and
    // doesn't itself wake the chain.
    if (state.metaData.editorOpen.value || ports.input.perSample || ports.sidechain.perSample ||
        silentSamples < oneSecond || ! trigger.isIdle())
        return AutoSuspendLevel::Awake;

    auto hasRunningLfo = false, hasEvents = ! events.empty();

    for (auto* modrix : activeModules)
    {
        if (! modrix->isIdle())
            return AutoSuspendLevel::Awake;

        hasEvents |= modrix->hasWaitingEvents();
        auto& modrixState = state.getModrix (modrix->modrixId);

        for (int band = 0; band < numOptions<Defs::Band>; ++band)
            if (modrixState.split.hasBand (Defs::Band (band)))
                for (const auto* section : modrixState.getBand (band)->sections)
                    hasRunningLfo |= runsInSilence (
                        section->lfo, modrix->hasLfoEnded (Defs::Band (band),
                                                           section->sectionId.localSectionIndex));
    }

    // Once entered, Idle lasts at least a second unless the chain wakes up, counted from its
    // start. Coming from Awake with nothing running or waiting, the chain goes straight to
    // Suspended.
    const auto hasJustIdled = suspendLevel == AutoSuspendLevel::Idle && idleSamples < oneSecond;
    return hasRunningLfo || hasEvents || hasJustIdled ? AutoSuspendLevel::Idle
                                                      : AutoSuspendLevel::Suspended;
}
