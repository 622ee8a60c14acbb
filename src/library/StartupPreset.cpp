#include "library/StartupPreset.h"

#include "core/SafeFile.h"
#include "library/PresetFile.h"

bool StartupPreset::set (PluginState& state) const
{
    juce::MemoryOutputStream preset;
    writeFxpProgram (state, preset, {});
    return writeFileSafely (file, preset.getData(), preset.getDataSize());
}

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
