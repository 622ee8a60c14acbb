#pragma once

#include "statemodel/DawParameter.h"

struct ModrixConfig;
struct PluginState;

/** Makes the list of all that the host can automate. Every parameter keeps its index for good,
    since the automation in projects refers to it: placeholders stand where others may come later,
    and fill the list up to the size that it has had from the start. */
struct DawParameterHandler
{
    /** Adds the whole list to the processor, which owns it. */
    void addAll();

    /** Takes over the defaults that the host offers from a state, such as the user's for new
        instances. */
    static void setDefaults (PluginState& state, const DawParameterUpdateFactory& hostValues);

    /** Gives a copy of the message side's tree what the host has set and that tree has yet to hear
        of. */
    static void addWaitingValues (PluginState& copy, const DawParameterUpdateFactory& hostValues);

    juce::AudioProcessor& processor;
    PluginState& audioState;                       // takes the host's values
    const StateModelUpdateFactory& messageUpdates; // the host is told of changes that arrive there
    DawParameterUpdateFactory& hostValues;
    int numAdded = 0, sectionStart = 0;

    // The steps of addAll
    void addParameter (const juce::String& name, ValueAdapter& value);
    void addPlaceholders (int count);
    void fillUpToMultipleOf (int n);

    void addHeader (const ModrixConfig& config);
    void addSection (const ModrixConfig& config, int index);
    void finish (const ModrixConfig& config);
};
