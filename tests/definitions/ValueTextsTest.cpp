/*
 * Checks the texts that settings and notes are shown with. Tables pair a value with the expected
 * text, so a new case needs just one more line; most values are positions from 0 to 1 that the
 * functions first turn into the shown quantity.
 */
#include "definitions/ValueTexts.h"

#include <gtest/gtest.h>

TEST (ValueTexts, formatNumbersWithSoManyCharacters)
{
    // The number counts digits only, neither the sign nor the point: -12 with 3 becomes "-12.0".
    // Digits before the point come first, so 123.456 has none left for decimals, and 9.999 is
    // rounded up to "10.0", not "10.00". A negative zero loses its sign.
    const std::tuple<float, int, const char*> cases[] = {
        { 0.5f, 3, "0.50" },    { 123.456f, 3, "123" }, { -12, 3, "-12.0" }, { 9.999f, 3, "10.0" },
        { 0.0123f, 3, "0.01" }, { 0, 1, "0" },          { -0.0f, 2, "0.0" }
    };

    for (const auto& [value, numCharacters, text] : cases)
        EXPECT_EQ (formatNumber (value, numCharacters), text);
}

TEST (ValueTexts, showSettings)
{
    // Some cases sit where the text changes. Percentages are cut, not rounded: 0.53f lies just
    // below 0.53 and gives 52%. The step of the pre-delay at 0.625 still belongs to the shorter
    // time. "Off" holds for the very end of the range only, as 0.001 is a frequency already. An
    // offset of one octave loses its plural: 0.35 of the way from -3 to +3 is -0.9, rounded to -1.
    const std::tuple<juce::String (*) (float), float, const char*> cases[] = {
        { percentToText, 0.53f, "52%" },
        { percentToText, 0.555f, "55%" },
        { zeroCentredNumberToText, 0.5f, "0.00" },
        { bipolarPercentToText, 0.25f, "-50%" },
        { invertedPercentToText, 0, "R" },
        { invertedPercentToText, 0.52f, "4.0L" },
        { invertedPercentToText, 0.25f, "50R" },
        { reverbSizeToText, 0.5f, "100%" },
        { monoOrValueToText, 0, "Mono" },
        { dryWetRatioToText, 0.25f, "100:50" },
        { stereoOffsetToText, 0.75f, "15.0" },
        { bipolarRatioToText, 0, "x2.00 L" },
        { gainToDecibelText, 0, "-Inf" },
        { gainToDecibelText, 0.5f, "-6.00dB" },
        { gainToDecibelText, 1, "0.00dB" },
        { decibelMinus12Plus36ToText, 0, "-12dB" },
        { decibelMinus36Plus12ToText, 0, "-36dB" },
        { frequencyOrOffAtBottomToText, 0, "Off" },
        { frequencyOrOffAtBottomToText, 0.001f, "20.7Hz" },
        { frequencyOrOffAtBottomToText, 0.5f, "659Hz" },
        { frequencyOrOffAtTopToText, 0.75f, "3.73kHz" },
        { lfoFrequencyToText, 0, "0.020Hz" },
        { lfoFrequencyToText, 1, "5.24kHz" },
        { preDelayToText, 0.625f, "1/16" },
        { preDelayToText, 0.6250001f, "1/8" },
        { octaveOffsetToText, 0.5f, "+0 Octaves" },
        { octaveOffsetToText, 0, "-3 Octaves" },
        { octaveOffsetToText, 0.35f, "-1 Octave" },
        { formatPitchOffset, 0.75f, "+12.00st" },
        { haasTimeToText, 0.35532f, "2.00ms" },
        { crushBitsToText, 0, "1.00" },
        { crushBitsToText, 0.5f, "4.00" },
        { crushResampleToText, 0, "8.82Hz" },
        { crushResampleToText, 0.5f, "3.00kHz" },
        { thresholdLinearDecibelToText, 0, "-60.0dB" },
        { thresholdLogDecibelToText, 0.5f, "-6.00dB" },
        { ratioToText, 0, "100 : 1" },
        { ratioToText, 1, "1.00 : 1" },
        { attackTimeToText, 0, "0.010ms" },
        { holdTimeToText, 0, "0.0ms" },
        { releaseTimeLongToText, 0, "10.0ms" },
        { releaseTimeLongToText, 0.2f, "172ms" },
        { releaseTimeLongToText, 1, "10.0s" },
        { releaseTimeShortToText, 0, "50.0ms" },
        { releaseTimeShortToText, 1, "2.00s" },
    };

    // The message adds the value, as the name toText is the same for all cases.
    for (const auto& [toText, x, text] : cases)
        EXPECT_EQ (toText (x), text) << "at " << x;
}

TEST (ValueTexts, showAmountsByTheirDepth)
{
    // The depth scales the amount: 0.5 * 8 is 400%. A bipolar amount has its zero in the middle,
    // so 0.505 becomes 2 * 0.505 - 1, which is 1%.
    EXPECT_EQ (unipolarAmountToText (0.5f, 8), "400%");
    EXPECT_EQ (downwardAmountToText (0.5f, 2), "-100%");
    EXPECT_EQ (bipolarAmountToText (0.5f, 2), "0%");
    EXPECT_EQ (bipolarAmountToText (0.5f, 1), "0%");
    EXPECT_EQ (bipolarAmountToText (0.505f, 1), "1.0%");
}

TEST (ValueTexts, nameNotes)
{
    // Twelve notes make an octave and note 0 starts octave -2: 60 / 12 - 2 is 3, and 127 is the
    // eighth note, a G, of octave 8.
    EXPECT_EQ (noteToText (60), "C3");
    EXPECT_EQ (noteToText (127), "G8");
    EXPECT_EQ (noteToText (0), "C-2");
}
