/*
 * Loads the shared start file without its header; if it can't be read, the transmitter gets an
 * empty input.
 */
#include "library/StartupPreset.h"

#include "library/PresetFile.h"

LoadResult StartupPreset::load (const PluginStateTransmitter& transmitter) const
{
    juce::MemoryBlock preset;
    LoadInput input;

    if (file.loadFileAsData (preset))
    {
        preset.removeSection (0, presetFileHeaderSize);
        input.data = preset.getData();
        input.size = preset.getSize();
    }

    return transmitter.load (input);
}
