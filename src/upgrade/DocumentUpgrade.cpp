/*
 * Brings a stored document up to the current version, in place. upgradeDocument checks the
 * version, cuts surplus bands and then walks one table of steps, skipping those that start from an
 * older version than the document's. Each step names a path and the changes for the elements found
 * there; a change is a closure from one of the small factories or a function of its own. Later
 * steps build on the names, numbers and shapes that earlier ones left, so the order of the table
 * is part of its meaning. The version is written last, when all steps have run.
 */
#include "pluginstate/OldDocuments.h"

#include "definitions/DefaultStates.h"
#include "definitions/Defs.h"
#include "definitions/StoredNames.h"
#include "upgrade/FlatDocument.h"
#include "upgrade/ModuleMoves.h"
#include "upgrade/UpgradeToolkit.h"

#include <functional>
#include <set>

namespace
{

/** What happens to one element. */
using Change = std::function<void (Node&)>;

// Several steps may start from the same version; they run in the order of the table, each with its
// own path. The empty path stands for the document itself.
struct Step
{
    int from;          // the version that it brings to the next one
    const char* where; // the path to the elements that change
    std::vector<Change> changes;
};

// ---- Changes that need no more than a name or a value ----

Change add (const char* name, const juce::var& value)
{
    // This makes a new child and does not look for an old one of that name. Where one may exist,
    // it has to be removed first, as step 70 does with delayTime. The closure keeps the pointer to
    // the name, not a copy of the text, so names must be literals or live as long as the table.
    return [=] (Node& node) { node.insertChild (-1, Node::makeValueNode (name, value)); };
}

Change set (const char* name, const juce::var& value)
{
    // The name may be a path below the element, such as "volume/envelopeFollower/amount". An empty
    // name sets the element's own value, as for the entries of linkLfosInSections, which have no
    // names.
    return [=] (Node& node) { node.setProperty (name, value); };
}

Change rename (const char* from, const char* to)
{
    // Changes that follow in the same list must use the new name: step 49 renames postGain to
    // soften and then sets soften.
    return [=] (Node& node) { node.getMember (from).setId (to); };
}

Change remove (const char* name)
{
    return [=] (Node& node) { node.removeMember (name); };
}

Change retype (const char* type)
{
    return [=] (Node& node) { node.setType (type); };
}

Change mapInt (const char* name, int (*map) (int))
{
    // The map is a plain function pointer, so a lambda in the table cannot capture anything. In
    // step 37 the target wave 4 becomes 43, which upgradeTargetWave later reads, with three bands,
    // as section 14 (drive) and band 1, while 17 becomes 14.
    return [=] (Node& node) { node.setProperty (name, map (node.getIntProperty (name))); };
}

Change mapFloat (const char* name, float (*map) (float))
{
    return [=] (Node& node) { node.setProperty (name, map (node.getFloatProperty (name))); };
}

/** Sound files that were given other names. */
Change renameFiles (std::initializer_list<std::pair<const char*, const char*>> names)
{
    // The vector is needed because the array behind an initializer_list is gone when renameFiles
    // returns, long before the change runs.
    return [names = std::vector (names)] (Node& band) {
        // Read once, before the loop, so that names do not chain within one list: with a to b and
        // b to c, a file a ends as b. A file that was renamed repeatedly gets there through
        // successive steps.
        const auto file = band.getStringProperty ("impulseResponseFile");

        for (const auto& [from, to] : names)
            if (file == from)
                band.setProperty ("impulseResponseFile", to);
    };
}

/** Three bands alike; they take the place of those that the module had. */
Change setBands (juce::ValueTree (*makeBand)())
{
    return [=] (Node& module) {
        // makeBand is called three times because a ValueTree is a shared handle and can have only
        // one parent; one tree could not stand in the list three times.
        module.setMember ("bands", Node::makeNode (StoredNames::listType, "bands",
                                                   { makeBand(), makeBand(), makeBand() }));
    };
}

/** A module that is hidden until the user adds it to the chain. */
Change addModule (const char* type, const char* name, int numSections)
{
    return [=] (Node& document) {
        // Steps that fill the new module must come after this one, since their paths are looked up
        // only when their turn comes.
        document.insertChild (-1, DefaultStates::module (type, name, numSections));
    };
}

Change addSlot (ModrixId module)
{
    // The enumerator's number goes into the document, so renumbering ModrixId would change the
    // meaning of stored slots.
    return [=] (Node& slots) { slots.insertChild (-1, Node::makeValueNode ({}, int (module))); };
}

// ---- The sections of versions "38" to "42", in the order in which documents numbered them ----

struct Section
{
    // The first two members are the new way to name a section, the last two are where its state
    // lies in the tree.
    ModrixId modrixId;
    int localSectionIndex;
    const char *module, *name;
};

// The position in this array is the stored number, so entries must not move or go, not even crush
// intensity, which a later version dropped: 5 is the filter's resonance only while that entry is
// there. The sections of a module stand together and start at index 0, as
// collectLinkLfosInSections needs.
constexpr Section sections[] = {
    { ModrixId::Time, 0, "time", "time" },       { ModrixId::Crush, 0, "crush", "bits" },
    { ModrixId::Crush, 1, "crush", "decimate" }, { ModrixId::Crush, 2, "crush", "intensity" },
    { ModrixId::Filter, 0, "filter", "cutoff" }, { ModrixId::Filter, 1, "filter", "resonance" },
    { ModrixId::Pan, 0, "pan", "pan" },          { ModrixId::Reverb, 0, "reverb", "in" },
    { ModrixId::Reverb, 1, "reverb", "out" },    { ModrixId::Volume, 0, "volume", "volume" },
    { ModrixId::Delay, 0, "delay", "feed" },     { ModrixId::Delay, 1, "delay", "time" },
    { ModrixId::Width, 0, "width", "width" },    { ModrixId::Noise, 0, "noise", "volume" },
    { ModrixId::Drive, 0, "drive", "drive" },    { ModrixId::Dynamics, 0, "dynamics", "dynamics" },
};

/** The links between the LFOs of the bands: one for a section, no longer one for each band. */
void collectLinkLfosInSections (Node& document)
{
    // This reads the linkLfos of each band, which a later step from the same version removes, so
    // the two must not change places.
    for (const auto& section : sections)
    {
        const auto module = document.getMember (section.module);
        const auto bands = module.find ("bands/*");
        // The size is checked because all_of is true for an empty list: a module without bands
        // would count as linked. One band that is not linked makes the whole section unlinked.
        const auto isLinked = bands.size() == numBands &&
                              std::all_of (bands.begin(), bands.end(), [&] (const auto& band) {
                                  return band.getMember (section.name).getBoolProperty ("linkLfos");
                              });
        // The first section of a module starts the list and the others append to it, so a place in
        // the list equals the localSectionIndex. Step 53 relies on this when it sets entry 0 for
        // dynamics.
        if (section.localSectionIndex == 0)
            module.setMember ("linkLfosInSections", Node::makeNode (StoredNames::listType, {}));

        module.getMember ("linkLfosInSections")
            .insertChild (-1, Node::makeValueNode ({}, isLinked));
    }
}

const Section* findSection (int number)
{
    // Numbers outside the table give null, and each caller has its own substitute: 15 is dynamics,
    // 16 and -1 are nothing.
    return juce::isPositiveAndBelow (number, std::size (sections)) ? &sections[number] : nullptr;
}

void upgradeSelectedSection (Node& document)
{
    // The number is read before the member of the same name is replaced by a tree. 5 becomes the
    // filter's id with index 1; a number without a section becomes 0 and 0.
    const auto* section = findSection (document.getIntProperty ("selectedSection"));
    document.setMember (
        "selectedSection",
        Node::makeNode ("SectionId", {},
                        { Node::makeValueNode ("modrixId", section ? int (section->modrixId) : 0),
                          Node::makeValueNode ("localSectionIndex",
                                               section ? section->localSectionIndex : 0) }));
}

void upgradeTargetWave (Node& userWave)
{
    const auto wave = userWave.getIntProperty ("targetWave");
    // The old number is section times bands plus band: with three bands, 17 is section 5, the
    // filter's resonance, in band 2. Negative numbers need their own test, since -1 / 3 is 0 in
    // C++ and would pick the first section. Without a section the index is -1 and the band 1.
    const auto* section = wave < 0 ? nullptr : findSection (wave / numBands);
    userWave.setMember (
        "targetWave",
        Node::makeNode (
            "SectionBandId", {},
            { Node::makeValueNode ("modrixId", section ? int (section->modrixId) : 0),
              Node::makeValueNode ("localSectionIndex", section ? section->localSectionIndex : -1),
              Node::makeValueNode ("band", section ? wave % numBands : 1) }));
}

void upgradeSelectedWaveButton (Node& lfo)
{
    // 0 is none, the others count from 1, nine a group
    const auto button = lfo.getIntProperty ("selectedWaveButton");
    // 9 becomes group 0 with index 8, 10 becomes group 1 with index 0, and 0 becomes group -1.
    // Documents that came through step 38 bring no number above 9, as that step set those to 0.
    lfo.setMember ("selectedWaveButton",
                   Node::makeNode (
                       "SelectedWaveId", {},
                       { Node::makeValueNode ("group", button == 0 ? -1 : (button - 1) / 9),
                         Node::makeValueNode ("localIndex", button == 0 ? 0 : (button - 1) % 9) }));
}

/** Crush lost its third section. */
void leaveCrushIntensity (Node& section)
{
    // This serves both selectedSection and the target of a user wave, as step 40 gave both these
    // two members. They fall back to the first section of Crush, and the band of a target stays as
    // it is.
    if (section.getIntProperty ("modrixId") == int (ModrixId::Crush) &&
        section.getIntProperty ("localSectionIndex") == 2)
        section.setProperty ("localSectionIndex", 0);
}

// ---- Changes of single modules ----

// Sound files under the names of these versions, whatever they are called today
constexpr const char* noNoise = "1 NOISE/1 Basic/0 Off 0.generated";
constexpr const char* whiteNoise = "1 NOISE/1 Basic/1 White Noise 110.generated";
constexpr const char* noReverb = "01 HALL/00 Standard/00 Off 0.generated";

/** The noises of the factory got folders and other names. */
void upgradeNoiseFile (Node& band)
{
    // " - " becomes a folder: "A - B Hum 60.wav" turns into "A/B Hum 60.wav" here and into "A/B
    // Hum 0.wav" below, where all that follows the last " Hum" is replaced.
    auto file = band.getStringProperty ("file").replace (" - ", "/");

    if (file.contains (" Hum"))
        file = file.upToLastOccurrenceOf (" Hum", true, false) + " 0.wav";

    // White noise whose envelope follower is in mode 1 with an amount of exactly 0 becomes the Off
    // sound, and the amount goes back to 0.5. Step 33 set the amount to 0 everywhere except in
    // band 1, so older documents can bring such bands here. Other white noise keeps sounding under
    // its new name, and an empty name means Off.
    const auto envelope = band.getMember ("volume/envelopeFollower");

    if (! file.contains ("White Noise"))
        band.setProperty ("file", file.isEmpty() ? noNoise : file);
    else if (envelope.getFloatProperty ("amount") == 0.0f && envelope.getIntProperty ("mode") == 1)
    {
        envelope.setProperty ("amount", 0.5f);
        band.setProperty ("file", noNoise);
    }
    else
        band.setProperty ("file", whiteNoise);
}

/** One list of flangers and phasers became a type, a mode and the number of phaser stages. */
void upgradeLiquidType (Node& band)
{
    // The old number is kept here because the property is overwritten next. 1 to 8 are phasers:
    // the first four get mode 1, the others mode 0, and each four count the stages from 0 to 3. So
    // 6 gives type 2, mode 0, stages 1; 9 gives type 1, mode 0; 10 gives type 1, mode 1. What is
    // no phaser gets stages 2.
    const auto type = band.getIntProperty ("typeWithBypass");
    const auto isPhaser = type >= 1 && type <= 8;
    band.setProperty ("typeWithBypass", type == 0 ? 0 : type >= 9 ? 1 : 2);
    band.setMember ("mode",
                    Node::makeValueNode ({}, type == 0 || (type >= 5 && type <= 9) ? 0 : 1));
    band.setMember ("phaserStages", Node::makeValueNode ({}, isPhaser ? (type - 1) % 4 : 2));
}

int renumberFilterType (int type)
{
    // The position is the old number and the entry the new one: old 1 becomes 5, old 7 becomes 3.
    // Each number from 0 to 19 occurs once, so no two types merge. Later steps that test
    // typeWithoutBypass mean the new numbers. Numbers beyond the table stay as they are.
    constexpr int types[] = {
        0, 5, 1, 6, 10, 14, 18, 3, 8, 12, 16, 19, 2, 7, 11, 15, 4, 9, 13, 17
    };
    return juce::isPositiveAndBelow (type, std::size (types)) ? types[type] : type;
}

float toLogarithmicGain (float gain)
{
    // Each doubling of the gain adds a quarter: 0.25 gives 0.25, 0.5 gives 0.5 and 1 gives 0.75.
    // From 0.125 down the result is 0; a gain of 0 has a logarithm of minus infinity, which the
    // outer limit turns into 0. The inner maximum keeps negative gains from the logarithm, where
    // they would give NaN.
    return juce::jlimit (0.0f, 1.0f, std::log2 (2 * std::max (0.0f, gain)) * 6 / 12 * 0.5f + 0.5f);
}

/** The simplest filters had no resonance, whatever the wave. */
void resetUnusedResonance (Node& band)
{
    // These are the numbers after renumberFilterType, which were 0 and 1 before it. The new wave
    // has one point, on the bottom line.
    if (const auto type = band.getIntProperty ("typeWithoutBypass"); type == 0 || type == 5)
        band.getMember ("resonance/lfo")
            .setMember ("wave", makeWave ({}, { makeWavePoint (0, -1.0f, 3) }));
}

/** The fixed pitch becomes a flat wave at the same height. */
void makeNoisePitchSection (Node& band)
{
    // The value is read first because a section of the same name takes its place. The range 0 to 1
    // is stretched to -1 to 1: 0.75 becomes a point at 0.5. Documents that got the pitch 0.5 from
    // step 57 end with a point at 0.
    const auto pitch = band.getFloatProperty ("pitch");
    band.setMember ("pitch", DefaultStates::noisePitchSection());
    band.getMember ("pitch/lfo/wave/points").insertChild (-1, makeWavePoint (0, 2 * pitch - 1, 3));
}

/** Sends the level of each point through a curve. A wave without points stood at the given level.
 */
void reshapeWave (const Node& wave, float (*curve) (float), float levelWithoutPoints)
{
    // The nodes refer to the document's own tree, so setting y changes the wave although it is
    // passed as const. The level for a wave without points is on the old scale, and it goes
    // through the curve like any point.
    const auto points = wave.find ("points/*");

    for (const auto& point : points)
        point.setProperty ("y", curve (point.getFloatProperty ("y")));

    if (points.empty())
        wave.getMember ("points").insertChild (-1,
                                               makeWavePoint (0, curve (levelWithoutPoints), 3));
}

float resonanceCurveA (float y)
{
    // The ends stay where they are and the middle rises steeply: y = 0 gives u = 0.5 and a result
    // of 0.875, while -1 and 1 map to themselves.
    const auto u = juce::jlimit (0.0f, 1.0f, 1 - (0.5f * y + 0.5f));
    return juce::jlimit (-1.0f, 1.0f, 2 * (1 - u * u * u * u) - 1);
}

float resonanceCurveB (float y)
{
    // The maximum keeps a below-range y from std::pow, which gives NaN for a negative base with a
    // broken exponent. -1 stays -1, 0 becomes about 0.41 and 1 about 0.66, so here the top comes
    // down.
    const auto a = std::max (0.0f, 0.5f * y + 0.5f);
    const auto b = std::max (0.0f, 1.1398f * a - 0.1398f);
    const auto b4 = b * b * b * b;
    const auto r = (2.045f * std::pow (a, 0.2f) - 0.166f * b4 * b4) * 0.5f;
    return juce::jlimit (-1.0f, 1.0f, 2 * r * r * r - 1);
}

/** The filters answer to resonance in another way: old waves are bent to sound as they did. */
void upgradeResonance (Node& band)
{
    // The type decides the curve, and types that are not listed keep their waves. The step that
    // calls this also clears the selected wave button of the resonance, for all filter bands,
    // whether their wave was bent or not.
    const auto wave = band.getMember ("resonance/lfo/wave");

    switch (band.getIntProperty ("typeWithoutBypass"))
    {
        case 15:
        case 17:
            reshapeWave (wave, resonanceCurveA, 0.5f);
            break;
        case 2:
        case 4:
        case 7:
        case 9:
        case 11:
        case 13:
            reshapeWave (wave, resonanceCurveB, 0.5f);
            break;
        default:
            break;
    }
}

/** Feedback can be negative now, and an envelope follower can drive it. */
void upgradeShiftFeedback (Node& section)
{
    // The section gets the type and the envelope follower first, then its wave is stretched: a
    // level of 0 goes to -1, 0.5 to 0 and 1 stays 1. A wave without points counts as 0 and gets
    // one point at -1.
    section.setType ("SectionEnvState");
    section.insertChild (-1, DefaultStates::envelopeFollower());
    reshapeWave (
        section.getMember ("lfo/wave"), [] (float y) { return 2 * y - 1; }, 0.0f);
}

void completeReverb (Node& reverb)
{
    // A reverb that the user has not added gets fresh split settings; one in use keeps its own.
    if (! reverb.getBoolProperty ("VISIBLE"))
    {
        reverb.setProperty ("split/lowFrequencyParameter", 0.254f);
        reverb.setProperty ("split/highFrequencyParameter", 1.0f);
        reverb.setProperty ("split/selectedBand", 1);
    }

    // Bands without a file get one: the middle band a hall, the others Off. The hall has the name
    // that it had in this version, and the steps from 64 to 66 rename it further, so it must not
    // be replaced by a newer name here.
    for (int i = 0; i < numBands; ++i)
        if (const auto band = reverb.getMember ("bands").childAt (i);
            band.getStringProperty ("impulseResponseFile").isEmpty())
            band.setProperty ("impulseResponseFile",
                              i == 1
                                  ? "01 HALL/00 Standard/00 Standard Hall 1 Standard-Medium_205.wav"
                                  : noReverb);
}

/** The impulse responses were made anew; the end of their names tells the edition. */
void upgradeImpulseResponse (Node& band)
{
    if (! band.getBoolProperty ("send/envelopeFollower/active"))
        band.setProperty ("send/envelopeFollower/mode", 1);

    // The standard hall has its own case because its name ends in ".generated", which the other
    // branch leaves alone. For the rest, all that follows the last space is the edition: "10 The
    // Cavern r11.wav" becomes "10 The Cavern r12.wav". Step 65 has given the files that it renames
    // a last word of this kind.
    const auto file = band.getStringProperty ("impulseResponseFile");

    if (file ==
        "01 HALL/00 Standard/00 Standard Hall 1 Standard-Medium_205-TAIL_EXTENDED.generated")
        band.setProperty ("impulseResponseFile",
                          "01 HALL/00 Standard/00 Standard Hall 1 0.generated");
    else if (file.endsWith (".wav"))
        band.setProperty ("impulseResponseFile",
                          file.upToLastOccurrenceOf (" ", true, false) + "r12.wav");
}

/** Lifts a wave that lies on the bottom line by a hair, and tells whether it did. */
bool liftFlatBottomWave (const Node& wave)
{
    // The test is exact: one point off -1, or no points at all, and the wave stays as it is. The
    // new level is a different float from -1, so a wave that has been lifted is not found again.
    // The caller uses the result to know which user waves changed.
    const auto points = wave.find ("points/*");

    if (points.empty() || std::any_of (points.begin(), points.end(), [] (const auto& point) {
            return point.getFloatProperty ("y") != -1.0f;
        }))
        return false;

    for (const auto& point : points)
        point.setProperty ("y", -0.99999899f);

    return true;
}

/** Drive takes a triggered wave on the bottom line for silence. */
void liftTriggeredDriveWaves (Node& document)
{
    if (! document.getBoolProperty ("drive/VISIBLE"))
        return;

    // The lift of the user waves below depends on this: a document whose drive has no triggered
    // LFO keeps them, even if they lie on the bottom line.
    auto isTriggered = false;

    for (const auto& lfo : document.find ("drive/bands/*/drive/lfo"))
        if (lfo.getIntProperty ("triggerMode") != 0)
        {
            isTriggered = true;
            liftFlatBottomWave (lfo.getMember ("wave"));
        }

    if (! isTriggered)
        return;

    // The user waves too, and what showed one of these as selected no longer does
    std::set<int> lifted;
    // The position in this list is what a selection in group 0 stores as its localIndex, so it
    // serves as the key for the lifted waves.
    const auto userWaves = document.find ("userWaves/*");

    for (size_t i = 0; i < userWaves.size(); ++i)
        if (liftFlatBottomWave (userWaves[i].getMember ("waveStateModel")))
            lifted.insert (int (i));

    // All LFOs are searched, not just those of Drive, as any of them can have a user wave
    // selected. If user wave 2 was lifted, a selection of group 0, index 2 becomes -1, -1, while
    // the LFO's own wave is left alone here.
    for (const auto& selection : document.find ("**/lfo/selectedWaveButton"))
        if (selection.getIntProperty ("group") == 0 &&
            lifted.count (selection.getIntProperty ("localIndex")) > 0)
        {
            selection.setProperty ("group", -1);
            selection.setProperty ("localIndex", -1);
        }
}

/** An older step stored this switch under a name that nobody reads. */
void restoreTriggerSmoothing (Node& document)
{
    // Step 39 is the one that renamed it. A document that already has triggerSmoothing keeps that
    // value; otherwise the stored one gets its name back.
    if (! document.getMember ("triggerSmoothing").node.isValid())
        document.getMember ("midiTriggerSmoothing").setId ("triggerSmoothing");
}

/** All that ever changed in the documents, in its order. */
const std::vector<Step>& getSteps()
{
    // Built on the first call and shared from then on. Within a version the order counts as well:
    // in 37 the moves to Drive and Dynamics stand before the steps that remove modulo and
    // envelopeFollower from the old places. A new step belongs at the end, together with a higher
    // currentDocumentVersion: a step that starts from the current version would run again at each
    // load, as upgradeDocument skips only steps from older versions than the document's.
    static const std::vector<Step> steps {
        // Flat documents
        { 14, "", { upgradeDocument14To15 } },
        { 15, "", { upgradeDocument15To16 } },
        { 16, "", { upgradeDocument16To17 } },
        { 17, "", { upgradeDocument17To18 } },
        { 18, "", { upgradeDocument18To19 } },
        { 19, "", { upgradeDocument19To20 } },
        { 20, "", { upgradeDocument20To21 } },
        { 21, "", { upgradeDocument21To22 } },
        { 22, "", { upgradeDocument22To23 } },
        { 23, "", { upgradeDocument23To24 } },

        // Distortion becomes Drive
        { 24, "distortion/bands/*", { rename ("lpCutoff", "hpCutoff") } },
        { 25, "distortion/bands/*", { add ("inputLevel", 0.5f) } },
        { 26,
          "distortion/bands/*",
          { rename ("postGain", "gainCompensation"), rename ("inputLevel", "inputGain"),
            add ("outputGain", 0.5f), rename ("hpCutoff", "tone") } },
        { 27, "", { rename ("distortion", "drive") } },
        { 27, "drive", { retype ("DriveState"), remove ("oversample") } },
        { 27,
          "drive/bands/*",
          { retype ("DriveBandState"), rename ("algorithm", "style"), rename ("dcOffset", "push"),
            rename ("thin", "grip") } },
        { 28, "drive/bands/*", { rename ("gainCompensation", "accent"), remove ("intensity") } },

        { 29, "**/lfo", { add ("smoothing", 0.0f) } },
        { 29, "drive/bands/*/drive/lfo", { set ("smoothing", 0.4f) } },
        { 30, "filter/bands/*", { add ("stereoOffset", 0.5f) } },
        { 31, "", { add ("useConstantBaseLatency", true) } },
        { 31,
          "**/envelopeFollower",
          { remove ("type"), remove ("modeAudio"), remove ("modePan"),
            rename ("modeControl", "mode") } },
        { 31, "pan/bands/*/pan/envelopeFollower", { set ("mode", 0) } },
        { 31, "volume/bands/*/volume/envelopeFollower", { set ("mode", 0) } },

        // Audio triggers, and a new Noise module
        { 32, "**/lfo", { add ("triggerSource", 0) } },
        { 32,
          "audioTriggering",
          { retype ("AudioTriggerState"), remove ("active"), remove ("algorithm"),
            add ("midiOut", false), add ("midiOutNote", 0) } },
        { 32,
          "noise/bands/*",
          { rename ("noise", "volume"), rename ("noiseLevel", "gain"), remove ("algorithm"),
            add ("includeInput", true), remove ("noiseMode"), add ("isStereo", true),
            add ("hpCutoff", 0.25f), add ("lpCutoff", 1.0f) } },
        { 33,
          "noise/bands/*",
          { remove ("isStereo"), add ("isMono", false), rename ("includeInput", "solo"),
            [] (Node& band) { band.setProperty ("solo", ! band.getBoolProperty ("solo")); },
            set ("volume/envelopeFollower/amount", 0.0f),
            set ("volume/envelopeFollower/hold", 0.2f), set ("gain", 0.75f) } },
        { 33, "noise/bands/1/volume/envelopeFollower", { set ("amount", 0.5f) } },
        { 34, "noise/bands/*/volume/lfo", { set ("selectedWaveButton", 0) } },
        { 35,
          "noise/bands/*",
          { upgradeNoiseFile, mapFloat ("gain", [] (float gain) { return gain * 0.8f + 0.2f; }),
            mapFloat ("hpCutoff", [] (float x) { return x == 0.25f ? 0.254f : x; }) } },
        { 36, "audioTriggering", { add ("active", false), add ("algorithm", 1) } },

        // Crush's modulo moves to Drive, Volume's envelope followers become Dynamics
        { 37, "drive/bands/*", { mapInt ("style", [] (int s) { return s == 9 ? 10 : s; }) } },
        { 37, "", { moveCrushModuloToDrive, moveVolumeEnvelopesToDynamics } },
        { 37, "crush/bands/*", { remove ("modulo"), remove ("moduloDcOffset") } },
        { 37, "volume/bands/*/volume", { retype ("SectionState"), remove ("envelopeFollower") } },
        { 37,
          "",
          { mapInt ("selectedSection", [] (int s) { return s > 1 ? s - 1 : s; }),
            add ("showSidechain", false) } },
        { 37,
          "userWaves/*",
          { mapInt ("targetWave", [] (int w) { return w > 5    ? w - 3
                                                      : w >= 3 ? w + 39
                                                               : w; }) } },
        { 37, "filter/bands/*", { mapInt ("typeWithoutBypass", renumberFilterType) } },

        // Modules, sections and waves are named by what they are, no longer by one number
        { 38, "", { collectLinkLfosInSections } },
        { 38, "*/bands/*", { remove ("linkMixes") } },
        { 38, "*/bands/*/*", { remove ("linkLfos") } },
        { 38, "**/lfo", { mapInt ("selectedWaveButton", [] (int b) { return b > 9 ? 0 : b; }) } },
        { 39,
          "",
          { add ("bypassed", false), add ("masterMixMorph", false),
            rename ("triggerSmoothing", "midiTriggerSmoothing") } },
        { 39, "noise/bands/*/volume/envelopeFollower", { set ("offset", 0.5f) } },
        { 39, "audioTriggering", { remove ("inputGain") } },
        { 40, "", { upgradeSelectedSection } },
        { 40, "userWaves/*", { upgradeTargetWave } },
        { 40, "**/lfo", { upgradeSelectedWaveButton } },
        { 41, "**/lfo", { add ("oneShotEndPhase", 0.984375f) } },
        { 42, "crush/bands/*", { remove ("intensity") } },
        { 42, "selectedSection", { leaveCrushIntensity } },
        { 42, "userWaves/*/targetWave", { leaveCrushIntensity } },

        // Liquid
        { 43, "", { moveFilterBandsToLiquid } },
        { 44, "liquid/bands/*", { upgradeLiquidType } },
        { 45, "audioTriggering", { remove ("lookahead") } },
        { 46, "", { remove ("masterMixMorph") } },
        { 47,
          "audioTriggering",
          { rename ("sensitivity", "detail"), remove ("minInterval"), remove ("midiOut") } },
        { 48,
          "audioTriggering", // a new detector: old settings mean nothing to it
          { set ("active", false), set ("useSidechain", false), set ("hpCutoff", 0.2f),
            set ("lpCutoff", 1.0f), set ("threshold", 0.088388346f), set ("detail", 0.5f),
            set ("delay", 0.5f), set ("algorithm", 0), set ("midiOutNote", 0) } },
        { 49, "", { remove ("showSidechain") } },
        { 49, "volume", { add ("showSidechain", true) } },
        { 49, "crush/bands/*", { rename ("postGain", "soften"), set ("soften", 0.0f) } },
        { 50, "crush/bands/*", { remove ("lpCutoff"), remove ("soften"), add ("treble", 1.0f) } },
        { 51, "liquid/bands/*", { rename ("centre", "center") } },
        { 52, "dynamics/bands/*/dynamics/lfo", { set ("triggerMode", 0) } },
        { 53, "width/bands/*", { mapFloat ("gain", toLogarithmicGain) } },
        { 53, "dynamics/linkLfosInSections/0", { set ("", true) } },
        { 53,
          "dynamics/bands/*/dynamics/lfo",
          { set ("timingMode", 0), set ("triggerMode", 0), set ("triggerSource", 0),
            set ("length", 17), set ("speed", 0.5f), set ("smoothing", 0.0f) } },
        { 54, "noise/bands/*/volume/lfo", { set ("smoothing", 0.2f) } },
        { 54, "crush/bands/*/decimate/lfo", { set ("smoothing", 0.4f) } },
        { 54, "volume/bands/*/volume/lfo", { set ("smoothing", 0.4f) } },
        { 54, "pan/bands/*/pan/lfo", { set ("smoothing", 0.4f) } },
        { 54, "width/bands/*/width/lfo", { set ("smoothing", 0.4f) } },
        { 55, "filter/bands/*", { resetUnusedResonance } },

        // Oscilloscope and Shift
        { 56, "", { addModule ("OscilloscopeState", "oscilloscope", 1) } },
        { 56,
          "oscilloscope",
          { setBands (DefaultStates::oscilloscopeBand), add ("viewMode", 1),
            add ("showSidechain", true), add ("gain", 0.25f) } },
        { 56, "moduleSlots", { addSlot (ModrixId::Oscilloscope) } },
        { 57, "noise/bands/*", { add ("pitch", 0.5f) } },
        { 58, "**/lfo", { add ("pitchOffset", 0.0f) } },
        { 59, "noise/bands/*", { makeNoisePitchSection } },
        { 60, "", { addModule ("ShiftState", "shift", 1) } },
        { 60, "shift", { setBands (DefaultStates::shiftBand) } },
        { 60, "moduleSlots", { addSlot (ModrixId::Shift) } },
        { 61,
          "audioTriggering",
          { mapInt ("algorithm", [] (int a) { return std::max (0, a - 1); }) } },

        // A new Reverb, whose impulse responses changed their names several times
        { 62,
          "reverb",
          { set ("split/highFrequencyParameter", 1.0f), setBands (DefaultStates::reverbBand) } },
        { 63, "reverb", { completeReverb } },
        { 64,
          "reverb/bands/*",
          { renameFiles (
              { { "1 REVERB/1 Basic/0 Off 0.generated", noReverb },
                { "01 HALL/00 Standard/00 Standard Hall 1 Standard-Medium_205.wav",
                  "01 HALL/00 Standard/00 Standard Hall 1 Standard-Medium_205.generated" } }) } },
        { 65,
          "reverb/bands/*",
          { renameFiles ({ { "01 HALL/00 Standard/00 Standard Hall 1 Standard-Medium_205.generated",
                             "01 HALL/00 Standard/00 Standard Hall 1 "
                             "Standard-Medium_205-TAIL_EXTENDED.generated" },
                           { "02 EPIC/05 Smooth/10 Character Epic Middy-Raptors.wav",
                             "02 EPIC/05 Smooth/10 The Cavern r11.wav" },
                           { "02 EPIC/05 Smooth/10 Diffuse Epic Diffuse-Tried_and_True.wav",
                             "02 EPIC/05 Smooth/10 Rarefied Air r11.wav" },
                           { "02 EPIC/07 Textured/20 Tomb Of Boom Heavy-Mirvek.wav",
                             "02 EPIC/07 Textured/20 Boomtown r11.wav" },
                           { "04 MECHANICAL/12 Metallic/10 Iron Gnome Direct-Metal_030-yes.wav",
                             "04 MECHANICAL/12 Metallic/10 Glass Digger r11.wav" },
                           { "06 NON-LINEAR/45 Slap/00 Zzzlap W-Slap-Small_004-1.wav",
                             "06 NON-LINEAR/45 Slap/00 Delays Likely r11.wav" } }) } },
        { 66, "reverb/bands/*", { upgradeImpulseResponse } },
        { 67,
          "reverb/bands/*",
          { renameFiles ({ { "02 EPIC/10 Modern/00 Wall Of Sound r12.wav",
                             "02 EPIC/10 Sustained/00 Wall Of Sound r12.wav" },
                           { "02 EPIC/10 Modern/05 Fade From Black r12.wav",
                             "02 EPIC/10 Sustained/05 Fade From Black r12.wav" },
                           { "02 EPIC/10 Modern/10 Stereo Slider r12.wav",
                             "02 EPIC/10 Sustained/10 Stereo Slider r12.wav" },
                           { "02 EPIC/10 Modern/10 The Vortex r12.wav",
                             "02 EPIC/10 Sustained/10 The Vortex r12.wav" },
                           { "02 EPIC/10 Modern/15 Decelerator r12.wav",
                             "02 EPIC/10 Sustained/15 Decelerator r12.wav" },
                           { "02 EPIC/10 Modern/20 Pure White r12.wav",
                             "02 EPIC/10 Sustained/20 Pure White r13.wav" },
                           { "02 EPIC/10 Modern/25 Pure Pink r12.wav",
                             "02 EPIC/10 Sustained/25 Pure Pink r13.wav" } }) } },

        // Drive styles, resonance with distortion, a new Delay, more of Shift
        { 68, "drive/bands/*", { mapInt ("style", [] (int s) { return s < 1 ? s : s + 1; }) } },
        { 69,
          "filter/bands/*",
          { add ("safeResonance", true), add ("drive", 0.182575f), add ("clippingCurve", 0),
            upgradeResonance, set ("resonance/lfo/selectedWaveButton/group", -1),
            set ("resonance/lfo/selectedWaveButton/localIndex", -1) } },
        { 70,
          "delay",
          { set ("split/highFrequencyParameter", 1.0f), setBands (DefaultStates::delayBand) } },
        { 70,
          "shift/bands/*",
          { remove ("delayTime"), add ("delayTime", 0.0f), rename ("filterNegative", "antiAlias"),
            set ("shiftRange", 3), add ("syncOnTrigger", false) } },
        { 70, "shift/bands/*/feedback", { upgradeShiftFeedback } },
        { 71, "userWaves/*/targetWave", { retype ("TargetedWaveStatus") } },
        { 71, "userWaves/*", { rename ("targetWave", "targetedWaveStatus") } },

        // Limiter and Pitch
        { 72, "", { addModule ("LimiterState", "limiter", 1) } },
        { 72, "limiter", { setBands (DefaultStates::limiterBand) } },
        { 73, "", { addModule ("PitchState", "pitch", 2) } },
        { 73, "pitch", { add ("mode", 0), setBands (DefaultStates::pitchBand) } },

        { 74, "", { restoreTriggerSmoothing, liftTriggeredDriveWaves } },
    };

    return steps;
}
} // namespace

