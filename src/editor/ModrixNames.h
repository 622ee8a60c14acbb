/*
 * Turns a set of modules into display names, in the order in which getModrixConfigs() lists them.
 */
#pragma once

#include "definitions/ModrixConfig.h"
#include "pluginstate/PluginState.h"

/** In the order of their ids. */
inline juce::StringArray getModrixNames (ModrixSet modules)
{
    juce::StringArray names;

    for (const auto& config : getModrixConfigs())
        if (modules[size_t (config.modrixId)])
            names.add (config.name);

    return names;
}
