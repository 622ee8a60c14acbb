/*
 * Makes old documents for the upgrade tests and checks the structure of upgraded ones.
 * makeFlatDocument gives a complete flat document with blank settings, and makeDocument one that
 * has a single setting at a given path. findFaults walks an upgraded tree from the root and
 * compares it with the two tables of types, where a type's members are written as text; each
 * member is checked in turn by the same function, down to the plain values. Faults are collected
 * as lines of text, so an empty result means that the tree agrees with the tables.
 */
#include "StoredDocument.h"

#include "definitions/StoredNames.h"
#include "upgrade/UpgradeToolkit.h"

#include <map>

using Node = ValueTreeAccessor;

// Calls make once for each item instead of copying one tree about, because a ValueTree can have
// only one parent.
static juce::ValueTree makeList (const char* name, int size,
                                 const std::function<juce::ValueTree()>& make)
{
    const auto list = Node::makeNode (StoredNames::listType, name);

    // The list is const, but a ValueTree is a handle to shared data, so the items added through
    // the temporary Node end up in the returned list.
    for (int i = 0; i < size; ++i)
        Node { list }.insertChild (-1, make());

    return list;
}

// The number of sections sets only how many waves there are, three for each section, and how many
// groups of LFO links. The 7800 parameters are 13 blocks of 600 in any case.
juce::ValueTree makeFlatDocument (int numSections)
{
    // These values have no id, so they are told apart by their position alone. Their order and
    // number are part of the format.
    const auto makeSwitch = [] { return Node::makeValueNode ({}, false); };
    const auto makeSwitches = [&] { return makeList ("", 3, makeSwitch); };
    const auto makeUserWave = [] {
        return Node::makeNode (
            "WaveUserStateModel", {},
            { makeWave ("waveStateModel"), Node::makeValueNode ("targetWave", -1) });
    };

    // The version is stored twice, in metaData and as a property of the root. A test that wants
    // another version replaces the property and leaves metaData as it is.
    return Node::makeNode (
               "PluginState", {},
               { Node::makeNode ("PluginStateMetaData", "metaData",
                                 { Node::makeValueNode ("version", "14"),
                                   Node::makeValueNode ("productName", "Tremlox"),
                                   Node::makeValueNode ("productVersion", "1.0") }),
                 makeList ("parameters", 7800, [] { return Node::makeValueNode ({}, 0.0f); }),
                 makeList ("waves", 3 * numSections, [] { return makeWave(); }),
                 makeList ("userWaves", 9, makeUserWave),
                 makeList ("linkLfos", numSections, makeSwitches),
                 makeList ("linkMixes", 10, makeSwitches),
                 makeList ("selectedWaveGroups", 10, [] { return Node::makeValueNode ({}, 0); }) })
        .setProperty (StoredNames::version, "14", nullptr);
}

// Meant for upgrade steps that need only one setting. The path must have at least one name; the
// last one becomes the value and those before it the elements around it.
Node makeDocument (int version, const juce::String& path, const juce::var& value)
{
    const auto names = juce::StringArray::fromTokens (path, "/", {});
    auto element = Node::makeValueNode (names[names.size() - 1], value);

    // Wraps from the inside out. For "pan/lfo/selectedWaveButton" the value goes into "lfo" and
    // that into "pan". A path of one name, such as "selectedSection", starts at -1 and skips the
    // loop, so the value lies directly in the root. An index such as the 0 in "bands/0" becomes
    // the id of an element.
    for (int i = names.size() - 2; i >= 0; --i)
        element = Node::makeNode ("Element", names[i], { element });

    return { Node::makeNode ("PluginState", {}, { element })
                 .setProperty ("version", juce::String (version), nullptr) };
}

