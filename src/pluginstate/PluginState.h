#pragma once

#include "modrixstates/CrushModrixState.h"
#include "modrixstates/DelayModrixState.h"
#include "modrixstates/DriveModrixState.h"
#include "modrixstates/DynamicsModrixState.h"
#include "modrixstates/FilterModrixState.h"
#include "modrixstates/LimiterModrixState.h"
#include "modrixstates/LiquidModrixState.h"
#include "modrixstates/NoiseModrixState.h"
#include "modrixstates/OscilloscopeModrixState.h"
#include "modrixstates/PanModrixState.h"
#include "modrixstates/PitchModrixState.h"
#include "modrixstates/ReverbModrixState.h"
#include "modrixstates/ShiftModrixState.h"
#include "modrixstates/TimeModrixState.h"
#include "modrixstates/VolumeModrixState.h"
#include "modrixstates/WidthModrixState.h"
#include "pluginstate/AudioTriggerState.h"
#include "pluginstate/InputMonitoringState.h"
#include "pluginstate/MidiState.h"
#include "pluginstate/PluginStateMetaData.h"
#include "pluginstate/UserWaveState.h"
#include "pluginstate/WaveSettingsState.h"

#include <bitset>

using ModrixSet = std::bitset<numOptions<ModrixId>>; // by their id

/** Modules in an order, each once. */
struct ModrixList
{
    void add (ModrixId id);
    const ModrixId* begin() const { return ids.data(); }
    const ModrixId* end() const { return ids.data() + count; }

    std::array<ModrixId, numOptions<ModrixId>> ids;
    int count = 0;
};

/** The whole state of an instance: what a document holds, and what only lives with the instance. */
struct PluginState : DescribedState<PluginState>, Service
{
    explicit PluginState (const Preferences& preferences);
    ~PluginState() override; // in the source file, or everyone who has a state compiles all of it

    const Preferences& preferences;

    PluginStateMetaData metaData;
    std::vector<ModrixStateBase*> modrixStates; // by their id; they enter themselves

    TimeModrixState time { *this, ModrixId::Time };
    CrushModrixState crush { *this, ModrixId::Crush };
    FilterModrixState filter { *this, ModrixId::Filter };
    PanModrixState pan { *this, ModrixId::Pan };
    ReverbModrixState reverb { *this, ModrixId::Reverb };
    VolumeModrixState volume { *this, ModrixId::Volume };
    DelayModrixState delay { *this, ModrixId::Delay };
    WidthModrixState width { *this, ModrixId::Width };
    NoiseModrixState noise { *this, ModrixId::Noise };
    DriveModrixState drive { *this, ModrixId::Drive };
    DynamicsModrixState dynamics { *this, ModrixId::Dynamics };
    LiquidModrixState liquid { *this, ModrixId::Liquid };
    OscilloscopeModrixState oscilloscope { *this, ModrixId::Oscilloscope };
    ShiftModrixState shift { *this, ModrixId::Shift };
    LimiterModrixState limiter { *this, ModrixId::Limiter };
    PitchModrixState pitch { *this, ModrixId::Pitch };

    ArrayModel<EnumState<ModrixId>, numOptions<ModrixId>> moduleSlots; // the order of the chain
    ArrayModel<UserWaveStateModel, 9> userWaves;
    WaveSettingsState waveSettings { preferences };
    BoolState showFilteredSidechain;
    MidiState midi;
    BoolState midiTriggeringActive, fireWavesViaMidi, triggerSmoothing { true }, triggerIndicator;
    AudioTriggerState audioTriggering;
    FloatState mainVolume { 1 }, masterMix { 1, percentToText };
    SimpleStateModel<SectionId> selectedSection;
    InputMonitoringStateModel inputMonitoring;
    BoolState useConstantBaseLatency { true }, bypassed;
    EnumState<Defs::AutoSuspendLevel> autoSuspendLevel;

    ModrixStateBase& getModrix (ModrixId id) { return *modrixStates[size_t (id)]; }
    ModrixSectionState& getSectionState (SectionId id, Defs::Band band);
    /** That of the Noise module's volume stands in for sections that have none. */
    EnvelopeFollowerTremloxState& getEnvelopeFollowerState (SectionId id, Defs::Band band);
    bool isSectionSmoothed (const ModrixSection& section, Defs::Band band);

    /** The modules of the chain, in its order. */
    ModrixList getVisibleModules();
    bool hasVisibleModule();
    /** Puts these modules in front, whether they are in the chain or not, and all others behind. */
    void arrangeModules (ModrixList first, StateUpdateContext context = {});
    const ModrixSection& getSelectedSection() const;
    /** Null for an index that names none. */
    UserWaveStateModel* getUserWave (int index);

    ModrixSet getMidiTriggeredModules();
    ModrixSet getAudioTriggeredModules();
    void updateMidiTriggeringActive();
    void updateAudioTriggeringActive();

    static void describe (ClassDescriptorBuilder<PluginState>& type);

private:
    ModrixSet getModulesWithLfo (bool (ModrixLfoState::*isTriggered)() const,
                                 bool inMissingBandsToo);
};
