/*
 * Holds the parts of one plug-in instance and, by the order of declaration, decides when each is
 * made and destroyed. A change in one tree goes through that tree's update factory, and the linked
 * factory of the other side puts it into its own queue. The processors work on the audio tree and
 * are bundled in modrixContext for the chain. The listeners at the end keep derived parts of the
 * trees up to date as long as they exist.
 */
#pragma once

#include "audio/BypassProcessor.h"
#include "audio/InputMonitoringProcessor.h"
#include "audio/MidiInputPort.h"
#include "audio/ModrixChain.h"
#include "audio/OscilloscopeProcessor.h"
#include "audio/SharedObjects.h"
#include "core/AudioMath.h"
#include "core/Events.h"
#include "core/HostInfo.h"
#include "core/ServiceProvider.h"
#include "core/Worker.h"
#include "library/StartupPreset.h"
#include "pluginstate/ModuleBuffers.h"
#include "pluginstate/ModuleWaves.h"
#include "pluginstate/PluginStateTransmitter.h"
#include "pluginstate/TremloxUserModificationDispatcher.h"
#include "pluginstate/WaveButtons.h"
#include "resources/WaveClipboard.h"
#include "statemodel/AudioModificationDispatcher.h"
#include "statemodel/DawParameter.h"
#include "texts/Notifications.h"

// Declared but not defined here, so the destructor has to stay in the .cpp file, where the types
// held by the unique pointers are complete.
struct FavoriteWaves;
struct Library;
struct SoundFiles;

/** What one instance of the plug-in consists of, beside its processor. The members are made from
    the top down and taken down from the bottom up. Those that can't be handed to everybody who
    needs them are services too. */
struct Instance
{
    Instance();
    ~Instance();

    ServiceProvider services;

    Preferences preferences;
    HostInfo hostInfo;
    AudioMath audioMath;
    EventFactory events;
    WorkerHandler workers;

    // Each side has its tree, and a queue by which it hears of the other's changes.
    PluginState audioState { preferences }, messageState { preferences };
    // Stand before the factories, which are constructed with them. audioQueue serves two:
    // audioUpdates and hostValues.
    TaskQueue audioQueue, messageQueue;
    StateModelUpdateFactory audioUpdates { audioState, audioQueue, ProductInfo::parameterCount };
    StateModelUpdateFactory messageUpdates { messageState, messageQueue,
                                             ProductInfo::parameterCount };
    // Shares the queue of audioUpdates, so the host's values and the message side's changes reach
    // the audio tree by one route.
    DawParameterUpdateFactory hostValues { audioQueue, ProductInfo::parameterCount, &audioUpdates };
    AudioModificationDispatcher audioDispatcher { audioUpdates, audioState.metaData.disposer };
    TremloxUserModificationDispatcher messageDispatcher { messageUpdates, messageState };

    PluginStateTransmitter transmitter { preferences };
    Notifications notifications { events };
    StartupPreset startupPreset { getAppDataFolder().getChildFile ("Startup.fxp") };
    // Lies beside the app data folder, not in it like the startup preset.
    WaveClipboard waveClipboard { getAppDataFolder().getSiblingFile ("WaveClipboard.json") };
    // One object for all instances in the process; it goes with the last of them.
    juce::SharedResourcePointer<FavoriteWaves> favoriteWaves;
    SharedObjects sharedObjects;
    std::unique_ptr<Library> library;

    MidiInputPort midiInput { events };
    AllPorts ports;
    InputMonitoringProcessor inputMonitoring { audioState.inputMonitoring };
    OscilloscopeProcessor oscilloscope { audioState, sharedObjects };
    // Made from the members above, so it has to follow them, and the chain has to follow it.
    const ModrixContext modrixContext { audioState,    audioMath,       ports,
                                        sharedObjects, inputMonitoring, oscilloscope };
    ModrixChain chain { modrixContext, events };
    BypassProcessor bypass;

    StateListeners waveButtonLinks = linkWaveButtons (audioState);
    StateListeners waveButtonReleases = releaseWaveButtons (messageState);
    StateListeners moduleBuffers =
        provideModuleBuffers (messageState, audioState.metaData.disposer, sharedObjects.sampleRate);
    // Filled in the constructor's body, when all members exist, but destroyed by its place here:
    // after waveTables and before the other listeners.
    std::unique_ptr<SoundFiles> soundFiles;
    StateListeners waveTables = provideWaveTables (messageState);
};
