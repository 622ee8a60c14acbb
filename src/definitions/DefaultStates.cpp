/*
 * Builds the state trees that modules and their bands start from. Small helpers make the leaves,
 * which hold a key and a value as text; records and bands group them, and the LFO and envelope
 * helpers assemble the larger parts that many bands share. The functions of DefaultStates at the
 * end only combine these and pass the settings in which a band departs from the common defaults.
 * Every call makes new nodes, which matters because a ValueTree can have only one parent.
 */
#include "definitions/DefaultStates.h"

#include "definitions/StoredNames.h"

namespace
{
using Members = std::initializer_list<juce::ValueTree>;

// Values stay texts until a document is decoded, so that none loses a digit.
juce::ValueTree value (const juce::Identifier& type, const char* key, const char* text)
{
    // The type of the node tells how its text is to be decoded; the key is only a property, so
    // siblings can share a type.
    return { type, { { StoredNames::id, key }, { StoredNames::value, text } } };
}

juce::ValueTree floating (const char* key, const char* text)
{
    return value (StoredNames::floatType, key, text);
}

juce::ValueTree integer (const char* key, const char* text)
{
    return value (StoredNames::intType, key, text);
}

juce::ValueTree flag (const char* key, const char* text = "0")
{
    return value (StoredNames::boolType, key, text);
}

// A named group: the type says what it is, the key which member of its parent it fills.
juce::ValueTree record (const char* type, const char* key, Members members)
{
    return { type, { { StoredNames::id, key } }, members };
}

// Unlike a record it has no id property, as with the points of a wave, which are items of a list.
juce::ValueTree band (const char* type, Members members) { return { type, {}, members }; }

// What differs between the LFOs of the bands. The settings are filled by position, so a new member
// belongs at the end, or the braces below would shift their meaning.
struct Lfo
{
    const char* waveGroup = "-1";
    const char* waveIndex = "0";
    // The single-precision value of 0.4 written out, so that reading it back gives the same float.
    const char* smoothing = "0.4000000059604645";
    bool hasPitchOffset = true;
    const char* level = nullptr; // of a flat wave
};

// Makes the "lfo" record of a section. The members appended after the record was made keep their
// place: pitchOffset, if present, comes between speed and smoothing.
juce::ValueTree lfo (const Lfo& settings)
{
    juce::ValueTree points { StoredNames::listType, { { StoredNames::id, "points" } } };

    // The list of points is there in any case, and stays empty unless a level is given. A level of
    // "1.0" adds a single point at x 0 and y 1.0.
    if (settings.level != nullptr)
        points.appendChild (band ("Point", { integer ("x", "0"), floating ("y", settings.level),
                                             integer ("factor", "3") }),
                            nullptr);

    auto tree = record ("LfoState", "lfo",
                        { record ("WaveStateModel", "wave", { points }),
                          record ("SelectedWaveId", "selectedWaveButton",
                                  { integer ("group", settings.waveGroup),
                                    integer ("localIndex", settings.waveIndex) }),
                          integer ("timingMode", "0"), integer ("triggerMode", "0"),
                          integer ("triggerSource", "0"), integer ("length", "15"),
                          floating ("speed", "0.5") });

    // Left out altogether rather than set to zero where a section has no such control. The null
    // argument means that no undo manager records the change.
    if (settings.hasPitchOffset)
        tree.appendChild (floating ("pitchOffset", "0.0"), nullptr);

    tree.appendChild (floating ("smoothing", settings.smoothing), nullptr);
    tree.appendChild (floating ("oneShotEndPhase", "0.984375"), nullptr);
    return tree;
}

// Filled by position like Lfo. The order here is amount, knee, attack, release, which is not the
// order in the tree: there the knee follows the release. So { "0.25", "0.0" } sets amount and knee
// and keeps the default times.
struct Envelope
{
    const char* amount = "0.5";
    const char* knee = "0.5";
    const char* attack = "0.1000000014901161";
    const char* release = "0.2000000029802322";
};

// Only four values vary between the bands; the others are the same wherever an envelope follower
// appears, in a section or on its own.
juce::ValueTree envelope (const Envelope& settings)
{
    return record ("TremloxEnvelopeFollowerState", "envelopeFollower",
                   { flag ("active"), integer ("mode", "0"), flag ("useSidechain"),
                     flag ("filterSetupIsFree"), floating ("hpCutoff", "0.0"),
                     floating ("lpCutoff", "1.0"), floating ("threshold", "0.0"),
                     floating ("amount", settings.amount), integer ("depth", "0"),
                     floating ("attack", settings.attack), floating ("hold", "0.0"),
                     floating ("release", settings.release), flag ("autoRelease"),
                     floating ("knee", settings.knee), floating ("offset", "0.5"),
                     floating ("makeup", "0.0"), flag ("autoMakeup") });
}

// For sections that have an LFO but no envelope follower. The type differs from that of
// sectionWithEnvelope(), so the two can't be exchanged without changing the stored type.
juce::ValueTree section (const char* key, const Lfo& lfoSettings = {})
{
    return record ("SectionState", key, { lfo (lfoSettings) });
}

juce::ValueTree sectionWithEnvelope (const char* key, const Lfo& lfoSettings,
                                     const Envelope& envelopeSettings = {})
{
    return record ("SectionEnvState", key, { lfo (lfoSettings), envelope (envelopeSettings) });
}

// The first three repeat the defaults of Lfo, only to reach the fourth member by position.
constexpr Lfo withoutPitchOffset { "-1", "0", "0.4000000059604645", false };
// Chooses another wave by group and index; smoothing and pitch offset keep their defaults.
constexpr Lfo flatTopWave { "1", "1" };
} // namespace

