#include "product/AudioProcessor.h"

#include "editor/AudioEditor.h"
#include "product/DawParameterHandler.h"
#include "resources/SoundFiles.h"

namespace
{
constexpr auto timerMilliseconds = 50;
constexpr juce::uint32 idleMilliseconds = 1200; // after its last block the host counts as stopped

const juce::AudioChannelSet& stereo()
{
    static const auto channels = juce::AudioChannelSet::stereo();
    return channels;
}

/** A broken plug-in before this one can send what is no number or far too loud: a single such
    sample would stay in recursive filters for ever. */
float dropAbsurd (float x) { return std::abs (x) < 1e6f ? x : 0; }
} // namespace

AudioProcessor::AudioProcessor()
    : juce::AudioProcessor (BusesProperties()
                                .withInput ("Input", stereo())
                                .withOutput ("Output", stereo())
                                .withInput ("Sidechain", stereo(), false))
{
    DawParameterHandler { *this, instance.audioState, instance.messageUpdates, instance.hostValues }
        .addAll();
    bypassParameter = instance.hostValues.findParameter (instance.audioState.bypassed);

    // Elsewhere hosts have a bypass of their own
    const juce::PluginHostType host;
    if (host.isProTools() || (wrapperType == wrapperType_VST3 && host.isCubase()))
        offeredBypass = bypassParameter;

    audioLinking.emplace (instance.audioState);
    messageLinking.emplace (instance.messageState, &instance.hostValues);

    if (instance.startupPreset.isSet())
        if (const auto startup = instance.startupPreset.load (instance.transmitter).state)
            DawParameterHandler::setDefaults (*startup, instance.hostValues);

    programNameListener = std::make_unique<StateListener> (
        instance.messageState.metaData.programName, [this] (auto context, auto&) {
            const auto& metaData = instance.messageState.metaData;
            const auto hostKnows =
                context.zone == Zone::Host ||
                (context.zone == Zone::Load && metaData.requester.value <= LoadingRequester::Daw);

            if (! hostKnows)
                messageSideLock.callUnlocked (
                    [this] { updateHostDisplay (ChangeDetails().withProgramChanged (true)); });

            const juce::SpinLock::ScopedLockType hostWaits (programNameLock);
            programName = metaData.programName.get();
        });

    // With the user's choice for new instances; a project brings its own
    const auto newDocument = instance.transmitter.load ({});
    const auto choice = instance.preferences.getValue (Preferences::useConstantBaseLatency);
    newDocument.state->useConstantBaseLatency.setValue (choice.isEmpty() || choice == "Y");
    instance.transmitter.applyResult (newDocument);

    prepareToPlay (instance.audioMath.sampleRate, instance.audioMath.maxBlockSize);
    isPrepared = false; // the host has yet to do it
    startTimer (timerMilliseconds);
}

AudioProcessor::~AudioProcessor()
{
    stopTimer();
    cancelPendingUpdate();

    // A load that still waits uses members which go before the instance does
    const std::lock_guard hold (messageSideLock);
    instance.messageQueue.drain();
}

/** What goes wrong here must not reach the host: that would crash. */
template <typename Work>
void AudioProcessor::guard (Work work)
{
    try
    {
        work();
    }
    catch (const std::exception& exception)
    {
        instance.events.send ({ EventId::Error, juce::String::fromUTF8 (exception.what()) });
    }
    catch (...)
    {
        instance.events.send ({ EventId::Error, "Unknown exception" });
    }
}

/** Hosts save and restore on any thread. With an editor open the state's listeners are components,
    which belong to the message thread. The caller holds the lock. */
bool AudioProcessor::mayTouchMessageSide() const
{
    return ! instance.messageState.metaData.editorOpen.value ||
           juce::MessageManager::existsAndIsLockedByCurrentThread();
}

/** Makes the change here, or has the message thread make it. A host may block that thread until
    this call returns: then the change is made afterwards. */
