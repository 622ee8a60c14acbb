/*
 * Turns the values of controls into the texts shown for them. Most functions map a normalised
 * value to its unit with a formula of their own and hand the result on, to formatNumber for a
 * fixed number of characters or to wholePart for a plain integer. Times and frequencies pass
 * through secondsToText, timeOrZeroToText or hertzToText, which also choose the unit. Nothing is
 * stored between calls, so their order doesn't matter.
 */
#include "definitions/ValueTexts.h"

#include "definitions/ControlScales.h"
#include "definitions/FixedTexts.h"

namespace
{
// Cuts towards zero instead of rounding: 99.9 becomes 99 and -0.5 becomes 0.
juce::String wholePart (float value) { return juce::String (int (value)); }

juce::String decibelText (float decibels, int numCharacters = 3)
{
    return formatNumber (decibels, numCharacters) + "dB";
}

float normalisedToHertz (float x)
{
    // The range spans ten octaves above baseFrequency, so 0.5 gives 32 times that frequency.
    const auto octaves = float (double (x) * 10);
    return float (double (std::exp2 (octaves)) * baseFrequency);
}

/** A logarithmic scale that shows 0.1 seconds less than it runs through. */
juce::String logarithmicTimeToText (float x, float lowest, float highest)
{
    // Equal steps of x multiply the time by equal factors. With 0.11 and 10.1, x = 0.5 gives about
    // 1.054, shown as 954ms once the 0.1 is taken off.
    const auto logLowest = std::log (lowest);
    return timeOrZeroToText (std::exp (logLowest + (std::log (highest) - logLowest) * x) - 0.1f);
}

juce::String panPositionToText (float x)
{
    if (x == 0 || x == 0.5f || x == 1)
        return x == 0 ? "L" : x == 1 ? "R" : "C";

    // The distance from the centre in percent of one side: 0.25 gives 50L and 0.48 gives 4.0L, as
    // shares below 10 keep a decimal.
    const auto share = x < 0.5f ? 100 - 200 * x : 200 * x - 100;
    return (share < 10 ? formatNumber (share, 2) : wholePart (share)) + (x < 0.5f ? "L" : "R");
}
} // namespace

juce::String formatNumber (float value, int numCharacters)
{
    // Zero has no logarithm, so its digits are cut from a fixed text: 3 characters give 0.00 and 1
    // gives 0.
    if (value == 0)
        return juce::String ("0.0000000").substring (0, numCharacters < 2 ? 1 : numCharacters + 1);

    // Infinity and NaN must leave here, since converting their logarithm to int is undefined.
    if (! std::isfinite (value))
        return juce::String (value);

    // Digits before the point use up characters: 12.34 at 3 leaves one decimal, 0.5 leaves three,
    // and 1234 gives -1, which rounds to tens.
    const auto decimals = numCharacters - int (std::ceil (std::log10 (std::abs (value))));
    const auto scale = std::pow (10.0, decimals);
    const auto rounded = std::round (double (value) * scale) / scale;

    // One decimal at least: without any, JUCE would turn to exponents. The cut takes it off again.
    return juce::String (rounded, juce::jmax (1, decimals))
        .substring (0, numCharacters + (value < 0 ? 2 : 1))
        .trimCharactersAtEnd (".");
}

juce::String frequencyToText (float hertz)
{
    // Below 1 Hz the leading zero takes one of the characters, so a fourth one keeps three
    // decimals, as in 0.500.
    return hertz >= 1000 ? formatNumber (hertz / 1000, 3) + "k"
                         : formatNumber (hertz, hertz >= 1 ? 3 : 4);
}

juce::String hertzToText (float hertz) { return frequencyToText (hertz) + "Hz"; }

juce::String secondsToText (float seconds)
{
    return std::abs (seconds) >= 1 ? formatNumber (seconds, 3) + "s"
                                   : formatNumber (seconds * 1000, 3) + "ms";
}

juce::String timeOrZeroToText (float seconds)
{
    if (seconds == 0)
        return "0.0ms";

    return seconds >= 1 ? formatNumber (seconds, 3) + "s"
                        : formatNumber (seconds * 1000, double (seconds) < 0.0001 ? 4 : 3) + "ms";
}