// Makes the part that modules have in common; the bands come from the functions below. The type
// and key are the caller's, and so is the number of sections.
juce::ValueTree DefaultStates::module (const char* type, const char* key, int numSections)
{
    juce::ValueTree links { StoredNames::listType, { { StoredNames::id, "linkLfosInSections" } } };

    // One entry per section, each on. They have no id, so only their position tells which section
    // they belong to: 3 sections give three entries, and 0 an empty list.
    for (int i = 0; i < numSections; ++i)
        links.appendChild ({ StoredNames::boolType, { { StoredNames::value, "1" } } }, nullptr);

    return record (
        type, key,
        { flag ("VISIBLE"), flag ("on"),
          record ("BandSplitState", "split",
                  { floating ("lowFrequencyParameter", "0.0"), integer ("lowSlope", "0"),
                    floating ("highFrequencyParameter", "1.0"), integer ("highSlope", "0"),
                    integer ("selectedBand", "1"), flag ("soloSelectedBand") }),
          integer ("selectedWaveGroup", "0"), links });
}

// Both sections leave out the pitch offset, and their envelopes take the defaults.
juce::ValueTree DefaultStates::liquidBand()
{
    return band ("LiquidBandState",
                 { floating ("mix", "1.0"), sectionWithEnvelope ("centre", withoutPitchOffset),
                   floating ("stereoOffset", "0.5"),
                   sectionWithEnvelope ("feedback", withoutPitchOffset),
                   integer ("typeWithBypass", "0") });
}

// Both LFOs have no smoothing, no pitch offset and a flat wave of one point: at 1.0 for the cutoff
// and at -1.0 for the resonance. The envelopes differ in their amounts, 0.25 and 0.75, and share a
// knee of 0.
juce::ValueTree DefaultStates::filterBand()
{
    return band (
        "FilterBandState",
        { floating ("mix", "1.0"),
          sectionWithEnvelope ("cutoff", { "-1", "0", "0.0", false, "1.0" }, { "0.25", "0.0" }),
          floating ("stereoOffset", "0.5"),
          sectionWithEnvelope ("resonance", { "-1", "0", "0.0", false, "-1.0" }, { "0.75", "0.0" }),
          integer ("typeWithoutBypass", "2") });
}

juce::ValueTree DefaultStates::oscilloscopeBand()
{
    return band ("OscilloscopeBandState",
                 { floating ("mix", "1.0"), section ("oscilloscope", withoutPitchOffset) });
}

// Returns a bare section, not a band. Its envelope sets all four values: amount 0.55, knee 0.5,
// attack 0 and release 0.22.
juce::ValueTree DefaultStates::noisePitchSection()
{
    return sectionWithEnvelope ("pitch", {}, { "0.55", "0.5", "0.0", "0.22" });
}

// The shift's LFO changes only the smoothing, to 0, and so keeps its pitch offset; the feedback
// has an LFO with all defaults and no envelope.
juce::ValueTree DefaultStates::shiftBand()
{
    return band ("ShiftModrixBandState",
                 { floating ("mix", "1.0"), integer ("numStages", "0"), flag ("filterNegative"),
                   integer ("shiftRange", "2"), sectionWithEnvelope ("shift", { "-1", "0", "0.0" }),
                   floating ("spread", "0.0"), section ("feedback"), integer ("delayTime", "0"),
                   floating ("delaySpread", "0.5") });
}

juce::ValueTree DefaultStates::reverbBand()
{
    return band ("ReverbBandState",
                 { floating ("mix", "0.25"), sectionWithEnvelope ("send", flatTopWave),
                   sectionWithEnvelope ("volume", flatTopWave),
                   value (StoredNames::stringType, "impulseResponseFile", ""),
                   floating ("stretchFactor", "0.5"), floating ("decayTime", "1.0"),
                   flag ("gatedMode"), integer ("delaySync", "0"), floating ("delayTime", "0.0"),
                   floating ("width", "0.5"), flag ("clearTailAtZeroOutput") });
}

// Send and volume start from the same wave as in the reverb, while the time section chooses group
// 0, index 0 and has no envelope.
juce::ValueTree DefaultStates::delayBand()
{
    return band ("DelayBandState",
                 { floating ("mix", "0.25"), sectionWithEnvelope ("send", flatTopWave),
                   sectionWithEnvelope ("volume", flatTopWave), section ("time", { "0", "0" }),
                   integer ("delayTimeCenter", "7"), floating ("modulationIntensity", "0.5"),
                   floating ("feedback", "0.5"), floating ("feedbackLp", "1.0"),
                   floating ("feedbackHp", "0.0"), flag ("pingPong"),
                   floating ("stereoOffset", "0.5") });
}

// The same record that sections contain, here as a tree of its own with the default settings.
juce::ValueTree DefaultStates::envelopeFollower() { return envelope ({}); }

juce::ValueTree DefaultStates::limiterBand()
{
    return band ("LimiterBandState",
                 { floating ("mix", "1.0"), section ("limiter"), floating ("threshold", "1.0"),
                   floating ("lookahead", "0.5"), floating ("release", "0.46415888336127788924"),
                   flag ("autoRelease", "false"), integer ("transientBoost", "1"),
                   floating ("transientAttack", "0.5") });
}

// Pitch and formant start alike, with a default LFO and an envelope amount of 0.625 in place of
// 0.5.
juce::ValueTree DefaultStates::pitchBand()
{
    return band ("PitchBandState",
                 { floating ("mix", "1.0"), sectionWithEnvelope ("pitch", {}, { "0.625" }),
                   sectionWithEnvelope ("formant", {}, { "0.625" }),
                   integer ("grainSizeWsola", "0"), floating ("grainSizeCyclic", "0.5"),
                   flag ("linkFormant", "1"), floating ("fillGaps", "0.0") });
}
