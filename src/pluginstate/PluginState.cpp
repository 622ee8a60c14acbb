/*
 * Sets up the state of the whole plug-in and answers questions that span its modules. Lookups go
 * from a module to a band to a section, through lists that these filled during their own
 * construction. The order of the modules comes from the slots, with ModrixList dropping repeats.
 * getModulesWithLfo is the scan behind all trigger queries, and the two update methods write its
 * outcome into states that others can listen to.
 */
#include "pluginstate/PluginState.h"

#include <algorithm>

// An id that is already in the list keeps its first place. Callers rely on this to add a preferred
// order first and all modules after it: 2, 0 and then 0, 1, 2 gives 2, 0, 1.
void ModrixList::add (ModrixId id)
{
    if (std::find (begin(), end(), id) == end())
        ids[size_t (count++)] = id;
}

PluginState::PluginState (const Preferences& p) : preferences (p)
{
    // The modules are members, so all have entered themselves by now. A ModrixId without a module
    // shows up here.
    jassert (modrixStates.size() == numOptions<ModrixId>);

    for (auto& band : noise.bands)
        band.volume.envelopeFollower.expanded.value = true;

    // These two take the place of the initializers in AudioTriggerState, which are 0 and General.
    audioTriggering.hpCutoff.setDefault (0.2f);
    audioTriggering.algorithm.setDefault (AudioTriggerProcessorAlgorithm::Drums);
}

PluginState::~PluginState() = default;

ModrixSectionState& PluginState::getSectionState (SectionId id, Defs::Band band)
{
    // Nothing is checked on the way: getBand gives null for a band out of range, and the section
    // index is used as it comes. Both have to name something that exists.
    return *getModrix (id.modrixId).getBand (int (band))->sections[size_t (id.localSectionIndex)];
}

EnvelopeFollowerTremloxState& PluginState::getEnvelopeFollowerState (SectionId id, Defs::Band band)
{
    auto* const follower = getSectionState (id, band).getEnvelopeFollower();
    // A section without a follower of its own gets that of the noise module in the same band.
    // Writing through the result then changes the noise module.
    return follower != nullptr ? *follower : noise.bands[band].volume.envelopeFollower;
}

bool PluginState::isSectionSmoothed (const ModrixSection& section, Defs::Band band)
{
    const SectionId id { section.modrixId, section.localSectionIndex };
    // The config has to allow smoothing and the setting has to be above 0. Its initial value is
    // 0.4, so a section that allows it starts out smoothed.
    return section.lfoSmoothing && getSectionState (id, band).lfo.smoothing.value > 0;
}

ModrixList PluginState::getVisibleModules()
{
    ModrixList visible;

    // The slots come first because they hold the arrangement. The config is asked before the
    // module's own state.
    for (const auto& slot : moduleSlots)
        if (getModrixConfig (slot.value).available && getModrix (slot.value).VISIBLE.value)
            visible.add (slot.value);

    // Picks up visible modules that no slot names and puts them at the end. Those found above are
    // not added twice.
    for (auto id : modrixOrder)
        if (getModrix (id).VISIBLE.value)
            visible.add (id);

    return visible;
}

bool PluginState::hasVisibleModule()
{
    return std::any_of (std::begin (modrixOrder), std::end (modrixOrder),
                        [this] (ModrixId id) { return getModrix (id).VISIBLE.value; });
}

void PluginState::arrangeModules (ModrixList order, StateUpdateContext context)
{
    // The order may name only some of the modules. The others follow by id, so that every module
    // has a slot: with five modules, 3, 1 becomes 3, 1, 0, 2, 4. The parameter is a copy, and the
    // caller's list stays as it was.
    for (int id = 0; id < numOptions<ModrixId>; ++id)
        order.add (ModrixId (id));
    // Slots are written one by one, so in between a module can be in two of them or in none.
    // getVisibleModules still lists each visible module once.
    for (int slot = 0; slot < order.count; ++slot)
        moduleSlots[slot].applyValue (order.ids[size_t (slot)], context);
}

const ModrixSection& PluginState::getSelectedSection() const
{
    auto id = selectedSection.value;

    // Compared as numbers, because the value may lie outside the enum. The whole id is replaced,
    // so the section index of an unknown module isn't applied to another one.
    if (int (id.modrixId) < 0 || int (id.modrixId) >= numOptions<ModrixId>)
        id = {};

    const auto& sections = getModrixConfig (id.modrixId).sections;
    // An index that the module doesn't have selects its first section: 4 in a module with two
    // sections gives section 0. Each config needs at least one section for this.
    const auto exists = id.localSectionIndex >= 0 && id.localSectionIndex < int (sections.size());
    return sections.begin()[exists ? id.localSectionIndex : 0];
}

