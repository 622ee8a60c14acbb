/*
 * Gives JUCE's plug-in wrapper a new AudioProcessor, which the caller owns.
 */
#include "product/AudioProcessor.h"

juce::AudioProcessor* JUCE_CALLTYPE createPluginFilter() { return new AudioProcessor; }
