#pragma once

#include <juce_data_structures/juce_data_structures.h>

/** States in their stored form, as they were when documents first got them. Upgrades of older
    documents insert them: they never follow later changes of the live states' defaults. */
struct DefaultStates
{
    static juce::ValueTree liquidBand();
    static juce::ValueTree filterBand();
    static juce::ValueTree oscilloscopeBand();
    static juce::ValueTree noisePitchSection();
    static juce::ValueTree shiftBand();
    static juce::ValueTree reverbBand();
    static juce::ValueTree delayBand();
    static juce::ValueTree envelopeFollower();
    /** A module that is hidden, off and undivided, without its bands. */
    static juce::ValueTree module (const char* type, const char* key, int numSections);
    static juce::ValueTree limiterBand();
    static juce::ValueTree pitchBand();
};
