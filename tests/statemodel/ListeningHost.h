#pragma once

#include "statemodel/DawParameter.h"

/** Owns parameters: JUCE allows gestures only to those of a processor. Any processor will do. */
struct ParameterOwner : juce::AudioProcessorGraph::AudioGraphIOProcessor
{
    ParameterOwner() : AudioGraphIOProcessor (audioInputNode) {}

    DawParameter& add (const char* name, DawParameterUpdateFactory& updates)
    {
        auto* const parameter = new DawParameter (name, updates);
        juce::AudioProcessor::addParameter (parameter);
        return *parameter;
    }
};

/** Notes what a host hears of a parameter. */
struct ListeningHost : juce::AudioProcessorParameter::Listener
{
    void parameterValueChanged (int, float x) override { heard << x << " "; }
    void parameterGestureChanged (int, bool begins) override { heard << (begins ? "( " : ") "); }

    juce::String takeHeard() { return std::exchange (heard, {}).trimEnd(); }
    juce::String heard;
};
