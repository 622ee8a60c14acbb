/*
 * Builds the dialog that selects the MIDI port and the channel and lists what listens to the
 * notes. Both menus are bound directly to the plugin state, so there is nothing to apply at the
 * end and "Done" is the only button. The helpers fill the menus with ids that are one above the
 * value they stand for. The channel menu also follows the port, and the dialog grows with the list
 * of listeners.
 */
#include "editor/MidiSetupDialogTremlox.h"

#include "audio/MidiInputPort.h"
#include "core/ServiceProvider.h"
#include "editor/EditorContext.h"
#include "editor/ModrixNames.h"
#include "panels/controls/ModrixControlFactory.h"
#include "texts/Texts.h"
#include "ui/controls/RegionClickControl.h"
#include "ui/menus/MenuBuilder.h"

namespace
{
void offerMidiPorts (PanelMenu& menu, const juce::StringArray& deviceNames)
{
    MenuBuilder items;
    SelectControl::ValueTexts absentDevices;

    items.addMenuHeader ("DIRECT FROM DAW");
    items.addItem ("Direct From DAW", 1);

    if (! deviceNames.isEmpty())
        items.addMenuHeader ("MIDI DEVICES");

    // Value 0 is the DAW with id 1, so device n has id n + 1 and the name at n - 1. With two
    // connected devices, values 1 and 2 get the ids 2 and 3. From 3 on, the values get no entry,
    // but a text such as "Device 3", so that a stored choice can still be shown while its device
    // is absent.
    for (int device = 1; device < menu.getValueProvider()->getNumSteps(); ++device)
    {
        if (device <= deviceNames.size())
            items.addItem (deviceNames[device - 1], device + 1);
        else
            absentDevices[device] = "Device " + juce::String (device);
    }

    menu.setChoices (items.build(), std::move (absentDevices));
    menu.showItemTexts();
}

void offerMidiChannels (PanelMenu& menu)
{
    MenuBuilder items;
    items.addMenuHeader ("ALL CHANNELS");
    items.addItem ("All Channels", 1);
    items.addMenuHeader ("ONE CHANNEL ONLY");

    // Channel 1 is value 1 with id 2, up to 16 with id 17, because "All Channels" takes value 0.
    for (int channel = 1; channel <= 16; ++channel)
        items.addItem ("Channel " + juce::String (channel), channel + 1);

    menu.setChoices (items.build());
    menu.showItemTexts();
}

juce::String listMidiListeners (PluginState& state)
{
    auto names = getModrixNames (state.getMidiTriggeredModules());

    // Wave switching is no module, so it is added to the list by hand.
    if (state.fireWavesViaMidi.value)
        names.add ("MIDI Wave Switching");

    return names.isEmpty() ? " " : names.joinIntoString (", ");
}
} // namespace

MidiSetupDialogTremlox::MidiSetupDialogTremlox (UiContext& uiContext, EditorContext& context)
    : Dialog (uiContext, 476, 300, Texts::getInstance().dialogMidiSetupTitle.value(), { "Done" })
{
    const auto& texts = Texts::getInstance();

    attachInfo (texts.tremloxDialogMidiSetupInfoText.value());
    addText (texts.dialogMidiSetupPrompt.value());
    addMenus (context);

    auto& listeners = addText (texts.tremloxDialogMidiSetupLinkBox.format (
        { { "modrixNames", listMidiListeners (context.state) } }));
    listeners.setTopLeftPosition (0, 122);

    // The dialog's first size has room for three lines
    growBy (getExtraHeight (listeners) - listeners.text.getLineHeight (1) -
            listeners.text.getLineHeight (0));
}

void MidiSetupDialogTremlox::addMenus (EditorContext& context)
{
    const auto& texts = Texts::getInstance();
    const ModrixControlFactory factory { textArea, context };
    auto& midi = context.state.midi;
    auto& devices = *context.services.getService<MidiInputPort> (ServiceDomain::Audio)->devices;

    offerMidiPorts (factory.menu ({ 0, 47, 150, 46 }, midi.inDevice, "MIDI Port",
                                  texts.dialogMidiSetupDevice, Look::noArrows),
                    devices.getInputNames());

    auto& channels = factory.menu ({ 160, 47, 150, 46 }, midi.inChannel, "Channels",
                                   texts.dialogMidiSetupChannel, Look::noArrows);
    offerMidiChannels (channels);

    // The host's notes count on all channels
    channels.follow (midi.inDevice, [&] {
        // Value 0 is the port "Direct From DAW". The menu is then inactive and ignores the mouse,
        // but the stored channel is not changed.
        channels.setActive (midi.inDevice.value != 0);
        channels.setInterceptsMouseClicks (channels.isActive(), false);
    });
}