void AudioProcessor::changeMessageSide (std::function<void()> change)
{
    struct Change : TaskQueue::Task
    {
        void run() override
        {
            make();
            isDone->signal();
        }

        std::function<void()> make;
        std::shared_ptr<juce::WaitableEvent> isDone = std::make_shared<juce::WaitableEvent>();
    };

    auto* const task = new Change;
    const auto isDone = task->isDone;
    task->make = [this, change = std::move (change)] { guard (change); };

    {
        const std::lock_guard hold (messageSideLock);
        instance.messageQueue.post (*task);

        if (mayTouchMessageSide())
            return instance.messageQueue.drain();
    }

    constexpr auto maxMilliseconds = 200;
    triggerAsyncUpdate();
    isDone->wait (maxMilliseconds);
}

/** A render may begin at once, while the host blocks the timer that would hand them over. */
void AudioProcessor::waitForImpulseResponses()
{
    if (auto& loader = instance.soundFiles->impulseResponseLoader; loader.finish())
    {
        changeMessageSide ([] {});                  // they come with the draining of the queue
        loader.sendAhead (instance.messageUpdates); // which an open editor may have put off
    }
}

bool AudioProcessor::isHostIdle() const
{
    return isStopped || juce::Time::getMillisecondCounter() - lastBlockTime > idleMilliseconds;
}

/** Does for the audio side what its next block would, unless one is running. */
void AudioProcessor::catchUpOnAudioSide()
{
    if (const juce::ScopedTryLock noBlockRuns (getCallbackLock()); noBlockRuns.isLocked())
        drainAudioQueue();
}

/** Any thread may call and none waits: whoever is telling the host already looks once more. */
void AudioProcessor::reportLatency()
{
    while (reportedLatency != instance.chain.latency && ! isReportingLatency.exchange (true))
    {
        const juce::ScopeGuard done { [this] { isReportingLatency = false; } };
        const int latency = instance.chain.latency;
        setLatencySamples (latency);
        reportedLatency = latency;
    }
}

bool AudioProcessor::isBusesLayoutSupported (const BusesLayout& layout) const
{
    const auto& input = layout.getMainInputChannelSet();
    const auto numChannels = input.size();
    return input == layout.getMainOutputChannelSet() && (numChannels == 1 || numChannels == 2) &&
           layout.getNumChannels (true, 1) <= 2;
}

void AudioProcessor::prepareToPlay (double sampleRate, int maxBlockSize)
{
    if (! (sampleRate >= 1e3 && sampleRate <= 1e6)) // some buffers would have no size, or no end
        sampleRate = 44100;

    guard ([&] {
        const juce::ScopedLock timerWaits (getCallbackLock());
        instance.audioMath.prepare (sampleRate, maxBlockSize);
        instance.sharedObjects.sampleRate = instance.audioMath.sampleRate;
        instance.audioQueue.drain(); // what was made for the old rate is prepared with the rest
        instance.bypass.prepare (sampleRate);
        instance.inputMonitoring.prepare (sampleRate);
        instance.chain.prepare();
        instance.sharedObjects.isReleased = false;
        drainAudioQueue();
        instance.chain.reset();
        isStopped = isPrepared = true;
    });
    guard ([this] { waitForImpulseResponses(); });
    reportLatency();
}

void AudioProcessor::releaseResources()
{
    reset();
    isStopped = true;
    instance.sharedObjects.isReleased = true;
}

void AudioProcessor::reset()
{
    guard ([this] {
        const juce::ScopedLock timerWaits (getCallbackLock());
        instance.audioMath.resetTransport();
        instance.sharedObjects.isPlaying = instance.audioMath.isPlaying = false;
        instance.bypass.reset();
        instance.chain.reset();
    });
}

void AudioProcessor::processBlock (juce::AudioBuffer<float>& buffer, juce::MidiBuffer& midi)
{
    guard ([&] { process (buffer, midi, bypassParameter->getValue() > 0.5f); });
}

void AudioProcessor::processBlockBypassed (juce::AudioBuffer<float>& buffer, juce::MidiBuffer& midi)
{
    guard ([&] { process (buffer, midi, true); });
}

