/*
 * Builds the host's parameter list and moves values between it and a state tree. addAll appends to
 * the processor from front to back, and numAdded is both the count so far and the index of the
 * next entry, so any step that adds one entry more or less shifts what follows. The static
 * functions work later, on any tree of the same shape: they find the value behind a parameter by
 * its number in the visit of the tree.
 */
#include "product/DawParameterHandler.h"

#include "definitions/FixedTexts.h"
#include "definitions/ProductInfo.h"
#include "pluginstate/BandLinking.h"
#include "pluginstate/WaveButtons.h"

void DawParameterHandler::addAll()
{
    // The opening block takes 16 entries: two placeholders, Bypass at index 2, Master Mix at index
    // 3 and twelve placeholders. The first module's header therefore starts at index 16.
    addPlaceholders (2);
    addParameter ("Bypass", audioState.bypassed);
    addParameter ("Master Mix", audioState.masterMix);
    addPlaceholders (12);

    // In the order in which the modules have come into being
    constexpr ModrixId ids[] = { ModrixId::Time,     ModrixId::Drive,  ModrixId::Noise,
                                 ModrixId::Filter,   ModrixId::Liquid, ModrixId::Crush,
                                 ModrixId::Volume,   ModrixId::Pan,    ModrixId::Width,
                                 ModrixId::Dynamics, ModrixId::Reverb, ModrixId::Pitch };
    // A module that is added to modrixOrder but not to this list stops the build here. It belongs
    // at the end of the list, as a place further up would move the indices of those behind it.
    static_assert (std::size (ids) == std::size (modrixOrder) - 1,
                   "Only the oscilloscope has none");

    for (auto id : ids)
    {
        const auto& config = getModrixConfig (id);

        // The section goes in without a header, right behind the padding with which finish has
        // closed the module before.
        if (id == ModrixId::Reverb) // a late addition to the Noise module stands before it
            addSection (getModrixConfig (ModrixId::Noise), 1);

        addHeader (config);
        // Noise stops after its first section, since its second one is added just before Reverb.
        // Adding it here as well would list it twice.
        for (int i = 0; i < (id == ModrixId::Noise ? 1 : int (config.sections.size())); ++i)
            addSection (config, i);
        finish (config);
    }

    // The list has to fit into parameterCount, the number for which Instance sizes its update
    // factories. If nothing is left, the count is 0 and no placeholder is added.
    addPlaceholders (ProductInfo::parameterCount - numAdded);
}

/** Calls visit (parameter, value) for each value of the tree that a parameter stands for. */
template <typename Visit>
static void forEachParameter (PluginState& state, const DawParameterUpdateFactory& hostValues,
                              Visit visit)
{
    int id = 0; // models are numbered in the order of the visit

    visitTree (state, [&] (StateModel& model, const VariableDescriptor*, StateModel*) {
        // The number goes up for models without a parameter too. Skipping one would give the
        // values behind it to the wrong parameters.
        if (const auto found = hostValues.parameters.find (id++);
            found != hostValues.parameters.end())
            visit (*found->second, model);
    });
}

// The state is only read. The cast to a reference would throw for a model that is no ValueAdapter,
// but addParameter connects nothing else.
void DawParameterHandler::setDefaults (PluginState& state,
                                       const DawParameterUpdateFactory& hostValues)
{
    forEachParameter (state, hostValues, [] (DawParameter& parameter, StateModel& value) {
        parameter.defaultValue = dynamic_cast<ValueAdapter&> (value).getNormalisedValue();
    });
}

void DawParameterHandler::addWaitingValues (PluginState& copy,
                                            const DawParameterUpdateFactory& hostValues)
{
    // The bound value is what the tree has been given so far, so a difference means that the
    // host's last value is still on its way.
    const auto waits = [] (const DawParameter& parameter) {
        return parameter.enabled && parameter.getValue() != parameter.getBoundValue();
    };

    // Mostly a shortcut: with nothing waiting, the copy stays as it is, and neither the links are
    // made nor the tree is visited.
    if (std::none_of (hostValues.parameters.begin(), hostValues.parameters.end(),
                      [&] (const auto& entry) { return waits (*entry.second); }))
        return;

    // With what the audio side would make of them
    const BandLinking linking (copy);
    // Both links have to be in place before the first value is written and stay until the visit is
    // over, so that a written value can change others in the copy as well.
    const auto waveButtonLinks = linkWaveButtons (copy);

    forEachParameter (copy, hostValues, [&] (DawParameter& parameter, StateModel& value) {
        if (waits (parameter))
            parameter.writeTo (dynamic_cast<ValueAdapter&> (value));
    });
}

// The parameter is connected before the processor gets it, so the host never meets one without its
// value. The index it ends up with is numAdded before the increment.
void DawParameterHandler::addParameter (const juce::String& name, ValueAdapter& value)
{
    auto* const parameter = new DawParameter (name, hostValues);
    parameter->connectWith (ParameterQuantification::cubase, value, &messageUpdates);
    processor.addParameter (parameter);
    ++numAdded;
}

