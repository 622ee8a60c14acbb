#pragma once

#include <juce_core/juce_core.h>

// How settings are shown. The functions of a lone float take a normalised value of 0..1. All
// arithmetic is single precision: other roundings would show other digits.

/** A number with so many significant characters: 0.50, 12.3, -12.0, 123. */
juce::String formatNumber (float value, int numCharacters);

juce::String frequencyToText (float hertz); // 659, 3.73k
juce::String hertzToText (float hertz);     // 659Hz, 3.73kHz
juce::String secondsToText (float seconds); // 12.0ms, 1.50s

/** Times that can be nothing: 0 shows no digits that a knob at its end doesn't have. */
juce::String timeOrZeroToText (float seconds);

/** C3 is note 60. */
juce::String noteToText (int midiNote);

juce::String numberToText (float x);
juce::String zeroCentredNumberToText (float x);

juce::String percentToText (float x);
juce::String percentOrOffToText (float x);
juce::String bipolarPercentNumber (float x);
juce::String bipolarPercentToText (float x);
juce::String invertedPercentToText (float x); // "L", "C", "R" and between them a share of a side
juce::String clampedInvertedPercentToText (float x);
juce::String clampedDoubledPercentToText (float x);
juce::String reverbSizeToText (float x);
juce::String monoOrValueToText (float x);
juce::String dryWetRatioToText (float x);
juce::String stereoOffsetToText (float x);
juce::String bipolarRatioToText (float x);

juce::String gainToDecibelText (float x);
juce::String bipolarDecibel12ToText (float x);
juce::String bipolarDecibel24ToText (float x);
juce::String decibelMinus12Plus36ToText (float x);
juce::String decibelMinus36Plus12ToText (float x);
juce::String oscilloscopeGainToText (float x);

juce::String normalisedFrequencyToText (float x);
juce::String frequencyOrOffAtBottomToText (float x);
juce::String frequencyOrOffAtTopToText (float x);
juce::String lfoFrequencyToText (float x);
juce::String lfoSpeedToText (float x); // the length of a cycle
juce::String octaveOffsetToText (float x);
juce::String formatPitchOffset (float x); // within two octaves up and down
juce::String formatSemitones (int semitones);

juce::String triggerDelayToText (float x);
juce::String haasTimeToText (float x);
juce::String preDelayToText (float x);

juce::String crushBitsToText (float x);
juce::String crushResampleToText (float x);

// The envelope follower
juce::String thresholdLinearDecibelToText (float x);
juce::String thresholdLogDecibelToText (float x);
juce::String ratioToText (float x);
juce::String attackTimeToText (float x);
juce::String holdTimeToText (float x);
juce::String releaseTimeLongToText (float x);
juce::String releaseTimeShortToText (float x);

// How far the follower moves a control, at a depth factor of 1, 2, 4 or 8
juce::String unipolarAmountToText (float x, int factor);
juce::String downwardAmountToText (float x, int factor);
juce::String bipolarAmountToText (float x, int factor);
