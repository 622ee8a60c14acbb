/*
 * Checks sections and wave targets against the module configurations, names the members under
 * which these small value types are stored, and builds the readable name of a target. SectionId
 * and TargetedWaveStatus share one range test, hasSection().
 */
#include "pluginstate/SectionId.h"

#include "definitions/ModrixConfig.h"

static bool hasSection (ModrixId modrixId, int localSectionIndex)
{
    // The module id is tested first, as getModrixConfig() is only asked about ids in range.
    return int (modrixId) >= 0 && int (modrixId) < numOptions<ModrixId> && localSectionIndex >= 0 &&
           localSectionIndex < int (getModrixConfig (modrixId).sections.size());
}

bool SectionId::isValid() const { return hasSection (modrixId, localSectionIndex); }

void SectionId::describe (ClassDescriptorBuilder<SectionId>& type)
{
    type.named ("SectionId")
        .member ("modrixId", &SectionId::modrixId)
        .member ("localSectionIndex", &SectionId::localSectionIndex);
}

void SelectedWaveId::describe (ClassDescriptorBuilder<SelectedWaveId>& type)
{
    type.named ("SelectedWaveId")
        .member ("group", &SelectedWaveId::group)
        .member ("localIndex", &SelectedWaveId::localIndex);
}

bool TargetedWaveStatus::isValid() const
{
    // The two markers, -1 and -2, pass whatever the module id is; -3 does not. The band must be in
    // range in each case.
    const auto isKnown = localSectionIndex == isEmpty || localSectionIndex == hasLostTarget ||
                         hasSection (modrixId, localSectionIndex);
    return isKnown && int (band) >= 0 && int (band) < numOptions<Defs::Band>;
}

void TargetedWaveStatus::describe (ClassDescriptorBuilder<TargetedWaveStatus>& type)
{
    type.named ("TargetedWaveStatus")
        .member ("modrixId", &TargetedWaveStatus::modrixId)
        .member ("localSectionIndex", &TargetedWaveStatus::localSectionIndex)
        .member ("band", &TargetedWaveStatus::band);
}

juce::String waveTargetName (const TargetedWaveStatus& target)
{
    const auto& config = getModrixConfig (target.modrixId);
    juce::String name = config.name;

    // A module with a single section goes by its own name. Otherwise the index is used unchecked,
    // so the target must be aimed and valid: -1 would read before the first section.
    if (config.sections.size() > 1)
        name << " " << config.sections.begin()[target.localSectionIndex].name;

    return name + " (" + juce::String (bandNames[int (target.band)]).toLowerCase() + " band)";
}