void AudioProcessor::process (juce::AudioBuffer<float>& buffer, juce::MidiBuffer& midi,
                              bool isBypassed)
{
    const juce::ScopedNoDenormals noDenormals;
    auto& clock = instance.audioMath;
    auto& state = instance.audioState;
    const auto numSamples = buffer.getNumSamples();

    lastBlockTime = juce::Time::getMillisecondCounter();
    const auto bypassChanges = std::exchange (instance.bypass.isBypassed, isBypassed) != isBypassed;

    if (isStopped.exchange (false) && bypassChanges)
        instance.bypass.reset(); // there is no sound before this block to fade from

    const auto wasPlaying = clock.isPlaying;
    const auto oldLatency = instance.bypass.latency;
    clock.updateTransport (getPlayHead(), instance.hostInfo);
    instance.hostValues.isOffline = isNonRealtime();
    drainAudioQueue();

    instance.sharedObjects.tempo.store (clock.tempo, std::memory_order_relaxed);
    instance.sharedObjects.isPlaying.store (clock.isPlaying, std::memory_order_relaxed);

    if (clock.isPlaying && ! wasPlaying)
    {
        instance.chain.placeLfos (LfoPlacement::PlaybackStarted);
        instance.chain.trigger.restart();
    }

    if (instance.hostInfo.showLatencyNotices)
    {
        constexpr auto notice = int (NotificationKind::LatencyChanged);

        if (clock.isPlaying && instance.bypass.latency != oldLatency)
            instance.events.setNotification (notice, true);
        if (wasPlaying && ! clock.isPlaying)
            instance.events.setNotification (notice, false);
    }

    if (isNonRealtime())
    {
        // Nobody listens, and the file should have the output
        state.inputMonitoring.mode.setValue (InputMonitoringMode::Off);
        reportLatency(); // a render may block the timer
    }

    takeMidi (midi, 0, numSamples); // also in a block without samples

    // What a device sends comes a block late: the LFOs make up for it
    const auto midiDelay = instance.midiInput.isOpen && ! isNonRealtime() ? numSamples : 0;
    clock.advance (midiDelay);

    for (int offset = 0; offset < numSamples; offset += maxSubBlockSize)
    {
        if (offset > 0)
            takeMidi (midi, offset, numSamples);

        const auto n = std::min (maxSubBlockSize, numSamples - offset);
        processSubBlock (buffer, offset, n);
        instance.chain.trigger.midiOut.send (midi, offset, n);
    }

    clock.advance (-midiDelay);
    getBusBuffer (buffer, false, 0).applyGain (state.mainVolume.value);
}

/** Takes what belongs to the sub-block at that offset: a long block can have more notes than the
    chain has room for. */
void AudioProcessor::takeMidi (juce::MidiBuffer& midi, int offset, int numSamples)
{
    const auto& settings = instance.audioState.midi;
    const auto usesDevice = settings.inDevice.value != 0;

    auto isSilenced = false;

    const auto take = [&] (const uint8_t* message, int position) {
        constexpr auto allNotesOff = 123;
        const auto kind = message[0] & 0xf0;

        if (kind == 0x90 && message[2] > 0)
            instance.chain.addNote (message[1], position);
        else if (kind == 0xb0 && message[1] == allNotesOff)
        {
            instance.chain.events.clear();
            isSilenced = true; // hosts send it on every channel
        }
    };

    if (offset == 0)
    {
        instance.midiInput.read (settings.inChannel.value, [&] (const auto& message) {
            if (usesDevice && ! isNonRealtime())
                take (message.data(), 0);
        });

        if (usesDevice)
            midi.clear(); // the host gets back what the plug-in itself sends
    }

    for (const auto message : midi)
    {
        // What a host has put outside of its block goes with the nearest sub-block
        const auto position = std::max (0, std::min (message.samplePosition, numSamples - 1));

        if (message.numBytes == 3 && juce::isPositiveAndBelow (position - offset, maxSubBlockSize))
            take (message.data, message.samplePosition - offset);
    }

    if (isSilenced)
        instance.chain.silenceModules();
}