UserWaveStateModel* PluginState::getUserWave (int index)
{
    // Callers have to test for null, which stands for a negative index as well as one past the
    // last wave.
    return index >= 0 && index < userWaves.getNumChildren() ? &userWaves[index] : nullptr;
}

/** The running modules that have an LFO with that property. */
ModrixSet PluginState::getModulesWithLfo (bool (ModrixLfoState::*isTriggered)() const,
                                          bool inMissingBandsToo)
{
    ModrixSet modules;

    for (auto id : modrixOrder)
    {
        auto& modrix = getModrix (id);

        // A module counts only when it is both in the chain and switched on.
        if (! modrix.VISIBLE.value || ! modrix.on.value)
            continue;

        // Bands that the split leaves out are skipped unless the caller wants them: with the low
        // frequency at 0, the LFOs of the low band don't count. One matching LFO is enough to put
        // the module into the set.
        for (int band = 0; band < numOptions<Defs::Band>; ++band)
            if (inMissingBandsToo || modrix.split.hasBand (Defs::Band (band)))
                for (const auto* section : modrix.getBand (band)->sections)
                    if ((section->lfo.*isTriggered)())
                        modules.set (size_t (id));
    }

    return modules;
}

// A pitched LFO counts here even when its trigger mode is Free.
ModrixSet PluginState::getMidiTriggeredModules()
{
    return getModulesWithLfo (&ModrixLfoState::isMidiTriggered, false);
}

// A pitched LFO is left out even when its trigger source is Audio.
ModrixSet PluginState::getAudioTriggeredModules()
{
    return getModulesWithLfo (&ModrixLfoState::isAudioTriggered, false);
}

void PluginState::updateMidiTriggeringActive()
{
    // Only bands that exist count here, unlike in updateAudioTriggeringActive.
    midiTriggeringActive.setValue (getMidiTriggeredModules().any(), { Zone::Audio });
}

// The value follows from other settings and is no edit of its own, hence keepsClean. Its member
// isn't transient, whereas midiTriggeringActive is.
void PluginState::updateAudioTriggeringActive()
{
    // Bands that are switched off count too: it costs no more than an idle detector
    audioTriggering.active.setValue (
        getModulesWithLfo (&ModrixLfoState::isAudioTriggered, true).any(),
        StateUpdateContext { Zone::Audio }.with (StateUpdateContext::keepsClean));
}

void PluginState::describe (ClassDescriptorBuilder<PluginState>& type)
{
    // The marks transient() and noDirty() apply to the member just above them, so a new member
    // must not come between such a pair. selectedSection has noDirty() alone and isn't transient.
    type.named (StoredNames::pluginState)
        .member (StoredNames::metaDataKey, &PluginState::metaData)
        .member ("time", &PluginState::time)
        .member ("crush", &PluginState::crush)
        .member ("filter", &PluginState::filter)
        .member ("pan", &PluginState::pan)
        .member ("reverb", &PluginState::reverb)
        .member ("volume", &PluginState::volume)
        .member ("delay", &PluginState::delay)
        .member ("width", &PluginState::width)
        .member ("noise", &PluginState::noise)
        .member ("drive", &PluginState::drive)
        .member ("dynamics", &PluginState::dynamics)
        .member ("liquid", &PluginState::liquid)
        .member ("oscilloscope", &PluginState::oscilloscope)
        .member ("shift", &PluginState::shift)
        .member ("limiter", &PluginState::limiter)
        .member ("pitch", &PluginState::pitch)
        .member ("moduleSlots", &PluginState::moduleSlots)
        .member ("userWaves", &PluginState::userWaves)
        .member ("waveSettings", &PluginState::waveSettings)
        .transient()
        .member ("showFilteredSidechain", &PluginState::showFilteredSidechain)
        .transient()
        .member ("midi", &PluginState::midi)
        .member ("midiTriggeringActive", &PluginState::midiTriggeringActive)
        .transient()
        .member ("fireWavesViaMidi", &PluginState::fireWavesViaMidi)
        .member ("triggerSmoothing", &PluginState::triggerSmoothing)
        .member ("triggerIndicator", &PluginState::triggerIndicator)
        .transient()
        .member ("audioTriggering", &PluginState::audioTriggering)
        .member ("mainVolume", &PluginState::mainVolume)
        .transient()
        .member ("masterMix", &PluginState::masterMix)
        .member ("selectedSection", &PluginState::selectedSection)
        .noDirty()
        .member ("inputMonitoring", &PluginState::inputMonitoring)
        .transient()
        .member ("useConstantBaseLatency", &PluginState::useConstantBaseLatency)
        .member ("bypassed", &PluginState::bypassed)
        .member ("autoSuspendLevel", &PluginState::autoSuspendLevel)
        .transient();
}
