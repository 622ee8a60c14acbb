#pragma once

#include "core/TaskQueue.h"
#include "statemodel/ParameterQuantification.h"
#include "statemodel/StateModelUpdateFactory.h"
#include "statemodel/ValueAdapter.h"

#include <juce_audio_processors/juce_audio_processors.h>

#include <deque>
#include <unordered_map>

struct DawParameter;

/** Applies the values that the host sets, after each drain of the audio side's queue, and knows
    which values the host sees. */
struct DawParameterUpdateFactory : Service, private AbstractBroadcaster<TaskQueueListener>::Listener
{
    /** Given the side that the queue belongs to, no load there swallows a value of the host. */
    DawParameterUpdateFactory (TaskQueue& audioQueue, int numParameters,
                               const StateModelUpdateFactory* audioUpdates = nullptr);

    /** Applies what waits, except for parameters whose hold has not passed. */
    void queueDrained() override;

    /** The parameter that a model of either tree is bound to, or null. */
    DawParameter* findParameter (const StateModel& model) const;

    TaskQueue& queue;
    std::vector<DawParameter*> pending;
    bool isOffline = false; // a whole song can pass within a hold: none counts
    std::unordered_map<int, DawParameter*> parameters; // by the id of their model

    /** Of each parameter, whether the host has set it since the last change that came from the
        state. Side by side, as the block that takes a load looks at them all. */
    std::deque<std::atomic<bool>> setByHost;
    std::vector<DawParameter*> all; // in the same order

private:
    void repeatReplacedValues();

    const StateModelUpdateFactory* audioSide;
    int seenRevision = 0;
};

/** A parameter that the host shows and automates. It writes the host's values into the audio side's
    tree, and tells the host of changes that reach the message side's.

    After a change that the host didn't make, its values wait for a while: a host that still plays
    the old automation would take back what the user has just done. */
struct DawParameter : juce::AudioProcessorParameter, private TaskQueue::Task
{
    DawParameter (const juce::String& parameterName, DawParameterUpdateFactory& factory);

    /** Binds the parameter to a value of the audio side, and to the same one in the observed tree.
        Lists of files can't be bound. */
    void connectWith (const ParameterQuantification& quantification, ValueAdapter& adapter,
                      const StateModelUpdateFactory* observedTree = nullptr);

    float getValue() const override { return value; }
    void setValue (float newValue) override;
    float getDefaultValue() const override { return defaultValue; }
    juce::String getName (int maximumLength) const override;
    juce::String getLabel() const override { return {}; }
    int getNumSteps() const override;
    bool isDiscrete() const override { return numSteps > 0; }
    float getValueForText (const juce::String& text) const override;
    bool isAutomatable() const override { return automatable; }

    /** Tells the host of a change of the bound value. */
    void handleStateChange (StateUpdateContext context, float normalised);

    /** Whether the hold has passed. */
    bool isReady (juce::uint32 now) const;
    void apply();
    /** Makes the value pending once more. */
    void repeatHostValue();

    /** The bound value of the observed tree, as the host is to show it. */
    float getBoundValue() const;
    /** Gives the same setting of another tree the value that the host has set. */
    void writeTo (ValueAdapter& adapter, StateUpdateContext context = {}) const;

    juce::String name;
    bool automatable = true;
    std::atomic<bool> enabled { true }; // a disabled one writes nothing and reports only loads
    int numSteps = 0;                   // 0: continuous
    float defaultValue = 0;
    StateModel* model = nullptr; // of the audio side

private:
    void run() override;
    void dispose() override {}
    bool startWaiting();
    void notifyHost (float newValue);
    void hold();
    void tellHost (std::function<void()> call);
    void beginGesture();
    void endGesture();

    DawParameterUpdateFactory& updates;
    const ParameterQuantification* steps = nullptr;
    ValueAdapter *written = nullptr, *observed = nullptr;
    StateLock* observedLock = nullptr;
    std::unique_ptr<StateListener> listener;
    std::atomic<float> value { 0 };
    std::atomic<juce::uint32> holdUntil;
    std::atomic<bool> isWaiting { false }; // posted or pending
    std::atomic<bool>& isSetByHost;        // its place in the factory's list
    int gestureCount = 0;
};
