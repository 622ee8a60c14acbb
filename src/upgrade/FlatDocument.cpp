/*
 * Takes a stored document from version 14 to 24, one function for each step, and changes the tree
 * in place. Up to version 23 the settings are numbers at fixed indices of one long list, in blocks
 * of 600, while waves and LFO links stand in lists of their own, numbered by section and band. The
 * steps must run in ascending order, since each expects the indices, option counts and section
 * numbers that the one before left. The last step lets ModuleBuilder walk through blocks and
 * sections together to build a tree of states, and then removes the flat lists.
 */
#include "upgrade/FlatDocument.h"

#include "definitions/StoredNames.h"
#include "upgrade/UpgradeToolkit.h"

namespace
{

// Module n starts at n * 600: the filter is the third module, so its entry 128 has the index 1800
// + 128 = 1928.
constexpr int blockSize = 600; // parameters of a module; the first block holds what all share
constexpr int volumeBlock = 3600;

// ---- Versions "14" to "18": the modules and choices that existed then ----

constexpr int filterTypes[] = { 1928, 1932, 1936 }; // one a band, as the following
// Entries 128 to 130 of the block at 600, one a band, which version 23 still uses for
// delayTimeMax.
constexpr int timeMaxOffsets[] = { 728, 729, 730 };

// The number stored for a choice depends on how many options there are, so the count has to go
// along with the index.
struct Choice
{
    // The index counts from the start that is passed along with a table, which is the start of the
    // list just for the global choices.
    int index, options;
};

constexpr Choice globalChoices[] = { { 4, 1 },   { 5, 17 },  { 12, 2 },  { 20, 13 },
                                     { 21, 2 },  { 24, 10 }, { 25, 10 }, { 26, 10 },
                                     { 27, 10 }, { 28, 10 }, { 29, 10 }, { 30, 10 },
                                     { 31, 10 }, { 32, 10 }, { 33, 10 }, { 34, 2 } };
constexpr Choice moduleChoices[] = { { 0, 3 }, { 5, 3 }, { 7, 3 }, { 8, 3 }, { 9, 2 } };
// Entry 3 is missing because the speed is a fraction and not a choice.
constexpr Choice lfoChoices[] = { { 0, 3 }, { 1, 3 }, { 2, 23 }, { 4, 110 } };
// Entry 1, the mode, is left out: its number of options differs between modules and comes from
// numEnvelopeModes.
constexpr Choice envelopeChoices[] = { { 0, 2 }, { 3, 2 }, { 4, 2 }, { 9, 3 }, { 13, 2 } };

struct OldModule
{
    int block, numSections;
    int numEnvelopeModes; // 0 without envelope followers
    std::initializer_list<Choice> bandChoices;
};

// Band choices are written out for all three bands, so 128, 132 and 136 are one setting with a
// stride of 4.
constexpr OldModule oldModules[] = {
    { 600, 1, 0, { { 128, 8 }, { 129, 8 }, { 130, 8 }, { 131, 2 }, { 132, 2 }, { 133, 2 } } },
    { 1800, 2, 2, { { 128, 21 }, { 132, 21 }, { 136, 21 } } },
    { 2400, 1, 1, { { 128, 5 }, { 132, 5 }, { 136, 5 } } },
    { 3600, 1, 1, { { 272, 2 }, { 296, 2 }, { 320, 2 } } }, // its envelope followers' make-up gain
    { 4800, 1, 2, {} },
};

/** A section that was added puts off the numbers of those behind it. It starts without waves and
    linked; the first one takes the place of a section that nothing used. */
void addSections (const Node& document, int first, int numAdded)
{
    const auto waves = document.getMember ("waves");
    const auto links = document.getMember ("linkLfos");

    // Runs numAdded + 1 times: with first 1 and numAdded 3, section 1 is replaced and 2, 3 and 4
    // are inserted, so the old section 2 becomes 5. It has to go upwards, or an element would be
    // inserted at an index that later insertions move.
    for (int section = first; section <= first + numAdded; ++section)
    {
        const auto put = [&] (const Node& list, int index, const juce::ValueTree& element) {
            if (section == first)
                list.setChildAt (index, element);
            else
                list.insertChild (index, element);
        };

        // Waves lie three to a section: replacing section 1 affects the waves 3 to 5, and
        // inserting 2 to 4 adds the waves 6 to 14.
        for (int band = 0; band < numBands; ++band)
            put (waves, numBands * section + band, makeWave());

        // A JUCE tree can have just one parent, so each link needs a node of its own.
        const auto makeLink = [] { return Node::makeValueNode ({}, true); };
        put (links, section,
             Node::makeNode (StoredNames::listType, {}, { makeLink(), makeLink(), makeLink() }));
    }
}

// ---- Version "23": where each setting of a state stands in the list ----

constexpr int fraction = 0, onOff = 1; // more options are a choice among so many

// Tells under which name an entry of the flat list lives on, and how its number is to be read.
struct Setting
{
    const char* name;
    int index, options;
};

constexpr Setting moduleSettings[] = { { "VISIBLE", 0, onOff }, { "on", 1, onOff } };
constexpr Setting splitSettings[] = { { "lowFrequencyParameter", 4, fraction },
                                      { "lowSlope", 5, 3 },
                                      { "highFrequencyParameter", 6, fraction },
                                      { "highSlope", 7, 3 },
                                      { "selectedBand", 8, 3 },
                                      { "soloSelectedBand", 9, onOff } };
// The five entries stand in the order that upgradeDocument15To16 gave them.
constexpr Setting lfoSettings[] = { { "timingMode", 0, 3 },
                                    { "triggerMode", 1, 3 },
                                    { "length", 2, 23 },
                                    { "speed", 3, fraction },
                                    { "selectedWaveButton", 4, 110 } };
// Entries 16 and 17 are not here because makeEnvelope reads them for the volume module alone.
constexpr Setting envelopeSettings[] = { { "active", 0, onOff },
                                         { "modeControl", 1, 2 },
                                         { "useSidechain", 3, onOff },
                                         { "filterSetupIsFree", 4, onOff },
                                         { "hpCutoff", 5, fraction },
                                         { "lpCutoff", 6, fraction },
                                         { "threshold", 7, fraction },
                                         { "amount", 8, fraction },
                                         { "depth", 9, 3 },
                                         { "attack", 10, fraction },
                                         { "hold", 11, fraction },
                                         { "release", 12, fraction },
                                         { "autoRelease", 13, onOff },
                                         { "offset", 15, fraction } };
// This table and the two after it are used with start 0, so their offsets are indices in the
// shared block.
constexpr Setting midiSettings[] = { { "inDevice", 4, 17 }, { "inChannel", 5, 17 } };
constexpr Setting audioTriggerSettings[] = {
    { "active", 49, onOff },         { "useSidechain", 50, onOff },   { "inputGain", 51, fraction },
    { "hpCutoff", 52, fraction },    { "lpCutoff", 53, fraction },    { "threshold", 54, fraction },
    { "sensitivity", 55, fraction }, { "minInterval", 56, fraction }, { "delay", 57, fraction },
    { "lookahead", 58, 4 },          { "algorithm", 59, 8 }
};
constexpr Setting globalSettings[] = { { "fireWavesViaMidi", 12, onOff },
                                       { "midiTriggerSmoothing", 34, onOff },
                                       { "masterMix", 14, fraction },
                                       { "selectedSection", 20, 17 } };

// A module as version 23 stored it. Its place in flatModules matters as much as its contents,
// because its block and section numbers follow from it.
struct FlatModule
{
    const char* name;
    bool hasEnvelopes;
    std::initializer_list<const char*> sections;
    // With a stride of 1, the delayTimeMax of Time takes 128 to 130 and its stepMode 131 to 133.
    // With 33, Crush keeps the settings of a band together, and its second band starts at 161.
    int bandStride; // from a band's settings to those of the next band
    std::initializer_list<Setting> bandSettings;
};

// The order is that of the blocks: Time at 600, Crush at 1200 and so on to Distortion at 6000. The
// sections add up in the same order: Time has 0, Crush 1 to 4 and Distortion 15 and 16, which are
// the numbers in the calls of addSections.
constexpr FlatModule flatModules[] = {
    { "Time", false, { "time" }, 1, { { "delayTimeMax", 128, 8 }, { "stepMode", 131, 2 } } },
    { "Crush",
      true,
      { "modulo", "bits", "decimate", "intensity" },
      33,
      { { "moduloDcOffset", 128, fraction },
        { "bitsDcOffset", 129, fraction },
        { "dither", 130, onOff },
        { "damp", 131, onOff },
        { "postGain", 132, fraction },
        { "lpCutoff", 133, fraction },
        { "jitter", 134, fraction } } },
    { "Filter", true, { "cutoff", "resonance" }, 4, { { "typeWithoutBypass", 128, 28 } } },
    { "Pan",
      true,
      { "pan" },
      4,
      { { "panMode", 128, 5 }, { "haasTime", 130, fraction }, { "haasMix", 131, fraction } } },
    { "Reverb", false, { "in", "out" }, 0, {} },
    { "Volume", true, { "volume" }, 1, { { "gain", 128, fraction } } },
    { "Delay", false, { "feed", "time" }, 0, {} },
    { "Width", true, { "width" }, 4, { { "gain", 129, fraction } } },
    { "Noise", true, { "noise" }, 0, {} },
    { "Distortion",
      true,
      { "drive", "intensity" },
      16,
      { { "algorithm", 128, 11 },
        { "thin", 129, fraction },
        { "dcOffset", 130, fraction },
        { "lpCutoff", 131, fraction },
        { "postGain", 143, fraction } } },
};

// The tables are arrays in some calls and initializer lists in others, hence the template. New
// values go to the end of the element, in the order of the table.
template <typename Settings>
void addSettings (const Node& element, const ParameterAccessor& parameters, int start,
                  const Settings& settings)
{
    for (const auto& [name, offset, options] : settings)
    {
        const auto index = start + offset;
        // A fraction is taken over as it is, a switch becomes a bool, and the rest becomes the
        // index of the option. Each branch makes a var because the conditional operator needs a
        // common type.
        const auto value = options == fraction ? juce::var (parameters.getValue (index))
                           : options == onOff  ? juce::var (parameters.getChoice (index, 2) == 1)
                                               : juce::var (parameters.getChoice (index, options));
        element.insertChild (-1, Node::makeValueNode (name, value));
    }
}

/** Builds the states of the modules out of the lists of a flat document. */
struct ModuleBuilder
{
    // Call it once for each entry of flatModules and in their order: it reads at block and
    // firstSection and moves both on at the end, so leaving out a module would shift all that
    // follow.
    void addModule (const FlatModule& module)
    {
        const juce::String title (module.name);
        const auto split = Node::makeNode ("BandSplitState", "split");
        // A ValueTree is a handle to shared data, so what is added through the temporary Node is
        // in split as well.
        addSettings ({ split }, parameters, block, splitSettings);

        std::vector<juce::ValueTree> bands;

        for (int band = 0; band < numBands; ++band)
            bands.push_back (makeBand (module, band));

        // Groups are counted from 0 and without the shared block: 600 / 600 - 1 gives 0 for Time.
        const auto group = "selectedWaveGroups/" + juce::String (block / blockSize - 1);
        const auto state = Node::makeNode (
            title + "State", title.toLowerCase(),
            { split, Node::makeValueNode ("selectedWaveGroup", document.getIntProperty (group)),
              Node::makeNode (StoredNames::listType, "bands", bands) });
        addSettings ({ state }, parameters, block, moduleSettings);
        document.insertChild (-1, state);

        block += blockSize;
        firstSection += int (module.sections.size());
    }

