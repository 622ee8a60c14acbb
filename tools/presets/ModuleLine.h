#pragma once

#include <juce_core/juce_core.h>

struct PluginState;

/** Carries out a line of a preset in presets.txt, which explains them: the name of a module, which
    thereby enters the chain, and its settings. */
void applyModuleLine (PluginState& state, const juce::String& line);
