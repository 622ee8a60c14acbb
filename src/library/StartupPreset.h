#pragma once

#include "pluginstate/PluginStateTransmitter.h"

/** The preset that the user wants to start from, in a file that all instances share. */
struct StartupPreset : Service
{
    explicit StartupPreset (const juce::File& presetFile) : file (presetFile) {}

    bool isSet() const { return file.existsAsFile(); }

    /** A new state when none is set. */
    LoadResult load (const PluginStateTransmitter& transmitter) const;

    const juce::File file;
};