    juce::ValueTree makeBand (const FlatModule& module, int band) const
    {
        // The mixes follow the LFO settings, which take the entries 14 to 77 for up to four
        // sections, so the bands have 78, 79 and 80.
        const auto state = Node::makeNode (
            juce::String (module.name) + "BandState", {},
            { Node::makeValueNode ("mix", parameters.getValue (block + 78 + band)) });
        // The offsets in bandSettings are those of the first band; the stride moves the start for
        // the others.
        addSettings ({ state }, parameters, block + module.bandStride * band, module.bandSettings);

        for (size_t i = 0; i < module.sections.size(); ++i)
            Node { state }.insertChild (-1, makeSection (module, int (i), band));

        return state;
    }

    juce::ValueTree makeSection (const FlatModule& module, int index, int band) const
    {
        // Links and waves are numbered across all modules, but LFO and envelope settings from the
        // start of the block. So the former need section and the latter index.
        const auto section = firstSection + index;
        const auto isLinked = document.getBoolProperty ("linkLfos/" + juce::String (section) + "/" +
                                                        juce::String (band));
        const auto lfo = Node::makeNode ("LfoState", "lfo");
        // The 16 entries of a section hold three LFOs of five: band 2 of section 1 starts at 14 +
        // 16 + 10 = 40 in the block.
        addSettings ({ lfo }, parameters, block + 14 + 16 * index + 5 * band, lfoSettings);

        // When the list has too few waves, the LFO gets no wave member, and nothing is read past
        // the end.
        if (const auto wave = size_t (numBands * section + band); wave < waves.size())
            Node { lfo }.setMember ("wave", waves[wave].node);

        const auto state = Node::makeNode (module.hasEnvelopes ? "SectionEnvState" : "SectionState",
                                           module.sections.begin()[index],
                                           { Node::makeValueNode ("linkLfos", isLinked), lfo });
        // An envelope takes 24 entries and a section 72, so four sections fill 256 to 543 and stay
        // inside the block.
        if (module.hasEnvelopes)
            Node { state }.insertChild (-1, makeEnvelope (block + 256 + 72 * index + 24 * band));

        return state;
    }

