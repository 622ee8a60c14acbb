/*
 * Loads factory banks as starting points for single modules and offers them as reset entries in a
 * menu. addResetEntries takes the selected module's descriptors from getQuickPresets; a click
 * calls apply, which has the transmitter load the bank, switches the module on in the loaded state
 * and only then hands that state over.
 */
#include "editor/QuickPresets.h"

#include "editor/EditorContext.h"
#include "library/PresetFile.h"
#include "pluginstate/PluginStateTransmitter.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "ui/menus/CallbackPopupMenu.h"

void QuickPresetDescriptor::apply (const EditorContext& context, Purpose purpose) const
{
    const auto presetName = getModrixConfig (modrixId).shortName + juce::String (" ") + name;

    LoadInput input;
    input.data = bank.data + presetFileHeaderSize;
    input.size = size_t (bank.size - presetFileHeaderSize);
    input.quickPreset = { modrixId, juce::String (index),
                          purpose == Purpose::Reset ? presetName : juce::String(),
                          purpose == Purpose::Add };

    auto result = context.transmitter.load (input);

    // Whichever modules the bank's own chain has
    if (result.state != nullptr)
    {
        result.state->getModrix (modrixId).on.setValue (true);
        result.state->getModrix (modrixId).VISIBLE.setValue (true);
    }

    // This runs even without a state, so the transmitter gets that result too. The move gives the
    // result away, so the flags must be set before.
    context.transmitter.applyResult (std::move (result));
}

std::vector<QuickPresetDescriptor> getQuickPresets (ModrixId id)
{
    const QuickPresetDescriptor further[] = {
        { ModrixId::Time, 1, "Half-time", quick_preset_time_halftime_fxb,
          &Texts::tremloxQuickPresetTimeHalftime },
        { ModrixId::Reverb, 1, "Send", quick_preset_reverb_send_fxb,
          &Texts::tremloxQuickPresetReverbSend },
        { ModrixId::Volume, 1, "Sidechain", quick_preset_volume_sidechain_fxb,
          &Texts::tremloxQuickPresetVolumeSidechain },
        { ModrixId::Volume, 2, "Trim", quick_preset_volume_trim_fxb,
          &Texts::tremloxQuickPresetVolumeTrim },
    };

    std::vector<QuickPresetDescriptor> presets { { id, 0, "Init", DefaultModrixs_fxb } };

    // Volume, for example, ends up with Init, Sidechain and Trim at the indices 0, 1 and 2; a
    // module without a row above has just Init.
    for (const auto& preset : further)
        if (preset.modrixId == id)
            presets.push_back (preset);

    return presets;
}

void addResetEntries (CallbackPopupMenu& menu, const EditorContext& context)
{
    const auto id = context.state.getSelectedSection().modrixId;

    if (! context.state.getModrix (id).VISIBLE.get())
        return;

    menu.beginSubMenu (juce::String ("Reset ") + getModrixConfig (id).name);

    // Each entry copies its preset, as the vector is gone after the loop; context is held by
    // reference and must outlive the entries.
    for (const auto& preset : getQuickPresets (id))
        menu.addItem (preset.name, [preset, &context] {
            preset.apply (context, QuickPresetDescriptor::Purpose::Reset);
        });

    menu.endSubMenu();
}