// The tree is passed by value, but a ValueTree is a handle, so the caller's document changes. A
// refusal comes before the first change and leaves it untouched.
bool upgradeDocument (juce::ValueTree document)
{
    const auto name = document[StoredNames::version].toString();
    const auto version = name.getIntValue();

    // Comparing the text with the number written out again refuses what getIntValue would let
    // pass: "", "74b" and "074" are no versions.
    if (name != juce::String (version) || version < oldestDocumentVersion ||
        version > currentDocumentVersion)
        return false;

    // Steps build whole trees for each band that they find
    for (auto& bands : Node { document }.find ("*/bands"))
        while (bands.node.getNumChildren() > numBands)
            bands.node.removeChild (bands.node.getNumChildren() - 1, nullptr);

    // A document of version "40" runs the steps from 40 on, and one of version "74" only those
    // from 74.
    for (const auto& step : getSteps())
    {
        if (step.from < version)
            continue;

        constexpr size_t maxElements = 1000; // no real document has a third of them for one step
        // The path is looked up anew for each step, so it finds what earlier steps created or
        // renamed. The list is complete before the first change, so elements that this step adds
        // are not visited by it. Elements beyond the limit miss the step.
        auto elements = Node { document }.find (step.where);
        elements.resize (std::min (elements.size(), maxElements));

        // One element gets all changes of the step, in their order, before the next element gets
        // its first.
        for (auto& element : elements)
            for (const auto& change : step.changes)
                change (element);
    }

    // The number is written as text, since the check above compares text. Passing no undo manager
    // keeps the upgrade out of the undo history.
    document.setProperty (StoredNames::version, juce::String (currentDocumentVersion), nullptr);
    return true;
}