    // The start is an index in the whole list. The block must still be that of the module being
    // built, as it decides whether make-up gain is read or set to 0 and off.
    juce::ValueTree makeEnvelope (int start) const
    {
        const auto isVolume = block == volumeBlock; // no other module had make-up gain
        const auto state = Node::makeNode (
            "TremloxEnvelopeFollowerState", "envelopeFollower",
            { Node::makeValueNode ("knee", 0.0f),
              Node::makeValueNode ("makeup", isVolume ? parameters.getValue (start + 17) : 0.0f),
              Node::makeValueNode ("autoMakeup",
                                   isVolume && parameters.getChoice (start + 16, 2) == 1) });
        addSettings ({ state }, parameters, start, envelopeSettings);
        return state;
    }

    // Must stay the first member: parameters and waves are initialized from it, in the order of
    // declaration.
    const Node& document;
    const ParameterAccessor parameters =
        document.getParameterAccessor (ParameterQuantification::legacy);
    const std::vector<Node> waves = document.find ("waves/*"); // three a section
    int block = blockSize; // where the parameters of the next module start
    int firstSection = 0;  // of the next module, among those of all modules
};
} // namespace

// The chosen index stays the same, but the options grow from 18 to 21, and the stored number
// depends on both.
void upgradeDocument14To15 (const ValueTreeAccessor& document)
{
    const auto parameters = document.getParameterAccessor (ParameterQuantification::legacy);

    for (const auto index : filterTypes)
        parameters.setChoice (index, parameters.getChoice (index, 18), 21);
}

