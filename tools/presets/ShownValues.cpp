/*
 * Turns a text as the editor shows it back into the value of a setting. setFromText chooses by the
 * type of setting: a number is found by searching the control's positions for one that shows the
 * text, a choice by its place in a list of names, a sound by the name within its path. What cannot
 * be matched ends in reject, which throws, so a setting changes only once its text has been found.
 */
#include "ShownValues.h"
#include "definitions/FixedTexts.h"
#include "definitions/ValueTexts.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"

namespace
{
/** A number that rises or falls steadily along a control. */
double toNumber (const juce::String& text)
{
    // The second number less the first, so that such texts rise steadily: 100:40 gives -60,
    // 100:100 gives 0 and 40:100 gives 60.
    if (text.containsChar (':'))
        return text.fromFirstOccurrenceOf (":", false, false).getDoubleValue() -
               text.getDoubleValue();

    // Brings the texts of one control to one scale: 1.2kHz becomes 1200, 500ms becomes 0.5, and
    // 30R becomes -30 while 30L stays 30.
    const auto factor = text.endsWith ("kHz")  ? 1000
                        : text.endsWith ("ms") ? 0.001
                        : text.endsWith ("R")  ? -1
                                               : 1;
    return text.getDoubleValue() * factor;
}

juce::String getUnit (const juce::String& text)
{
    // Prefixes and sides go too, so 800Hz and 1.2kHz both leave Hz, and 30L matches 30R.
    return text.removeCharacters ("0123456789+-. kmLRC");
}

/** Of the settings whose values have no texts of their own. */
const char* getOptionNames (const StateModel& setting)
{
    if (dynamic_cast<const BoolState*> (&setting))
        return "off,on";

    if (dynamic_cast<const decltype (FilterModrixBandState::typeWithoutBypass)*> (&setting))
        return "LP6,LP12,Warm LP12,LP24,Warm LP24,HP6,HP12,Warm HP12,HP24,Warm HP24,"
               "BP12,Warm BP12,BP24,Warm BP24,Notch12,Warm Notch12,Notch24,Warm Notch24,"
               "Peak12,Peak24";

    if (dynamic_cast<const EnumState<LiquidModrixMode>*> (&setting))
        return "Positive,Negative";

    if (dynamic_cast<const EnumState<LiquidModrixPhaserStages>*> (&setting))
        return "4,8,12,16";

    if (dynamic_cast<const EnumState<AudioTriggerProcessorAlgorithm>*> (&setting))
        return "Drums,General,Complex";

    return nullptr;
}

int findOption (ValueAdapter& setting, const juce::String& text)
{
    juce::StringArray options;

    if (const auto* names = getOptionNames (setting.getModel()))
        options.addTokens (names, ",", "");
    else
        for (int i = 0; i < setting.getNumSteps(); ++i)
            options.add (setting.getTextForIndex (i));

    if (! options.contains (text))
        reject (text + " is none of " + options.joinIntoString (", "));

    return options.indexOf (text);
}

/** Among the sounds that the plug-in carries, by the name in its menu. */
juce::String findSound (bool isNoise, const juce::String& name)
{
    const juce::String folder (isNoise ? "files/" : "files_reverb/");
    juce::StringArray paths (isNoise ? whiteNoiseFile : standardHallFile);
    juce::MemoryInputStream stream (presets_zip.data, size_t (presets_zip.size), false);
    const juce::ZipFile archive (stream);

    for (int i = 0; i < archive.getNumEntries(); ++i)
        if (const auto& path = archive.getEntry (i)->filename; path.startsWith (folder))
            paths.add (path.substring (folder.length()));

    // The name lies between the first and the last space of the file name: Hall/01 Big Room
    // 48k.wav is called Big Room. The first match wins.
    for (const auto& path : paths)
        if (name == path.fromLastOccurrenceOf ("/", false, false)
                        .fromFirstOccurrenceOf (" ", false, false)
                        .upToLastOccurrenceOf (" ", false, false))
            return path;

    reject ("no sound is called " + name);
}
} // namespace

void reject (const juce::String& reason) { throw std::runtime_error (reason.toStdString()); }

float findPosition (const FloatState::ToText& toText, const juce::String& text)
{
    const auto show = toText != nullptr ? toText : percentToText;

    // Where words stand in place of numbers
    for (int eighths = 0; eighths <= 8; ++eighths)
        if (show (float (eighths) / 8) == text)
            return float (eighths) / 8;

    constexpr int numSteps = 4800;
    const auto at = [&] (int step) { return toNumber (show (float (step) / numSteps)); };
    // Measured inside the range, as a word shown at an end would read as the number 0.
    const auto direction = at (numSteps / 2) > at (numSteps / 4) ? 1 : -1;
    const auto wanted = toNumber (text);

    if (getUnit (text) != getUnit (show (0.25f)) || ! text.containsAnyOf ("0123456789"))
        reject (text + " is no value like " + show (0.25f));

    // Round positions first: 12st is an octave, and not just close enough to be shown as one
    for (const int stride : { numSteps / 4, numSteps / 100, numSteps / 48, 10, 1 })
    {
        // The search does not measure the two ends, so a value beyond the range leaves the bracket
        // at one of them, for the error check below to judge.
        auto low = 0, high = numSteps / stride;

        while (high - low > 1)
        {
            const auto middle = (low + high) / 2;
            (direction * (at (middle * stride) - wanted) < -1e-9 ? low : high) = middle;
        }

        const auto getError = [&] (int i) { return std::abs (at (i * stride) - wanted); };
        const auto best = getError (low) < getError (high) ? low : high;

        // Coarse strides must hit the number itself. Single steps may miss it by 5 percent, which
        // is 60 for 1.2kHz and nothing for 0.
        if (getError (best) <= (stride > 1 ? 1e-9 : 0.05 * std::abs (wanted)))
            return float (best * stride) / numSteps;
    }

    reject (text + " is not between " + show (0) + " and " + show (1));
}

// A file setting that still holds noNoise is searched among the noises and any other among the
// reverb files, so call this before the setting has been given a noise.
void setFromText (StateModel& setting, const juce::String& text)
{
    if (auto* number = dynamic_cast<FloatState*> (&setting))
        number->setValue (findPosition (number->toText, text));
    else if (auto* file = dynamic_cast<FileStateModel*> (&setting))
        file->setValue (findSound (file->get() == noNoise, text));
    else if (auto* choice = dynamic_cast<ValueAdapter*> (&setting))
        choice->setIndex (findOption (*choice, text));
    else
        reject ("it takes no value");
}
