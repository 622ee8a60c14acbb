/*
 * Runs the MIDI settings dialog against two made-up input devices, so that no hardware is needed.
 * The fixture puts itself in place of the port's devices once the editor is open; choices made in
 * the menus then arrive in the state and, after a tick, as a call to open an input.
 */
#include "audio/MidiInputPort.h"
#include "core/ServiceProvider.h"
#include "editor/MidiSetupDialogTremlox.h"
#include "panels/controls/ControlsFixture.h"
#include "ui/dialogs/Dialogs.h"

namespace
{
struct TwoMidiDevices : MidiDevices
{
    juce::StringArray getInputNames() override { return { "Keys", "Pads" }; }

    std::unique_ptr<Deletable> openInput (int index, std::function<void (const Message&)>) override
    {
        // Noted for the tests; -1 means that no input was opened yet.
        opened = index;
        return std::make_unique<Deletable>();
    }

    int opened = -1;
};

// The devices come first, as they must outlive the plug-in
struct MidiSetup : TwoMidiDevices, ControlsFixture
{
    void SetUp() override
    {
        EditorFixture::SetUp();
        services.getService<MidiInputPort> (ServiceDomain::Audio)->devices = this;
    }

    Dialog& openDialog()
    {
        // The event only asks for the dialog, so a tick has to pass before it is looked up.
        ui().events.send (EventId::OpenMidiSettings);
        tick();
        return *findAll<MidiSetupDialogTremlox> (ui().dialogs).at (0);
    }
};
} // namespace

TEST_F (MidiSetup, channelCanBeChosenForADeviceOnly)
{
    auto& dialog = openDialog();
    auto& channels = findControl<PanelMenu> (dialog, state.midi.inChannel);

    // No device is chosen yet, so the click must neither open the menu nor activate it.
    user.click (channels);
    EXPECT_FALSE (channels.isPopupOpen() || channels.isActive());

    user.click (findControl<PanelMenu> (dialog, state.midi.inDevice));
    ASSERT_TRUE (user.chooseMenuItem ("Pads"));
    tick();
    // "Pads" is the second name, hence index 1.
    EXPECT_EQ (opened, 1);

    user.click (channels);
    ASSERT_TRUE (user.chooseMenuItem ("Channel 10"));
    EXPECT_EQ (state.midi.inChannel.value, 10);
    EXPECT_EQ (readLabels (channels), "Channels|Channel 10");

    EXPECT_TRUE (pressButton ("Done"));
    EXPECT_EQ (readDialog(), "");
}

TEST_F (MidiSetup, namesADeviceThatIsGoneAndWhatListensToNotes)
{
    // Only two devices exist, so 3 has no name. The menu shows its number instead, and opening the
    // dialog must not reset the choice.
    state.midi.inDevice.setValue (3);
    state.fireWavesViaMidi.setValue (true);

    // Volume is set up first, yet the dialog is expected to list Filter before it.
    for (const auto id : { ModrixId::Volume, ModrixId::Filter })
    {
        state.getModrix (id).VISIBLE.setValue (true);
        state.getModrix (id).on.setValue (true);
        state.getSectionState ({ id, 0 }, Defs::Band::Mid)
            .lfo.triggerMode.setValue (LfoTriggerMode::Loop);
    }

    auto& dialog = openDialog();
    EXPECT_EQ (readLabels (findControl<PanelMenu> (dialog, state.midi.inDevice)),
               "MIDI Port|Device 3");
    EXPECT_TRUE (readDialog().contains ("Filter, Volume, MIDI Wave Switching"));
    EXPECT_EQ (state.midi.inDevice.value, 3);
    savePicture (editor->content, "midiSetup");
}