void upgradeDocument15To16 (const ValueTreeAccessor& document)
{
    // An LFO's mode became two settings
    constexpr int timingModes[] = { 0, 1, 0, 1, 2, 0, 1 };
    // The old mode is the index into both tables: 4 gives timing 2 and trigger 1, while 5 gives
    // timing 0 and trigger 2.
    constexpr int triggerModes[] = { 0, 0, 1, 1, 1, 2, 2 };
    const auto parameters = document.getParameterAccessor (ParameterQuantification::legacy);

    for (const auto& module : oldModules)
        for (int section = 0; section < module.numSections; ++section)
            for (int band = numBands - 1; band >= 0; --band) // each moves up, so the last one first
            {
                const auto start = module.block + 14 + 16 * section;
                // An LFO grows from four entries to five, so band 2 moves from 8 to 10 and band 1
                // from 4 to 5. The new last entry of band 0 is 4, where the old mode of band 1
                // was, which is why band 1 has to be done before.
                const auto from = start + 4 * band;
                const auto to = start + 5 * band;

                // From the top down, because source and target overlap in band 0: 3 goes to 4,
                // then 2 to 3, then 1 to 2.
                for (int i = 3; i > 0; --i)
                    parameters.setValue (to + i + 1, parameters.getValue (from + i));

                // In band 0 the old mode and the new timing mode share an entry, so it is read
                // before that is written. The moves above begin at to + 2 and leave it alone.
                const auto mode = parameters.getChoice (from, 7);
                parameters.setChoice (to, lookUp (timingModes, mode), 3);
                parameters.setChoice (to + 1, lookUp (triggerModes, mode), 3);
            }
}

void upgradeDocument16To17 (const ValueTreeAccessor& document)
{
    // The position is the old choice and the value the new one: 1 becomes 5 and 4 becomes 1, while
    // 0 stays.
    constexpr int newOrder[] = { 0, 5, 6, 7, 1, 2, 3, 4 };
    const auto parameters = document.getParameterAccessor (ParameterQuantification::legacy);

    for (const auto index : timeMaxOffsets)
        parameters.setChoice (index, lookUp (newOrder, parameters.getChoice (index, 8)), 8);
}

void upgradeDocument17To18 (const ValueTreeAccessor& document)
{
    // Choices are written in the way of the host parameters
    const auto before = document.getParameterAccessor (ParameterQuantification::legacy);
    // Both accessors work on the same list, so an entry may be rewritten just once: a second pass
    // would read the new form as if it were the old one.
    const auto after = document.getParameterAccessor (ParameterQuantification::cubase);

    const auto rewrite = [&] (int start, const auto& choices) {
        for (const auto& [index, options] : choices)
            after.setChoice (start + index, before.getChoice (start + index, options), options);
    };

    rewrite (0, globalChoices);

    for (const auto& module : oldModules)
    {
        rewrite (module.block, moduleChoices);
        rewrite (module.block, module.bandChoices);

        for (int section = 0; section < module.numSections; ++section)
            for (int band = 0; band < numBands; ++band)
            {
                rewrite (module.block + 14 + 16 * section + 5 * band, lfoChoices);

                if (module.numEnvelopeModes > 0)
                {
                    const auto envelope = module.block + 256 + 72 * section + 24 * band;
                    rewrite (envelope, envelopeChoices);
                    // The mode has one option in some modules and two in others, so its table is
                    // made on the spot.
                    rewrite (envelope,
                             std::initializer_list<Choice> { { 1, module.numEnvelopeModes } });
                }
            }
    }
}

