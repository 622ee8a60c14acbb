#pragma once

#include "statemodel/WaveStateModel.h"

struct BinaryObject;

/** Waves as JSON: the wave clipboard, the favorite waves and their export file. */
juce::var waveToJson (const WaveStateModel& wave);

/** One of the factory waves, which the plug-in carries. */
std::unique_ptr<WaveStateModel> readEmbeddedWave (const BinaryObject& file);

/** Null when this is not a wave. Points that make no sense are left out. */
std::unique_ptr<WaveStateModel> waveFromJson (const juce::var& json);

/** The value in a text that may come from anywhere, or void when there is none. */
juce::var parseJsonFile (const juce::String& text);
juce::var readJsonFile (const juce::File& file);

/** Returns false and leaves the old file as it is when something goes wrong. */
bool writeJsonFile (const juce::File& file, const juce::var& json);
