#pragma once

#include "pluginstate/BandSplitState.h"
#include "pluginstate/ModrixBandState.h"
#include "statemodel/ArrayModel.h"

struct PluginState;

/** What every module keeps, as the rest of the program sees it. */
struct ModrixStateBase : ComplexStateModel
{
    /** Enters itself into the owner's list of modules. */
    ModrixStateBase (PluginState& owner, ModrixId id);

    // Null for an index that names none
    virtual ModrixBandStateBase* getBand (int band) = 0;
    virtual BoolState* getLinkLfosInSection (int localSectionIndex) = 0;

    const ModrixId modrixId;
    BoolState VISIBLE; // in the chain
    BoolState on;
    BandSplitState split;
    SimpleStateModel<int> selectedWaveGroup;
    SimpleStateModel<juce::String> loadedPerModrixPresetHash, perModrixPresetName;
    BoolState dirty; // edited by the user

    template <typename Type>
    static void describeInherited (Type& type)
    {
        type.member ("VISIBLE", &ModrixStateBase::VISIBLE)
            .member ("on", &ModrixStateBase::on)
            .member ("split", &ModrixStateBase::split)
            .member ("selectedWaveGroup", &ModrixStateBase::selectedWaveGroup)
            .member ("loadedPerModrixPresetHash", &ModrixStateBase::loadedPerModrixPresetHash)
            .transient()
            .member ("perModrixPresetName", &ModrixStateBase::perModrixPresetName)
            .transient()
            .member ("dirty", &ModrixStateBase::dirty)
            .transient();
    }
};

/** Base of the state of a module with that state for each band. */
template <typename Self, typename Band>
struct ModrixState : DescribedState<Self, ModrixStateBase>
{
    ModrixState (PluginState& owner, ModrixId id)
        : DescribedState<Self, ModrixStateBase> (owner, id)
    {
        for (auto& link : linkLfosInSections)
            link.setDefault (true);
    }

    ModrixBandStateBase* getBand (int band) override
    {
        return band >= 0 && band < numOptions<Defs::Band> ? &bands[Defs::Band (band)] : nullptr;
    }

    BoolState* getLinkLfosInSection (int index) override
    {
        return index >= 0 && index < Band::numSections ? &linkLfosInSections[index] : nullptr;
    }

    ArrayModel<BoolState, Band::numSections> linkLfosInSections; // the bands share the LFO settings
    EnumArrayModel<Band, Defs::Band> bands;

    template <typename Type>
    static void describeInherited (Type& type)
    {
        ModrixStateBase::describeInherited (type);
        type.member ("linkLfosInSections", &Self::linkLfosInSections)
            .member ("bands", &Self::bands);
    }
};
