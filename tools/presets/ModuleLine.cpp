/*
 * Turns one line of text into changes of a PluginState. applyModuleLine splits it into a module,
 * perhaps a band, and settings between commas; addModrix brings the module into the chain at its
 * first mention, and applyToBand hands each setting to the record that knows its name. Only then
 * are the wave buttons and the links of the bands derived, because they depend on the finished
 * waves and timings. Unknown names end in reject, and the code after such calls counts on it not
 * returning.
 */
#include "ModuleLine.h"
#include "../WaveRecipes.h"
#include "ShownValues.h"
#include "audio/lfo/LfoRate.h"
#include "definitions/FactoryWaves.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "resources/WaveStateModelCache.h"

namespace
{
constexpr Defs::Band allBands[] = { Defs::Band::Low, Defs::Band::Mid, Defs::Band::High };

// Short words for the stored names of settings
constexpr std::pair<const char*, const char*> synonyms[] = {
    { "type", "typeWithoutBypass" },
    { "type", "typeWithBypass" },
    { "stages", "phaserStages" },
    { "file", "impulseResponseFile" },
    { "size", "stretchFactor" },
    { "decay", "decayTime" },
    { "clearTails", "clearTailAtZeroOutput" },
    { "range", "delayTimeMax" },
    { "resample", "decimate" },
    { "ratio", "amount" },
    { "hp", "hpCutoff" },
    { "lp", "lpCutoff" },
    { "lowSplit", "lowFrequencyParameter" },
    { "highSplit", "highFrequencyParameter" },
    { "in", "inputGain" },
    { "out", "outputGain" }
};

// Gives the whole text when it has no space, while dropFirstWord then gives an empty one: "mix"
// has the name "mix" and no value.
juce::String getFirstWord (const juce::String& text)
{
    return text.upToFirstOccurrenceOf (" ", false, false);
}

juce::String dropFirstWord (const juce::String& text)
{
    return text.fromFirstOccurrenceOf (" ", false, false).trim();
}

/** In the first of the records that has one of that name. Some of them may be null. */
StateModel& findSetting (std::initializer_list<ComplexStateModel*> records,
                         const juce::String& name)
{
    // The name itself is tried before its synonyms: "type" looks for type, then typeWithoutBypass,
    // then typeWithBypass.
    juce::StringArray keys (name);

    for (const auto& [word, key] : synonyms)
        if (name == word)
            keys.add (key);

    // The order of the records counts before that of the keys: a synonym found in the first record
    // wins over the exact name in the second.
    for (auto* record : records)
        for (const auto& key : keys)
            if (auto* setting = record != nullptr ? record->findMember (key) : nullptr)
                return *setting;

    reject ("there is no setting " + name);
}

const ModrixSection& getConfig (const ModrixSectionState& section)
{
    // The index counts within the sections of that one module.
    const auto [id, index] = section.sectionId;
    return getModrixConfig (id).sections.begin()[index];
}

/** "1/4", "2/1" or "0.3Hz" */
void setSpeed (ModrixLfoState& lfo, const juce::String& text)
{
    if (text.endsWith ("Hz"))
    {
        lfo.timingMode.setValue (LfoTimingMode::Hertz);
        return setFromText (lfo.speed, text);
    }

    // Compares the spelling only, so a fraction has to be written just as its numerator and
    // denominator read; nothing is reduced or calculated.
    for (int i = 0; i < numOptions<Defs::LfoLength>; ++i)
        if (const auto length = getBeatFraction (Defs::LfoLength (i));
            text == juce::String (length.numerator) + "/" + juce::String (length.denominator))
            return lfo.length.setIndex (i);

    reject (text + " is no length of a cycle");
}

// The result points into the cache. Null tells makePoints that the name must be a recipe.
const WaveStateModel* findWaveFile (const juce::String& name)
{
    for (const auto& file : embeddedFiles)
        if (name + ".wave" == file.name)
            return &getCachedWave (file);

    return nullptr;
}

/** From a recipe, or from the name of a factory wave, with values as the section shows them. */
std::vector<WavePoint> makePoints (const ModrixSection& section, juce::StringArray words)
{
    const auto toValue = [&] (const juce::String& text) {
        return findPosition (section.valueToText, text);
    };

    const auto kind = words[0];
    // Stays as it is for recipes that carry their own values or none; the others get their rest
    // and full level from the text.
    WaveScale scale { 0, 1, 0, 1 };

    if (kind == "steps" || kind == "slides" || kind == "curve")
        for (int i = 1; i < words.size(); ++i)
        {
            auto& word = words.getReference (i);
            // The value is what follows the last colon, or the whole word without one, less its
            // closing marks. If "30%" stands for 0.3, "0.5:30%!" becomes "0.5:0.300000!".
            const auto value =
                word.fromLastOccurrenceOf (":", false, false).trimCharactersAtEnd ("!+");
            // Searches from the end, since the same digits may also stand before the colon, as in
            // "5:5".
            word = word.replaceSection (word.lastIndexOf (value), value.length(),
                                        juce::String (toValue (value), 6));
        }
    else if (kind != "play" && words.size() > 1)
    {
        // The two levels after the kind move into the scale and out of the words, so that makeWave
        // sees only the kind and what followed them.
        scale.rest = toValue (words[1]);
        scale.full = toValue (words[2]);
        words.removeRange (1, 2);
    }

    // A factory wave takes precedence over a recipe of the same name.
    const auto* const factoryWave = findWaveFile (kind);

    if (factoryWave == nullptr)
        return makeWave (words, scale);

    std::vector<WavePoint> points;

    // Squeezes the heights between the two levels: -1 lands on rest, 1 on full and 0 halfway.
    // Times and factors stay.
    for (const auto& point : factoryWave->getPoints())
        points.push_back (
            { point->x,
              juce::jmap (point->y, -1.0f, 1.0f, scale.toY (scale.rest), scale.toY (scale.full)),
              point->factor });

    return points;
}

void setFlatWave (ModrixLfoState& lfo, float value)
{
    // A single point holds one level all through the cycle. Positions from 0 to 1 become heights
    // from -1 to 1, so 0.75 gives 0.5.
    lfo.wave.setPoints (std::vector<WavePoint> { { 0, 2 * value - 1, WavePoint::hard } });
}

void setWave (ModrixSectionState& section, const juce::String& text)
{
    auto words = juce::StringArray::fromTokens (text, false);
    auto& lfo = section.lfo;
    words.removeEmptyStrings();

    // One word is a fixed level as the section shows it; speed and trigger stay as they were.
    if (words.size() == 1)
        return setFlatWave (lfo, findPosition (getConfig (section).valueToText, text));

    // This word is optional. Without it the trigger's mode and source keep their values.
    if (words[0] == "once" || words[0] == "loop")
    {
        lfo.triggerMode.setValue (words[0] == "once" ? LfoTriggerMode::OneShot
                                                     : LfoTriggerMode::Loop);
        lfo.triggerSource.setValue (LfoTriggerSource::Audio);
        words.remove (0);
    }

    // What remains is the speed and then the shape. The speed has to go, because makePoints takes
    // its first word for the kind.
    setSpeed (lfo, words[0]);
    words.remove (0);
    lfo.wave.setPoints (makePoints (getConfig (section), words));
    lfo.smoothing.setValue (0.55f); // no step clicks, even in a soft sound
}

/** Settings of an LFO or a follower belong to the section that was named before them. */
void applyToBand (ModrixStateBase& modrix, ModrixBandStateBase& band,
                  const juce::StringArray& settings)
{
    // Settings before the first named section go to the band's first one.
    auto* section = band.sections.front();

    for (const auto& text : settings)
    {
        const auto name = getFirstWord (text), value = dropFirstWord (text);
        // Fetched anew for each setting, as the section may have changed. It is null where a
        // section has no follower, and then the words below are looked up as ordinary settings.
        auto* const follower = section->getEnvelopeFollower();

        if (follower != nullptr && (name == "follow" || name == "multiply"))
        {
            follower->active.setValue (true);
            follower->mode.setIndex (name == "multiply");
            // Picks the smallest of three depths that holds the amount, whatever its sign: -300
            // takes the second, index 1.
            follower->depth.setIndex (std::abs (value.getIntValue()) <= 200   ? 0
                                      : std::abs (value.getIntValue()) <= 400 ? 1
                                                                              : 2);
            setFromText (follower->amount, value);
        }
        else if (follower != nullptr && name == "listen")
        {
            follower->filterSetupIsFree.setValue (true);
            setFromText (follower->hpCutoff, getFirstWord (value));
            setFromText (follower->lpCutoff, dropFirstWord (value));
        }
        else
        {
            // The band comes first, so its setting wins over one of the same name in the module,
            // the split, the LFO or the follower.
            auto& setting =
                findSetting ({ &band, &modrix, &modrix.split, &section->lfo, follower }, name);

            // Naming a section both sets its wave and makes it the target of the LFO and follower
            // settings after it.
            if (auto* named = dynamic_cast<ModrixSectionState*> (&setting))
                setWave (*(section = named), value);
            else
                setFromText (setting, value);
        }
    }
}

/** Lights the button of the palette that has the same wave, and opens its page. */
void selectWaveButton (ModrixStateBase& modrix, ModrixSectionState& section)
{
    const auto& pages = getFactoryWaves (modrix.modrixId, section.sectionId.localSectionIndex);
    // Cleared first, so a wave that matches no button leaves none lit.
    section.lfo.selectedWaveButton.setValue ({});

    for (size_t page = 0; page < pages.size(); ++page)
        for (size_t i = 0; i < pages[page].waves.size(); ++i)
            if (section.lfo.wave.hasSamePoints (getCachedWave (*pages[page].waves[i].file)))
            {
                // Pages count from 1 here but from 0 in selectedWaveGroup: the third button of the
                // first page is { 1, 2 }. The sections share that one group, and the highest page
                // among them wins.
                section.lfo.selectedWaveButton.setValue ({ int (page) + 1, int (i) });
                modrix.selectedWaveGroup.setValue (
                    std::max (modrix.selectedWaveGroup.value, int (page)));
                return;
            }
}

/** The bands stay linked in the sections where their LFOs run alike. */
void linkBands (ModrixStateBase& modrix)
{
    // Only timing and trigger mode count, so bands with different waves can still be linked. The
    // length counts even when the speed is in Hertz.
    const auto getTiming = [&] (Defs::Band band, int section) {
        const auto& lfo = modrix.getBand (int (band))->sections[size_t (section)]->lfo;
        return std::tuple (lfo.timingMode.value, lfo.triggerMode.value, lfo.length.value,
                           lfo.speed.value);
    };

    // A null link marks the end of the sections.
    for (int i = 0; auto* link = modrix.getLinkLfosInSection (i); ++i)
        link->setValue (getTiming (Defs::Band::Low, i) == getTiming (Defs::Band::Mid, i) &&
                        getTiming (Defs::Band::High, i) == getTiming (Defs::Band::Mid, i));
}

ModrixStateBase& addModrix (PluginState& state, const juce::String& name)
{
    const auto* const id =
        std::find_if (std::begin (modrixOrder), std::end (modrixOrder),
                      [&] (ModrixId other) { return name == getModrixConfig (other).shortName; });

    if (id == std::end (modrixOrder))
        reject ("there is no module " + name);

    auto& modrix = state.getModrix (*id);

    // A later line for the same module must not move it in the chain or flatten the waves that
    // earlier lines set.
    if (modrix.VISIBLE.value)
        return modrix;

    auto chain = state.getVisibleModules();

    // Asked before the module is added: the first one of the chain gets the selection.
    if (chain.count == 0)
        state.selectedSection.setValue ({ *id, getModrixConfig (*id).defaultSection });

    chain.add (*id);
    state.arrangeModules (chain);
    modrix.VISIBLE.setValue (true);
    modrix.on.setValue (true);

    for (const auto band : allBands)
        for (auto* section : modrix.getBand (int (band))->sections)
        {
            // A resetLevel of 0 gives position 1, the top; 1 gives 0.5, the middle; 2 gives 0, the
            // bottom.
            setFlatWave (section->lfo, 1 - 0.5f * float (getConfig (*section).resetLevel));

            // Its display spans a cycle, which no control sets, and its axis always says two bars
            if (*id == ModrixId::Dynamics)
                setSpeed (section->lfo, "2/1");
        }

    return modrix;
}
} // namespace