// The members of each type in version "75"; "*" marks a list
static const std::map<juce::String, const char*> types {
    { "PluginState", "metaData PluginStateMetaData, time TimeState, crush CrushState, "
                     "filter FilterState, pan PanState, reverb ReverbState, volume VolumeState, "
                     "delay DelayState, width WidthState, noise NoiseState, drive DriveState, "
                     "dynamics DynamicsState, liquid LiquidState, oscilloscope OscilloscopeState, "
                     "shift ShiftState, limiter LimiterState, pitch PitchState, moduleSlots int*, "
                     "userWaves WaveUserStateModel*, midi MidiState, fireWavesViaMidi bool, "
                     "triggerSmoothing bool, audioTriggering AudioTriggerState, masterMix float, "
                     "selectedSection SectionId, useConstantBaseLatency bool, bypassed bool" },
    { "PluginStateMetaData", "version string, productName string, productVersion string" },
    { "BandSplitState", "lowFrequencyParameter float, lowSlope int, highFrequencyParameter float, "
                        "highSlope int, selectedBand int, soloSelectedBand bool" },
    { "SectionState", "lfo LfoState" },
    { "SectionEnvState", "lfo LfoState, envelopeFollower TremloxEnvelopeFollowerState" },
    { "LfoState", "wave WaveStateModel, selectedWaveButton SelectedWaveId, timingMode int, "
                  "triggerMode int, triggerSource int, length int, speed float, pitchOffset float, "
                  "smoothing float, oneShotEndPhase float" },
    { "TremloxEnvelopeFollowerState",
      "active bool, mode int, useSidechain bool, filterSetupIsFree bool, hpCutoff float, "
      "lpCutoff float, threshold float, amount float, depth int, attack float, hold float, "
      "release float, autoRelease bool, knee float, offset float, makeup float, autoMakeup bool" },
    { "WaveStateModel", "points Point*" },
    { "Point", "x int, y float, factor int" },
    { "SelectedWaveId", "group int, localIndex int" },
    { "SectionId", "modrixId int, localSectionIndex int" },
    { "WaveUserStateModel",
      "waveStateModel WaveStateModel, targetedWaveStatus TargetedWaveStatus" },
    { "TargetedWaveStatus", "modrixId int, localSectionIndex int, band int" },
    { "MidiState", "inDevice int, inChannel int" },
    { "AudioTriggerState", "active bool, useSidechain bool, hpCutoff float, lpCutoff float, "
                           "threshold float, detail float, delay float, algorithm int, "
                           "midiOutNote int" },
    { "TimeBandState", "mix float, time SectionState, delayTimeMax int, stepMode int" },
    { "CrushBandState", "mix float, bits SectionEnvState, decimate SectionEnvState, dither bool, "
                        "jitter float, damp bool, bitsDcOffset float, treble float" },
    { "FilterBandState", "mix float, cutoff SectionEnvState, stereoOffset float, "
                         "resonance SectionEnvState, safeResonance bool, drive float, "
                         "clippingCurve int, typeWithoutBypass int" },
    { "PanBandState",
      "mix float, pan SectionEnvState, panMode int, haasTime float, haasMix float" },
    { "ReverbBandState", "mix float, send SectionEnvState, volume SectionEnvState, "
                         "impulseResponseFile string, stretchFactor float, decayTime float, "
                         "gatedMode bool, delaySync int, delayTime float, width float, "
                         "clearTailAtZeroOutput bool" },
    { "VolumeBandState", "mix float, volume SectionState, gain float" },
    { "DelayBandState", "mix float, send SectionEnvState, volume SectionEnvState, "
                        "time SectionState, delayTimeCenter int, modulationIntensity float, "
                        "feedback float, feedbackLp float, feedbackHp float, pingPong bool, "
                        "stereoOffset float" },
    { "WidthBandState", "mix float, width SectionEnvState, gain float" },
    { "NoiseBandState", "mix float, file string, isMono bool, volume SectionEnvState, "
                        "pitch SectionEnvState, gain float, solo bool, hpCutoff float, "
                        "lpCutoff float" },
    { "DriveBandState", "mix float, drive SectionEnvState, style int, push float, grip float, "
                        "inputGain float, outputGain float, accent float, tone float" },
    { "DynamicsBandState", "mix float, dynamics SectionEnvState" },
    { "LiquidBandState", "mix float, center SectionEnvState, stereoOffset float, "
                         "feedback SectionEnvState, typeWithBypass int, mode int, "
                         "phaserStages int" },
    { "OscilloscopeBandState", "mix float, oscilloscope SectionState" },
    { "ShiftModrixBandState", "mix float, numStages int, antiAlias bool, shiftRange int, "
                              "shift SectionEnvState, spread float, feedback SectionEnvState, "
                              "delayTime float, delaySpread float, syncOnTrigger bool" },
    { "LimiterBandState", "mix float, limiter SectionState, threshold float, lookahead float, "
                          "release float, autoRelease bool, transientBoost int, "
                          "transientAttack float" },
    { "PitchBandState", "mix float, pitch SectionEnvState, formant SectionEnvState, "
                        "grainSizeWsola int, grainSizeCyclic float, linkFormant bool, "
                        "fillGaps float" },
};

