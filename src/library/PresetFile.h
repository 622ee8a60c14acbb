#pragma once

#include "pluginstate/PluginStateTransmitter.h"

// Preset files have the extension ".fxp". Around the document stands the header that VST 2 hosts
// give to a bank with one program; hosts write single programs too, with a header of their own.

constexpr int presetFileHeaderSize = 160;

void writeFxpProgram (PluginState& state, juce::OutputStream& stream, const SaveOptions& options);

/** Loads the file into the live state. False, with an error for the user, when it is none. An empty
    name leaves that in the document. */
bool readFxpProgram (const PluginStateTransmitter& transmitter, juce::InputStream& stream,
                     const juce::String& programName);