void AudioProcessor::processSubBlock (juce::AudioBuffer<float>& buffer, int offset, int n)
{
    auto& bypass = instance.bypass;
    auto& chain = instance.chain;
    const auto numChannels = getMainBusNumOutputChannels();
    float* const audio[] = { buffer.getWritePointer (0, offset),
                             buffer.getWritePointer (numChannels - 1, offset) };

    const auto fill = [&] (StereoPort& port, int bus) {
        const auto numBusChannels = getChannelCountOfBus (true, bus);

        if (numBusChannels == 0)
            return port.setConstant (0);

        for (int c = 0; c < 2; ++c)
        {
            const auto channel =
                getChannelIndexInProcessBlockBuffer (true, bus, std::min (c, numBusChannels - 1));
            const auto* in = buffer.getReadPointer (channel, offset);
            std::transform (in, in + n, port.channel (c), dropAbsurd);
        }

        port.perSample = true;
    };

    // Before a bypass fades the input: to the audio trigger its return would be a hit
    instance.inputMonitoring.beginSubBlock();
    fill (chain.ports.input, 0);
    fill (chain.ports.sidechain, 1);
    chain.listen (n);

    bypass.captureInput (audio, numChannels, n);

    if (bypass.hidesProcessedSignal())
    {
        if (! std::exchange (isChainResting, true))
            chain.resetModules();
        chain.events.consume (n);
        bypass.fadesInput = true;
    }
    else
    {
        isChainResting = false;

        if (bypass.fadesInput)
            fill (chain.ports.input, 0);

        const auto isAwake = chain.process (n);

        for (int c = 0; c < numChannels; ++c)
            if (isAwake)
                std::copy_n (chain.ports.signal.channel (c), n, audio[c]);
            else
                std::fill_n (audio[c], n, 0.0f);
    }

    bypass.fadeOutput (audio, numChannels, n);
    instance.inputMonitoring.replaceOutput (audio, numChannels, n);
    instance.audioMath.advance (n);
}

void AudioProcessor::drainAudioQueue()
{
    instance.audioQueue.drain();
    instance.chain.update();
    instance.bypass.latency = instance.inputMonitoring.outputLatency = instance.chain.latency;
}

void AudioProcessor::timerCallback()
{
    guard ([this] {
        if (isHostIdle() && ! isNonRealtime())
            catchUpOnAudioSide();

        if (const std::unique_lock hold (messageSideLock, std::try_to_lock); hold)
        {
            instance.messageQueue.drain();
            instance.midiInput.open (instance.messageState.midi.inDevice.value);
        }

        if (! isNonRealtime())
            reportLatency();
    });

    if (auto* editor = static_cast<AudioEditor*> (getActiveEditor()))
        guard ([editor] { editor->tick(); });
}

juce::AudioProcessorEditor* AudioProcessor::createEditor()
{
    return new AudioEditor (*this, instance.services);
}

const juce::String AudioProcessor::getProgramName (int)
{
    const juce::SpinLock::ScopedLockType changesWait (programNameLock);
    return programName;
}

void AudioProcessor::changeProgramName (int, const juce::String& newName)
{
    changeMessageSide ([this, newName] {
        instance.messageState.metaData.programName.setValue (newName, { Zone::Host });
    });
}

void AudioProcessor::getStateInformation (juce::MemoryBlock& destination)
{
    guard ([&] {
        if (isHostIdle() && ! isNonRealtime())
            catchUpOnAudioSide();

        PluginState saved (instance.preferences);
        {
            const std::lock_guard hold (messageSideLock);

            if (mayTouchMessageSide())
                instance.messageQueue.drain();
            if (waitingDocument != nullptr)
                return destination.append (waitingDocument->getData(), waitingDocument->getSize());

            saved.applyFrom (instance.messageState);
            DawParameterHandler::addWaitingValues (saved, instance.hostValues);
        }

        SaveOptions options;
        options.timestamp = juce::Time::currentTimeMillis();
        PluginStateTransmitter::save (saved, destination, options);
    });
}

void AudioProcessor::setStateInformation (const void* data, int size)
{
    if (data == nullptr || size <= 0)
        return; // the host has stored nothing

    guard ([&] {
        const auto document = std::make_shared<const juce::MemoryBlock> (data, size_t (size));
        LoadInput input;
        input.data = data;
        input.size = size_t (size);
        input.requester = LoadingRequester::Daw;
        const auto result = instance.transmitter.load (input);

        if (const std::lock_guard hold (messageSideLock); result.state != nullptr)
            waitingDocument = document;

        changeMessageSide ([this, result, document] {
            if (waitingDocument == document)
                waitingDocument = nullptr;
            instance.transmitter.applyResult (result);
        });

        // Before the host has told its sample rate, they would only be made for another one
        if (isPrepared)
            waitForImpulseResponses();

        // A host that is about to render asks for the latency now
        if (isHostIdle() || isNonRealtime())
        {
            catchUpOnAudioSide();
            reportLatency();
        }
    });
}