// The type of a module's bands, and what it has beside the members of all modules
static const std::map<juce::String, juce::String> moduleTypes {
    { "TimeState", "TimeBandState*" },
    { "CrushState", "CrushBandState*" },
    { "FilterState", "FilterBandState*" },
    { "PanState", "PanBandState*" },
    { "ReverbState", "ReverbBandState*" },
    { "VolumeState", "VolumeBandState*, showSidechain bool" },
    { "DelayState", "DelayBandState*" },
    { "WidthState", "WidthBandState*" },
    { "NoiseState", "NoiseBandState*" },
    { "DriveState", "DriveBandState*" },
    { "DynamicsState", "DynamicsBandState*" },
    { "LiquidState", "LiquidBandState*" },
    { "OscilloscopeState", "OscilloscopeBandState*, viewMode int, showSidechain bool, gain float" },
    { "ShiftState", "ShiftModrixBandState*" },
    { "LimiterState", "LimiterBandState*" },
    { "PitchState", "PitchBandState*, mode int" },
};

// Compares one element with what the tables say of its type and calls itself for each member. The
// path serves only the messages.
static void check (const juce::ValueTree& element, const juce::String& type,
                   const juce::String& path, juce::StringArray& faults)
{
    // A missing member ends up here as well: the search for it gives an invalid tree, which has no
    // type at all. Returning at once avoids a string of further faults about members of an element
    // that is wrong anyway.
    if (! element.hasType (type))
    {
        faults.add (path + ": " + type + " expected, found " + element.getType().toString());
        return;
    }

    juce::String members;

    // The module's own text follows the word "bands", so it has to begin with the type of the
    // bands. For VolumeState this gives "bands VolumeBandState*, showSidechain bool". A type in
    // neither table, such as float or int, is a plain value, which needs the value property.
    if (const auto module = moduleTypes.find (type); module != moduleTypes.end())
        members = "VISIBLE bool, on bool, split BandSplitState, selectedWaveGroup int, "
                  "linkLfosInSections bool*, bands " +
                  module->second;
    else if (const auto record = types.find (type); record != types.end())
        members = record->second;
    else if (! element.hasProperty (StoredNames::value))
        faults.add (path + " has no value");

    // For a plain value the text is empty and gives no entries, so the next check also refuses a
    // value that has children.
    const auto memberList = juce::StringArray::fromTokens (members, ",", {});

    // Only the number is compared. If one member is missing while a foreign one takes its place,
    // the numbers agree, but the search below reports the missing one.
    if (memberList.size() != element.getNumChildren())
        faults.add (path + " has members that nobody reads");

    for (const auto& member : memberList)
    {
        // An entry such as " lowSlope int" is trimmed and split at its first space into the id and
        // the type.
        const auto key = member.trim().upToFirstOccurrenceOf (" ", false, false);
        const auto memberType = member.trim().fromFirstOccurrenceOf (" ", false, false);
        // Members are found by id, so their order in the tree doesn't matter.
        const auto child = element.getChildWithProperty (StoredNames::id, key);
        const auto childPath = path + "/" + key;

        // The star is taken off for the items, so "int*" expects a list whose items are of type
        // int. An empty list passes, as no length is known here, and faults of items carry the
        // path of the list without an index.
        if (! memberType.endsWith ("*"))
            check (child, memberType, childPath, faults);
        else if (! child.hasType (StoredNames::listType))
            faults.add (childPath + " is no list");
        else
            for (const auto& item : child)
                check (item, memberType.dropLastCharacters (1), childPath, faults);
    }
}

juce::StringArray findFaults (const juce::ValueTree& document)
{
    juce::StringArray faults;
    // The root's path is empty, so the paths in the messages begin with a slash, as in
    // "/time/bands".
    check (document, "PluginState", {}, faults);

    // The tables can't express the length of a list, so the three bands of each module are counted
    // separately. The pattern reaches the lists one level below the root, which is where the
    // modules have them.
    for (const auto& bands : ValueTreeAccessor { document }.find ("*/bands"))
        if (bands.node.getNumChildren() != 3)
            faults.add ("A module has other than three bands");

    return faults;
}
