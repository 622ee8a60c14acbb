/*
 * Keeps the LFO settings of a section equal in its bands by listening to them and copying each
 * change across. The constructor makes one SectionLink for each section with an LFO, and the link
 * registers itself on the settings of every band and on the section's switch. A changed setting
 * goes through stateChanged to copyToOthers. A changed switch goes to followSwitch, which enables
 * or disables the host parameters and then spreads the selected band's values. Copies carry the
 * derived flag, by which stateChanged knows not to copy them again.
 */
#include "pluginstate/BandLinking.h"

#include "statemodel/DawParameter.h"

#include <algorithm>

struct BandLinking::SectionLink : AbstractBroadcaster<StateModelListener>::Listener
{
    using Group = std::array<StateModel*, numOptions<Defs::Band>>; // one setting, by band

    // The switch is dereferenced at once, and getLinkLfosInSection gives null for an index without
    // a section, so the section has to come from the module's own config.
    SectionLink (PluginState& s, SectionId section, const DawParameterUpdateFactory* parameters)
        : state (s),
          modrixId (section.modrixId),
          isOn (*state.getModrix (modrixId).getLinkLfosInSection (section.localSectionIndex))
    {
        // The loops run by band and then by setting, but the table is stored the other way round:
        // groups[3][1] is the length in the band of index 1.
        for (size_t band = 0; band < numOptions<Defs::Band>; ++band)
        {
            auto& lfo = state.getSectionState (section, Defs::Band (band)).lfo;
            size_t group = 0;

            // The place in this list is the index into groups, so its size has to match that
            // array: a seventh setting here would be written past its end.
            for (StateModel* setting : std::initializer_list<StateModel*> {
                     &lfo.timingMode, &lfo.triggerMode, &lfo.triggerSource, &lfo.length, &lfo.speed,
                     &lfo.pitchOffset })
            {
                groups[group++][band] = setting;
                setting->addListener (*this);

                // The mid band's parameter stays enabled, so that the host keeps one to automate
                // while the bands are linked. Settings for which no parameter is found are left
                // out.
                if (parameters != nullptr && Defs::Band (band) != Defs::Band::Mid)
                    if (auto* parameter = parameters->findParameter (*setting))
                    {
                        parameter->enabled = ! isOn.value;
                        outerParameters.push_back (parameter);
                    }
            }
        }

        isOn.addListener (*this);
    }

    void stateChanged (StateUpdateContext context, StateModel& changed) override
    {
        // A drag that began while they were linked may end after a load has parted them
        const auto reachesOthers = isOn.value || context.kind == UpdateKind::GestureEnds;

        // The switch is handled whatever the zone and flags are. A setting has to pass all three
        // tests. Without the one for derived, a copy reported here would be spread once more.
        if (&changed == &isOn)
            followSwitch (context);
        else if (reachesOthers && ! context.has (StateUpdateContext::derived) && isOwn (context))
            for (const auto& group : groups)
                if (std::find (group.begin(), group.end(), &changed) != group.end())
                    copyToOthers (group, changed, context);
    }

    /** Each side copies its own changes. Those of the host arrive at the audio side. */
    bool isOwn (StateUpdateContext context) const
    {
        return context.zone == isOn.zone ||
               (context.zone == Zone::Host && isOn.zone == Zone::Audio);
    }

    static void copyToOthers (const Group& group, const StateModel& changed,
                              StateUpdateContext context)
    {
        // For these kinds the other bands are only informed of the event. For any other kind they
        // take the changed value.
        const auto isGesture = context.kind == UpdateKind::GestureBegins ||
                               context.kind == UpdateKind::GestureEnds ||
                               context.kind == UpdateKind::WaveDragBegins;
        context = context.with (StateUpdateContext::derived);

        for (auto* other : group)
        {
            if (other == &changed)
                continue;
            if (isGesture)
                other->inform (context);
            else
                other->setFrom (changed, context);
        }
    }

    void followSwitch (StateUpdateContext context)
    {
        for (auto* parameter : outerParameters)
        {
            // The exchange gives the former state, so the host hears of a value only at the step
            // from linked to unlinked. If the switch is reported off twice, the second time finds
            // wasEnabled true and sends nothing.
            const auto wasEnabled = parameter->enabled.exchange (! isOn.value);

            // Of a load the host hears later: the bands' values come after the switch
            if (! isOn.value && ! wasEnabled && context.zone != Zone::Load)
                parameter->handleStateChange ({ Zone::User }, parameter->getBoundValue());
        }

        // Falls back to the mid band when the selected one is switched off, so that the settings
        // of a band that isn't there don't overwrite the others.
        const auto selected = size_t (state.getModrix (modrixId).split.getEffectiveSelectedBand());

        // Tests for the own zone alone: the exception that isOwn makes for the host doesn't hold
        // for the switch.
        if (isOn.value && context.zone == isOn.zone)
            for (const auto& group : groups)
                copyToOthers (group, *group[selected], { isOn.zone });
    }

    // The link refers into this state through isOn and groups as well, so the state has to outlive
    // it.
    PluginState& state;
    const ModrixId modrixId;
    BoolState& isOn;
    std::array<Group, 6> groups;
    // Stays empty without a parameter factory, and followSwitch then has no host parameter to
    // update.
    std::vector<DawParameter*> outerParameters; // of the low and the high band
};

BandLinking::BandLinking (PluginState& state, const DawParameterUpdateFactory* parameters)
{
    // Links are held by pointer because each has registered itself as a listener and has to stay
    // where it is.
    for (auto id : modrixOrder)
        for (const auto& section : getModrixConfig (id).sections)
            if (! section.analogEnvelope) // no LFO plays there
                links.push_back (std::make_unique<SectionLink> (
                    state, SectionId { id, section.localSectionIndex }, parameters));
}

// Defined here because SectionLink is incomplete in the header, where the vector's pointers
// couldn't be destroyed.
BandLinking::~BandLinking() = default;