juce::String noteToText (int midiNote)
{
    constexpr const char* names[] = { "C",  "C#", "D",  "D#", "E",  "F",
                                      "F#", "G",  "G#", "A",  "A#", "B" };
    // Note 69 has remainder 9 and octave 5 - 2, hence A3. A negative note would index before the
    // table.
    return names[midiNote % 12] + juce::String (midiNote / 12 - 2);
}

juce::String numberToText (float x) { return formatNumber (x, 3); }

juce::String zeroCentredNumberToText (float x) { return formatNumber (2 * x - 1, 3); }

juce::String percentToText (float x) { return wholePart (100 * x) + "%"; }

juce::String percentOrOffToText (float x) { return x == 0 ? "Off" : percentToText (x); }

juce::String bipolarPercentNumber (float x) { return wholePart (200 * x - 100); }

juce::String bipolarPercentToText (float x) { return bipolarPercentNumber (x) + "%"; }

juce::String invertedPercentToText (float x) { return panPositionToText (1 - x); }

juce::String clampedInvertedPercentToText (float x)
{
    return percentToText (juce::jmin (1.0f, 2 - 2 * x));
}

juce::String clampedDoubledPercentToText (float x)
{
    return percentToText (juce::jmin (1.0f, 2 * x));
}

juce::String reverbSizeToText (float x) { return percentToText (reverbSizeToStretch (x)); }

juce::String monoOrValueToText (float x) { return x == 0 ? "Mono" : wholePart (200 * x) + "%"; }

juce::String dryWetRatioToText (float x)
{
    // Each side is full over its own half: 0.25 gives 100:50, 0.5 gives 100:100 and 0.75 gives
    // 50:100.
    return wholePart (100 * juce::jmin (1.0f, 2 - 2 * x)) + ":" +
           wholePart (100 * juce::jmin (1.0f, 2 * x));
}

juce::String stereoOffsetToText (float x)
{
    const auto side = 2 * x - 1;
    // A square that keeps its sign, so steps are finer around the centre: 0.75 gives 15.0, and 1
    // gives 60.0.
    return formatNumber (60 * side * std::abs (side), 3);
}

juce::String bipolarRatioToText (float x)
{
    return x == 0.5f ? "off"
                     : "x" + formatNumber (std::abs (2 * x - 1) * 2, 3) + (x < 0.5f ? " L" : " R");
}

juce::String gainToDecibelText (float x)
{
    // A halving counts as 6 dB, so 0.5 gives -6.00dB. Zero would divide by zero and has a text of
    // its own.
    return x == 0 ? minusInfinityText : decibelText (-6 * std::log2 (1 / x));
}

juce::String bipolarDecibel12ToText (float x) { return decibelText ((2 * x - 1) * 12); }

juce::String bipolarDecibel24ToText (float x) { return decibelText ((2 * x - 1) * 24); }

juce::String decibelMinus12Plus36ToText (float x)
{
    // Both halves meet at 0 dB but differ in slope: 0.25 gives -6.0dB and 0.75 gives 18dB.
    return decibelText ((x < 0.5f ? 12 : 36) * (2 * (x - 0.5f)), 2);
}

juce::String decibelMinus36Plus12ToText (float x)
{
    return decibelText ((x < 0.5f ? 36 : 12) * (2 * (x - 0.5f)), 2);
}

juce::String oscilloscopeGainToText (float x) { return decibelText (48 * x - 12); }

juce::String normalisedFrequencyToText (float x) { return hertzToText (normalisedToHertz (x)); }

juce::String frequencyOrOffAtBottomToText (float x)
{
    return x == 0 ? "Off" : normalisedFrequencyToText (x);
}

juce::String frequencyOrOffAtTopToText (float x)
{
    return x == 1 ? "Off" : normalisedFrequencyToText (x);
}

juce::String lfoFrequencyToText (float x) { return hertzToText (lfoSpeedToHertz (x)); }

