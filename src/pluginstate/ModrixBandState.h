#pragma once

#include "definitions/ModrixConfig.h"
#include "pluginstate/EnvelopeFollowerTremloxState.h"
#include "pluginstate/ModrixLfoState.h"

struct ModrixSectionState;

/** What every module keeps for each of its bands. */
struct ModrixBandStateBase : ComplexStateModel
{
    explicit ModrixBandStateBase (ModrixId id);

    const ModrixId modrixId;
    FloatState mix;
    std::vector<ModrixSectionState*> sections; // by their index; they enter themselves

    template <typename Type>
    static void describeInherited (Type& type)
    {
        type.member ("mix", &ModrixBandStateBase::mix);
    }
};

/** Base of the band state of a module whose bands have that many sections. */
template <typename Self, int sectionsPerBand = 1>
struct ModrixBandState : DescribedState<Self, ModrixBandStateBase>
{
    static constexpr int numSections = sectionsPerBand;

    explicit ModrixBandState (ModrixId id) : DescribedState<Self, ModrixBandStateBase> (id) {}
};

/** A control of a band that an LFO drives. */
struct ModrixSectionState : DescribedState<ModrixSectionState>
{
    ModrixSectionState (ModrixBandStateBase& band, int sectionIndex);

    /** Null where only the LFO drives the control. */
    virtual EnvelopeFollowerTremloxState* getEnvelopeFollower() { return nullptr; }

    const SectionId sectionId;
    ModrixLfoState lfo;

    template <typename Type>
    static void describeInherited (Type& type)
    {
        type.member ("lfo", &ModrixSectionState::lfo);
    }
    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("SectionState");
    }
};

/** One that also follows the level of the input or the sidechain. */
struct ModrixSectionEnvState : DescribedState<ModrixSectionEnvState, ModrixSectionState>
{
    ModrixSectionEnvState (ModrixBandStateBase& band, int sectionIndex);

    EnvelopeFollowerTremloxState* getEnvelopeFollower() override { return &envelopeFollower; }

    EnvelopeFollowerTremloxState envelopeFollower;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("SectionEnvState")
            .member ("envelopeFollower", &ModrixSectionEnvState::envelopeFollower);
    }
};