void applyModuleLine (PluginState& state, const juce::String& line)
{
    const auto name = getFirstWord (line);
    const auto bandName = getFirstWord (dropFirstWord (line));
    // This is -1 when the second word is no band. The settings then start at that word and go to
    // all three bands.
    const auto onlyBand = juce::StringArray (bandNames, numOptions<Defs::Band>).indexOf (bandName);
    auto settings = juce::StringArray::fromTokens (
        dropFirstWord (onlyBand < 0 ? line : dropFirstWord (line)), ",", "");
    settings.trim();
    settings.removeEmptyStrings();

    // These settings belong to the state as a whole, so no module enters the chain.
    if (name == "Trigger")
    {
        for (const auto& text : settings)
            setFromText (findSetting ({ &state.audioTriggering }, getFirstWord (text)),
                         dropFirstWord (text));
        return;
    }

    auto& modrix = addModrix (state, name);

    for (const auto band : allBands)
    {
        auto& bandState = *modrix.getBand (int (band));

        if (onlyBand < 0 || onlyBand == int (band))
            applyToBand (modrix, bandState, settings);

        // Bands that this line leaves out are matched too, since addModrix may just have given
        // them flat waves.
        for (auto* section : bandState.sections)
            selectWaveButton (modrix, *section);
    }

    // The panel opens on a band that has something to show, not on one that is just turned down
    if (onlyBand >= 0 && (settings.size() > 1 || getFirstWord (settings[0]) != "mix"))
        modrix.split.selectedBand.setIndex (onlyBand);

    // Comes last because it compares all three bands; with several lines for a module, the last
    // one settles the links.
    linkBands (modrix);
}