void upgradeDocument18To19 (const ValueTreeAccessor& document)
{
    // Types 5 and 6 change places, 10 to 17 move up by 2 and 18 to 20 by 6, which makes room for
    // new types between them.
    constexpr int newTypes[] = { 0,  1,  2,  3,  4,  6,  5,  7,  8,  9, 12,
                                 13, 14, 15, 16, 17, 18, 19, 24, 25, 26 };
    const auto parameters = document.getParameterAccessor (ParameterQuantification::cubase);

    for (const auto index : filterTypes)
        parameters.setChoice (index, lookUp (newTypes, parameters.getChoice (index, 21)), 28);
}

void upgradeDocument19To20 (const ValueTreeAccessor& document)
{
    // Hidden, off or on became two switches: shown, and on
    const auto parameters = document.getParameterAccessor (ParameterQuantification::cubase);

    // Starts at 1 because block 0 holds the shared settings and no module state.
    for (int module = 1; module <= 10; ++module)
    {
        const auto start = module * blockSize;
        // Has to be read first, as the shown switch takes over its entry. State 1 becomes shown
        // but not on.
        const auto state = parameters.getChoice (start, 3);
        parameters.setChoice (start, state != 0, 2);
        parameters.setChoice (start + 1, state == 2, 2);
    }
}

void upgradeDocument20To21 (const ValueTreeAccessor& document)
{
    addSections (document, 1, 3); // Crush

    // Three inserted sections push later waves back by nine: target 6, the first wave of section
    // 2, becomes 15. Targets below 6 keep their numbers.
    for (const auto& target : document.find ("userWaves/*/targetWave"))
        if (const auto wave = target.getIntProperty(); wave >= 6)
            target.setProperty ({}, wave + 9);
}

void upgradeDocument21To22 (const ValueTreeAccessor& document)
{
    // Block 2 has separate switches for shown and on since upgradeDocument19To20, so this step
    // must come after it.
    const auto parameters = document.getParameterAccessor (ParameterQuantification::cubase);
    parameters.setValue (1200, 0.0f); // Crush starts hidden
    parameters.setValue (1201, 0.0f); // and off
}

void upgradeDocument22To23 (const ValueTreeAccessor& document)
{
    // Replaces the waves 45 to 47 and inserts 48 to 50.
    addSections (document, 15, 1); // Distortion
}

void upgradeDocument23To24 (const ValueTreeAccessor& document)
{
    // The builder keeps reading from the flat lists while modules are added, so these must stay in
    // the document until the end.
    ModuleBuilder builder { document };

    for (const auto& module : flatModules)
        builder.addModule (module);

    // The path leads into the state that the builder has just added for Noise.
    for (const auto& band : document.find ("noise/bands/*"))
    {
        band.insertChild (-1, Node::makeValueNode ("file", ""));
        band.insertChild (-1, Node::makeValueNode ("noiseLevel", 0.0f));
    }

    const auto& parameters = builder.parameters;
    const auto slots = Node::makeNode (StoredNames::listType, "moduleSlots");
    const auto midi = Node::makeNode ("MidiState", "midi");
    const auto audioTriggering = Node::makeNode ("AudioTriggeringState", "audioTriggering");

    // The entries 24 to 33 hold one choice among ten for each slot.
    for (int slot = 0; slot < 10; ++slot)
        Node { slots }.insertChild (-1,
                                    Node::makeValueNode ({}, parameters.getChoice (24 + slot, 10)));

    addSettings ({ midi }, parameters, 0, midiSettings);
    addSettings ({ audioTriggering }, parameters, 0, audioTriggerSettings);

    for (const auto& state : { slots, midi, audioTriggering })
        document.insertChild (-1, state);

    // These become members of the document itself, without a state around them.
    addSettings (document, parameters, 0, globalSettings);

    // Comes last because the global settings, too, are read from the parameter list.
    for (const auto* list : { "parameters", "waves", "linkLfos", "linkMixes", "selectedWaveGroups",
                              "noises", "reverbs" })
        document.removeMember (list);
}
