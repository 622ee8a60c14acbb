/*
 * Joins one Instance to the host: JUCE calls the overrides, and the private methods divide the
 * work between an audio path and a message path. Blocks come in through processBlock or
 * processBlockBypassed, while timerCallback, run by the timer or through the async updater,
 * carries changes between the sides. The atomics at the end hold what both paths can read without
 * a lock.
 */
#pragma once

#include "pluginstate/BandLinking.h"
#include "product/Instance.h"

/** The plug-in as its host sees it. */
struct AudioProcessor : juce::AudioProcessor, juce::Timer, private juce::AsyncUpdater
{
    AudioProcessor();
    ~AudioProcessor() override;

    const juce::String getName() const override { return versionedProductName(); }
    bool isBusesLayoutSupported (const BusesLayout&) const override;
    juce::AudioProcessorParameter* getBypassParameter() const override { return offeredBypass; }

    void prepareToPlay (double sampleRate, int maxBlockSize) override;
    void releaseResources() override;
    void reset() override;
    void processBlock (juce::AudioBuffer<float>&, juce::MidiBuffer&) override;
    void processBlockBypassed (juce::AudioBuffer<float>&, juce::MidiBuffer&) override;
    using juce::AudioProcessor::processBlock;
    using juce::AudioProcessor::processBlockBypassed;

    // Infinite, so that a host that stops calling plug-ins once their tail is over has no reason
    // to do so when the input falls silent.
    double getTailLengthSeconds() const override { return std::numeric_limits<double>::infinity(); }
    bool acceptsMidi() const override { return true; }
    bool producesMidi() const override { return true; }

    bool hasEditor() const override { return true; }
    juce::AudioProcessorEditor* createEditor() override;

    int getNumPrograms() override { return 1; }
    int getCurrentProgram() override { return 0; }
    void setCurrentProgram (int) override {}
    const juce::String getProgramName (int) override;
    void changeProgramName (int, const juce::String& newName) override;
    void getStateInformation (juce::MemoryBlock&) override;
    void setStateInformation (const void* data, int size) override;

    /** Carries changes to the message side, and while the host is stopped to the audio side too. */
    void timerCallback() override;

    // Stands before the private members, so it is made before messageSideLock is bound to its lock
    // and destroyed after the listener and the linkings.
    Instance instance;

private:
    template <typename Work>
    void guard (Work work);
    void changeMessageSide (std::function<void()> change);
    bool mayTouchMessageSide() const;
    // Comes on the message thread like the timer, so the two calls can't overlap. Triggers that
    // arrive before it has run are merged into one call.
    void handleAsyncUpdate() override { timerCallback(); }
    void waitForImpulseResponses();
    bool isHostIdle() const;
    void catchUpOnAudioSide();
    void reportLatency();

    void process (juce::AudioBuffer<float>&, juce::MidiBuffer&, bool isBypassed);
    void takeMidi (juce::MidiBuffer&, int offset, int numSamples);
    void processSubBlock (juce::AudioBuffer<float>&, int offset, int n);
    void drainAudioQueue();

    DawParameter* bypassParameter = nullptr;
    DawParameter* offeredBypass = nullptr; // asked for in every block: it must not look up the host
    StateLock& messageSideLock = instance.messageUpdates.lock;
    std::shared_ptr<const juce::MemoryBlock> waitingDocument; // for the message thread to load it
    juce::String programName;
    juce::SpinLock programNameLock;
    std::unique_ptr<StateListener> programNameListener;
    // Empty at first, because a BandLinking needs the tree it works on when it is made.
    std::optional<BandLinking> audioLinking, messageLinking;
    std::atomic<juce::uint32> lastBlockTime { 0 };
    // Starts as true, so an instance that has not had a block yet counts as stopped.
    std::atomic<bool> isStopped { true }; // prepared or released, and no block since
    std::atomic<bool> isPrepared { false };
    std::atomic<int> reportedLatency { 0 };
    std::atomic<bool> isReportingLatency { false };
    bool isChainResting = false;
};