juce::String lfoSpeedToText (float x) { return secondsToText (1 / lfoSpeedToHertz (1 - x)); }

juce::String preDelayToText (float x)
{
    // The lower half is a free time, the upper half four equal ranges of note lengths: 0.7 is the
    // first to fit under 0.75 and shows 1/8.
    if (x <= 0.5f)
        return secondsToText (preDelayToSeconds (x));

    constexpr std::pair<float, const char*> lengths[] = {
        { 0.625f, "1/16" }, { 0.75f, "1/8" }, { 0.875f, "1/8 D" }, { 1.0f, "1/4" }
    };

    for (const auto& [highest, text] : lengths)
        if (x <= highest)
            return text;

    return {};
}

juce::String octaveOffsetToText (float x)
{
    const auto octaves = int (std::round ((2 * x - 1) * 3));
    return (octaves < 0 ? "" : "+") + juce::String (octaves) +
           (std::abs (octaves) == 1 ? " Octave" : " Octaves");
}

juce::String formatPitchOffset (float x)
{
    const auto semitones = (2 * x - 1) * 24;
    return (semitones > 0 ? "+" : "") + juce::String (semitones, 2) + "st";
}

juce::String formatSemitones (int semitones)
{
    return (semitones > 0 ? "+" : "") + juce::String (semitones) + "st";
}

juce::String triggerDelayToText (float x) { return secondsToText (0.008f * x - 0.004f); }

juce::String haasTimeToText (float x) { return secondsToText (haasTimeToSeconds (x)); }

juce::String crushBitsToText (float x)
{
    const auto numLevels = 2 * crushBitsToLevels (x, std::pow (x, 32.0f));
    return x == 1 ? "Max" : formatNumber (std::log2 (numLevels), 3);
}

juce::String crushResampleToText (float x)
{
    using namespace CrushRate;
    const auto logLowest = std::log (lowest);
    const auto hertz = std::exp (logLowest + x * (std::log (highest) - logLowest)) - shift;
    return x == 1 ? "44.1kHz" : hertzToText (juce::jmax (1e-12f, hertz));
}

juce::String thresholdLinearDecibelToText (float x) { return decibelText (60 * x - 60); }

juce::String thresholdLogDecibelToText (float x)
{
    return x == 0 ? "-Inf dB" : decibelText (6 * std::log2 (juce::jmax (std::abs (x), 1e-12f)));
}

juce::String ratioToText (float x)
{
    // Comes to 1 / x with a limit of about 100: 0.25 gives 4.00 : 1, and 0 gives 100 : 1 instead
    // of a division by zero.
    return formatNumber (1 / (1 - juce::jmin (0.99f, 1 - x)), 3) + " : 1";
}

juce::String attackTimeToText (float x)
{
    // The cube gives short times most of the travel: 0.01 ms at 0, about 25 ms in the middle and
    // 200 ms at 1.
    return timeOrZeroToText (0.19999f * x * x * x + 0.00001f);
}

juce::String holdTimeToText (float x) { return timeOrZeroToText (0.5f * x * x); }

juce::String releaseTimeLongToText (float x) { return logarithmicTimeToText (x, 0.11f, 10.1f); }

juce::String releaseTimeShortToText (float x) { return logarithmicTimeToText (x, 0.15f, 2.1f); }

juce::String unipolarAmountToText (float x, int factor)
{
    return wholePart (float (100 * factor) * x) + "%";
}

juce::String downwardAmountToText (float x, int factor)
{
    // Counts down from zero at x = 1: 0.75 with a factor of 2 gives -50%.
    return wholePart ((1 - x) * float (-100 * factor)) + "%";
}

juce::String bipolarAmountToText (float x, int factor)
{
    // Runs from -100 to 100 times the factor: x = 0.75 at 4 gives 200%. Only a factor of 1 can
    // show a decimal, as 4.0% for 0.52.
    const auto percent = float (200 * factor) * x - float (100 * factor);

    if (factor > 1)
        return wholePart (percent) + "%";

    return (x == 0.5f ? "0" : formatNumber (percent, 2)) + "%";
}
