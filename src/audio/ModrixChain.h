#pragma once

#include "audio/AllPorts.h"
#include "audio/ModrixContext.h"
#include "audio/ModrixProcessor.h"
#include "audio/trigger/AudioTriggerProcessor.h"
#include "core/DelayedNotification.h"
#include "dsp/ValueSmoother.h"
#include "dsp/delay/PaddingDelay.h"
#include "pluginstate/PluginState.h"

/** Runs the audio of an instance through its modules, in the order that the user has given them,
    and suspends them while there is nothing to hear. Belongs to the audio thread. */
struct ModrixChain : private AbstractBroadcaster<StateModelListener>::Listener
{
    ModrixChain (const ModrixContext& modrixContext, EventFactory& eventFactory);

    void prepare();
    /** After a break in the audio. */
    void reset();
    /** Silences the modules; what comes straight through goes on, and so does the audio trigger. */
    void resetModules();
    /** The same in the middle of a song, which the LFOs go on to follow. */
    void silenceModules();
    void placeLfos (LfoPlacement);

    void addNote (int note, int offset);

    /** Follows the changes of the state since the last call. */
    void update();

    /** Wakes up for what the input ports hold, and finds the hits in it. Begins every sub-block,
        also one that is not processed. */
    void listen (int n);

    /** Processes what the input ports hold. The signal port has the output unless the result is
        false: then the chain is suspended, and the output is silence. */
    bool process (int n);

    AllPorts& ports;
    ModrixEventList events;
    AudioTriggerProcessor trigger;
    std::array<std::unique_ptr<ModrixProcessor>, numOptions<ModrixId>> modrixes; // by their id
    std::atomic<int> latency { 0 };

private:
    void stateChanged (StateUpdateContext, StateModel&) override { isOutdated = true; }
    template <typename Call>
    void forEachModrix (Call call);
    int getPadding() const;
    void runModules (int n);
    void updateNotices (int n);
    void updateSuspension (int n);
    Defs::AutoSuspendLevel findSuspendLevel();

    const ModrixContext context;
    PluginState& state;
    const AudioMath& audioMath;
    std::vector<std::unique_ptr<StateListener>> listeners;

    bool isOutdated = true;
    ModrixSet switchedModules;                   // on, off, in or out since the last update
    std::vector<ModrixProcessor*> activeModules; // in their order
    const ModrixProcessor* activeDrive = nullptr;

    ValueSmoother masterMix;
    PaddingDelay padding;
    DelayedNotification audioTriggerNotice, midiTriggerNotice;

    Defs::AutoSuspendLevel suspendLevel = Defs::AutoSuspendLevel::Awake;
    int64_t silentSamples = 0; // at the output
    int64_t idleSamples = 0;
};