// Placeholders are never connected with a value and can't be automated, but they take an index
// like any other entry. A count of zero or less adds nothing.
void DawParameterHandler::addPlaceholders (int count)
{
    static const juce::String name = reservedParameterName; // one text for all

    for (int i = 0; i < count; ++i)
    {
        auto* const placeholder = new DawParameter (name, hostValues);
        placeholder->automatable = false;
        processor.addParameter (placeholder);
        ++numAdded;
    }
}

// The second remainder keeps a full group from getting another one: with n = 4, 18 entries get (4
// - 2) % 4 = 2 more, while 16 get (4 - 0) % 4 = 0.
void DawParameterHandler::fillUpToMultipleOf (int n) { addPlaceholders ((n - numAdded % n) % n); }

// Starts at a multiple of four. The switch is named after className, the other entries after name;
// the two can differ.
void DawParameterHandler::addHeader (const ModrixConfig& config)
{
    auto& modrix = audioState.getModrix (config.modrixId);
    const juce::String name = config.name;

    fillUpToMultipleOf (4);
    addParameter (juce::String (config.className) + " On", modrix.on);
    for (int band = 0; band < numOptions<Defs::Band>; ++band)
        addParameter (name + " " + bandNames[band] + " Mix", modrix.getBand (band)->mix);
    addParameter (name + " Low Split", modrix.split.lowFrequencyParameter);
    addParameter (name + " High Split", modrix.split.highFrequencyParameter);
    addPlaceholders (2);
}

void DawParameterHandler::addSection (const ModrixConfig& config, int index)
{
    const auto& section = config.sections.begin()[index];
    auto& modrix = audioState.getModrix (config.modrixId);
    // Kept for finish, which reserves as much room again as the last section has taken.
    sectionStart = numAdded;

    for (int band = 0; band < numOptions<Defs::Band>; ++band)
    {
        auto& sectionState = *modrix.getBand (band)->sections[size_t (index)];
        const auto prefix =
            juce::String (config.name) + " " + section.parameterPrefix + bandNames[band] + " ";

        // Both branches take eight entries, five parameters with three placeholders or eight
        // placeholders, so what follows in the band stands at the same distance from its start.
        if (config.hostParameters == HostParameters::All)
        {
            auto& lfo = sectionState.lfo;
            addParameter (prefix + "Length", lfo.length);
            addParameter (prefix + "Speed", lfo.speed);
            addParameter (prefix + "Wave", lfo.automatedWaveButton);
            addParameter (prefix + "Smooth", lfo.smoothing);
            addParameter (prefix + "Timing Mode", lfo.timingMode);
            addPlaceholders (3);
        }
        else
            addPlaceholders (8);

        // Takes 10 entries without the optional ones and 14 with all of them: two for the filter,
        // one for Shift and one for Makeup.
        if (section.hasEnvelopeFollower)
        {
            auto& follower = *sectionState.getEnvelopeFollower();
            const auto envelope = prefix + "Env ";

            addParameter (envelope + "Active", follower.active);
            addPlaceholders (1);
            if (section.envelopeFilter)
            {
                addParameter (envelope + "HP", follower.hpCutoff);
                addParameter (envelope + "LP", follower.lpCutoff);
            }
            addParameter (envelope + "Threshold", follower.threshold);
            addParameter (envelope + "Amount", follower.amount);
            addParameter (envelope + "Depth", follower.depth);
            addParameter (envelope + "Attack", follower.attack);
            addParameter (envelope + "Hold", follower.hold);
            addParameter (envelope + "Release", follower.release);
            if (section.envelopeShift)
                addParameter (envelope + "Shift", follower.offset);
            if (section.analogEnvelope)
                addParameter (envelope + "Makeup ", follower.makeup); // hosts know it by this name
            addPlaceholders (2);
        }

        // Matters when just one of Shift and Makeup exists: the band then has 8 + 11 = 19 entries,
        // and if it began at an even index, one placeholder makes it 20.
        fillUpToMultipleOf (2);
    }
}

void DawParameterHandler::finish (const ModrixConfig& config)
{
    // The difference is worked out before the call, so the placeholders don't count themselves. It
    // covers the last section with all its bands: one that took 60 entries gets 60 more behind it.
    addPlaceholders (numAdded - sectionStart); // for another section
    addPlaceholders (8);

    for (int band = 0; band < numOptions<Defs::Band>; ++band)
    {
        auto& bandState = *audioState.getModrix (config.modrixId).getBand (band);

        // The config names members of the band's state. Each has to exist there and be a
        // ValueAdapter, as the result of findMember is used without a check and the cast throws on
        // another type.
        for (const auto& parameter : config.parameters)
            addParameter (juce::String (config.name) + " " + bandNames[band] + " " +
                              parameter.label,
                          dynamic_cast<ValueAdapter&> (*bandState.findMember (parameter.member)));

        // Inside the loop, so that each band has the same number of spare entries right behind its
        // own parameters.
        addPlaceholders (config.placeholdersPerBand);
    }

    addPlaceholders (config.placeholders);
    addPlaceholders (8);
    fillUpToMultipleOf (4);
}
