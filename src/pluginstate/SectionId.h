#pragma once

#include "definitions/Defs.h"
#include "statemodel/TypeDescriptor.h"

/** A control that waves drive: a module, and the place among the sections of its bands. */
struct SectionId
{
    bool operator== (const SectionId& other) const
    {
        return modrixId == other.modrixId && localSectionIndex == other.localSectionIndex;
    }

    bool isValid() const;
    static void describe (ClassDescriptorBuilder<SectionId>& type);

    ModrixId modrixId = ModrixId::Time;
    int localSectionIndex = 0;
};

/** The button of the wave palette that an LFO's wave was taken from; it need not exist. From 1 on,
    the groups are the categories of the factory waves. */
struct SelectedWaveId
{
    static constexpr int userWaves = 0, favorites = 1000; // groups

    bool operator== (const SelectedWaveId& other) const
    {
        return group == other.group && localIndex == other.localIndex;
    }

    static void describe (ClassDescriptorBuilder<SelectedWaveId>& type);

    int group = -1; // none
    int localIndex = 0;
};

/** Where a user wave is aimed. */
struct TargetedWaveStatus
{
    static constexpr int isEmpty = -1, hasLostTarget = -2; // in place of a section

    bool operator== (const TargetedWaveStatus& other) const
    {
        return modrixId == other.modrixId && localSectionIndex == other.localSectionIndex &&
               band == other.band;
    }

    bool isAimed() const { return localSectionIndex >= 0; }
    bool isValid() const;
    static void describe (ClassDescriptorBuilder<TargetedWaveStatus>& type);

    ModrixId modrixId = ModrixId::Time;
    int localSectionIndex = isEmpty;
    Defs::Band band = Defs::Band::Mid;
};

/** As the user reads it: "Filter Resonance (high band)". */
juce::String waveTargetName (const TargetedWaveStatus& target);
