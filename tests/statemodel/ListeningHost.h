#pragma once

#include <juce_audio_processors/juce_audio_processors.h>

/** Notes what a host hears of a parameter. */
struct ListeningHost : juce::AudioProcessorParameter::Listener
{
    void parameterValueChanged (int, float x) override { heard << x << " "; }
    void parameterGestureChanged (int, bool begins) override { heard << (begins ? "( " : ") "); }

    juce::String takeHeard() { return std::exchange (heard, {}).trimEnd(); }
    juce::String heard;
};
